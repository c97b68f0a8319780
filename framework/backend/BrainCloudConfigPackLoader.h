/*
 * Downloads configuration packs that differ from the ones in use. DownloadConfigPacks waits for
 * the login, gets the list of files, compares the pack's version with the noted one and then
 * either fetches the archive or tells the task that there is nothing to fetch. One list is shared
 * by calls that come close together. State and task are held by reference through all these steps,
 * so both must outlive the returned promise, and the versions in the state are touched under its
 * lock.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "framework/backend/ApiCallRunner.h"
#include "framework/content/ConfigsLoaderState.h"
#include "framework/content/WebRequestManager.h"
#include "framework/core/VersionInfo.h"
#include "framework/log/Log.h"

namespace VQ::Backend {

// Gets configuration packs from the backend's files: "configs_0_22_0_android/main.zip". They are numbered there, and an
// unchanged one isn't downloaded again.
template <class TPack>
class BrainCloudConfigPackLoader final : public IConfigPackLoader<TPack>, public engine::Living {
 public:
  using State = ConfigsLoaderState<TPack>;
  using Task = ConfigsPackProcessTask<TPack>;
  // Also used when the constructor is given a zero interval, so zero can't be used to ask for a
  // new list each time.
  static constexpr engine::TimeSpan DefaultMetadataRequestInterval{5 * engine::TimeSpan::PerMinute};

  // `loginHandler` answers when the player is logged in. A list of the files serves for the interval.
  BrainCloudConfigPackLoader(IBackend& backend, WebRequestManager& requestManager,
                             std::shared_ptr<const ConfigsUtils<TPack>> utils, Context::VersionInfo version,
                             std::function<engine::Promise<>()> loginHandler,
                             engine::TimeSpan metadataRequestInterval = {})
      : _api(backend),
        _requestManager(requestManager),
        _utils(std::move(utils)),
        _version(version),
        _loginHandler(std::move(loginHandler)),
        _metadataRequestInterval(metadataRequestInterval.Ticks == 0 ? DefaultMetadataRequestInterval
                                                                    : metadataRequestInterval) {}

  engine::Promise<> DownloadConfigPacks(State& state, Task& task, TPack pack) override {
    engine::Handle<BrainCloudConfigPackLoader> self = this;
    return _loginHandler()
        .Then([self] { return self->TryRequestMetadata(); })
        .Then([self, &state, &task, pack](const DirectoryData& files) {
          return self->ProcessConfigPackDownload(state, task, pack, files);
        })
        .Catch(engine::WhileLives(*this, [&task](const engine::ExceptionPtr& exception) {
          Log::TraceException(exception, true);
          // Reports only if the task is still downloading, so a result it already has isn't
          // overwritten. No address is passed, since a failed login or list doesn't have one.
          if (task.Status() == ConfigsPackProcessStatus::Downloading) task.DownloadFailed({});
        }));
  }

 private:
  engine::Promise<DirectoryData> TryRequestMetadata() {
    const bool isOld = _lastMetadataRequest.Seconds() > _metadataRequestInterval.Seconds();
    // A pending list is shared, and a resolved one serves until it is too old; a rejected one is
    // never reused, whatever its age. With the default interval a list of 299 seconds is taken
    // again and one of 301 seconds is replaced.
    if (_metadata && (_metadata->IsPending() || (_metadata->State() == engine::PromiseState::Resolved && !isOld)))
      return *_metadata;
    // Version "0.22.0" becomes "0_22_0", and with the prefix "Android" the folder is
    // "configs_0_22_0_android".
    const std::string version = engine::Replace(_version.ClientShortVerString(), ".", "_");
    const std::string folder = engine::ToLower("configs_" + version + "_" + _utils->PlatformPrefix);
    _metadata =
        _api.Call<DataResponse<DirectoryData>>("BrainCloudGlobalFile", "GetGlobalFileList",
                                               {{"folderPath", folder}, {"recurse", false}})
            .Then([](const DataResponse<DirectoryData>& answer) { return answer.data.value_or(DirectoryData()); });
    // The age counts from the answer and not from the request, so a slow answer isn't old on
    // arrival.
    _metadata->WhenSettled(
        engine::WhileLives(*this, [this](const engine::Promise<DirectoryData>&) { _lastMetadataRequest.Restart(); }));
    return *_metadata;
  }

  engine::Promise<> ProcessConfigPackDownload(State& state, Task& task, TPack pack, const DirectoryData& files) {
    const FileData* file = files.fileList.files.Find(engine::ToLower(_utils->GetConfigsPackString(pack)) + ".zip");
    // Asks for a difference and not for a higher number, so putting an earlier file back on the
    // server reaches the players too.
    if (file && file->version != CurrentVersion(state, pack))
      return DownloadConfigPack(state, task, pack, file->url, file->version);
    // Reached when the pack isn't listed or is up to date; the first argument tells the task which
    // of the two it was.
    task.PrepareForFinish(file != nullptr, file ? file->url : std::string());
    return engine::Promise<>::Resolved();
  }

  // A version counts only while its pack is in use: one that couldn't be unpacked is asked for again.
  static int CurrentVersion(State& state, TPack pack) {
    std::lock_guard guard(state.Lock);
    const auto known = state.DownloadedConfigPackVersions.find(pack);
    if (known == state.DownloadedConfigPackVersions.end()) return 0;
    // With version 7 noted and the pack in use this gives 7, and a listed 7 is skipped. If the
    // last processing failed or the pack isn't there, it gives -1, which differs from 7 and leads
    // to a new download.
    return state.LatestSuccess && state.DownloadedConfigsPacks.contains(pack) ? known->second : -1;
  }

  engine::Promise<> DownloadConfigPack(State& state, Task& task, TPack pack, const std::string& url, int version) {
    engine::Promise<> done;
    const auto take = [&state, &task, pack, url, version, done](const WebResponse& response) {
      if (response.IsSuccess() && !response.IsNotModified()) {
        // Called before the lock is taken, so handing over the archive doesn't happen under
        // state.Lock; just the note of the version does.
        task.ArchiveReady(response.Data(), url);
        std::lock_guard guard(state.Lock);
        state.DownloadedConfigPackVersions[pack] = version;
      } else {
        Log::TraceErrorFormat(LogTag::BrainCloud, "{0}.{1}: '{2}' failure: {3}", "BrainCloudConfigPackLoader",
                              "DownloadConfigPack", url, response.ToString());
        task.DownloadFailed(url);
      }
      // Resolved after a failure as well: the task has already been told, and a rejection would
      // lead to the Catch in DownloadConfigPacks as a second report.
      done.Resolve();
    };
    _requestManager.Get(url, engine::WhileLives(*this, take));
    return done;
  }

  ApiCallRunner _api;
  WebRequestManager& _requestManager;
  std::shared_ptr<const ConfigsUtils<TPack>> _utils;
  Context::VersionInfo _version;
  std::function<engine::Promise<>()> _loginHandler;
  engine::TimeSpan _metadataRequestInterval;
  std::optional<engine::Promise<DirectoryData>> _metadata;  // the last list, or the one that is being read
  engine::Stopwatch _lastMetadataRequest;
};

}  // namespace VQ::Backend
