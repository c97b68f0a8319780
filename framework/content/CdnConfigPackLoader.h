/*
 * Downloads config packs and passes the outcome to a task: an archive to process, a finish without
 * a new one, or a failure. Each link's tag goes along with the next request, so the server can
 * answer that nothing has changed. That answer is worth something only while the state still has
 * the pack, so the loader checks this and otherwise asks once more without the tag.
 */
#pragma once

#include "framework/content/CdnRequest.h"
#include "framework/content/ConfigsLoaderState.h"
#include "framework/log/Log.h"

namespace VQ {

// Gets packs from the content server. It remembers the tag of each, so that an unchanged one isn't sent again.
template <class TPack>
class CdnConfigPackLoader final : public IConfigPackLoader<TPack>, public engine::Living {
 public:
  using State = ConfigsLoaderState<TPack>;
  using Task = ConfigsPackProcessTask<TPack>;

  CdnConfigPackLoader(std::shared_ptr<const ConfigsUtils<TPack>> utils, CdnRequest& cdnRequest,
                      CdnRequest::CdnOverride cdnOverride = {}, bool cdnConfigsIsActive = true)
      : _utils(std::move(utils)),
        _cdnRequest(cdnRequest),
        _cdnOverride(std::move(cdnOverride)),
        _cdnConfigsIsActive(cdnConfigsIsActive) {}

  engine::Promise<> DownloadConfigPacks(State& state, Task& task, TPack pack) override {
    engine::Promise<> done;
    if (_cdnConfigsIsActive) {
      Request(state, task, pack, done);
    } else {
      // With the server switched off the task still has to be told, or it would wait for a pack
      // that isn't coming.
      task.PrepareForFinish(false, {});
      done.Resolve();
    }
    return done;
  }

 private:
  // State and task are held by reference until the answer comes, so they must outlive the request.
  // The pack and the promise are copied.
  void Request(State& state, Task& task, TPack pack, const engine::Promise<>& done) {
    // An unknown link gets an empty tag, which means that the request goes out without a
    // condition.
    std::string link = _utils->GetConfigsPackLink(pack), tag = _availableETags[link];
    auto addTag = [tag](WebRequestSettings settings) { return tag.empty() ? settings : settings.AddIfNoneMatch(tag); };
    _cdnRequest.Get(link, true, addTag, _cdnOverride)
        .WhenSettled(engine::WhileLives(*this, [=, this, &state, &task](const engine::Promise<WebResponse>& settled) {
          if (settled.State() == engine::PromiseState::Rejected) {
            done.Reject(settled.Error());
          } else if (settled.Result().IsNotModified() && !tag.empty() && !IsCurrent(state, pack)) {
            // The pack was sent before, but nothing of it is left: its refresh failed.
            _availableETags.erase(link);
            // Repeats at most once: the tag is erased, so the second request has an empty one and
            // can't come back to this branch.
            Request(state, task, pack, done);
          } else {
            // The promise resolves even after a bad status, which the task learns through
            // DownloadFailed. It is rejected when the request itself gave no response.
            OnDownloadFinished(state, task, pack, link, settled.Result());
            done.Resolve();
          }
        }));
  }

  void OnDownloadFinished(State& state, Task& task, TPack pack, const std::string& link, const WebResponse& response) {
    if (response.IsNotModified() && IsCurrent(state, pack)) {
      task.PrepareForFinish(true, response.Url());
    } else if (response.IsSuccess() && !response.IsNotModified()) {
      // With the check off no tag is stored, and the pack is sent in full each time. Storing it
      // before the archive is processed is fine, as IsCurrent later shows whether that worked.
      if (_utils->Settings.EnableETagChangedCheck) _availableETags[link] = response.ETag();
      task.ArchiveReady(response.Data(), response.Url());
    } else if (response.IsNotFound() || response.IsForbidden()) {
      // A pack that is missing or forbidden counts as an answer, so the task finishes without it
      // instead of failing.
      task.PrepareForFinish(false, response.Url());
    } else {
      Log::TraceErrorFormat(LogTag::Configs, "ConfigsLoader: Downloading configs pack error: {0} ({1})",
                            response.StatusCode(), response.ToString());
      task.DownloadFailed(response.Url());
    }
  }

  static bool IsCurrent(State& state, TPack pack) {
    // Both values are read under one lock, so they belong to the same moment. A pack counts only
    // if the latest refresh succeeded as well.
    std::lock_guard guard(state.Lock);
    return state.LatestSuccess && state.DownloadedConfigsPacks.contains(pack);
  }

  std::shared_ptr<const ConfigsUtils<TPack>> _utils;
  CdnRequest& _cdnRequest;
  CdnRequest::CdnOverride _cdnOverride;
  bool _cdnConfigsIsActive;
  std::unordered_map<std::string, std::string> _availableETags;  // by link
};

}  // namespace VQ
