#pragma once

#include <thread>

#include "framework/content/ConfigExceptions.h"
#include "framework/content/ConfigsLoaderState.h"
#include "framework/core/CustomTimer.h"
#include "framework/log/Log.h"
#include "framework/xml/EncodingUtils.h"
#include "framework/xml/FileUtils.h"

namespace VQ {

// What became of the packs in the last refresh, for whoever works on them.
template <class TPack>
struct ConfigsLoadingSummary {
  struct Node {
    ConfigsPackProcessStatus Status = ConfigsPackProcessStatus::Downloading;
    bool IsEmbedded = false;
  };
  bool Success = false;
  std::map<TPack, Node> Statuses;

  static std::shared_ptr<const ConfigsLoadingSummary> Latest() { return _latest; }
  static void Create(bool success, std::map<TPack, Node> statuses) {
    _latest = std::make_shared<const ConfigsLoadingSummary>(ConfigsLoadingSummary{success, std::move(statuses)});
  }

 private:
  static inline std::atomic<std::shared_ptr<const ConfigsLoadingSummary>> _latest;
};

// The packs of one refresh. They go on one step at a time, the first one that has a step for the asking thread.
template <class TPack>
class ConfigsTaskQueue {
 public:
  struct Result {
    bool Success = false;
    std::set<TPack> Packs;
    engine::OrderedMap<std::string, VQ::SavedEntry> SavedEntries;
    ConfigsByFile ConfigsFromSave;
  };

  explicit ConfigsTaskQueue(const ConfigsUtils<TPack>& utils) : _utils(utils) {}

  ConfigsPackProcessTask<TPack>& CreateTask(TPack pack) {
    return *_queue.emplace_back(std::make_unique<ConfigsPackProcessTask<TPack>>(_utils, pack));
  }
  bool HasUnfinishedDownloads() const {
    return Any([](const auto& task) { return task.Status() == ConfigsPackProcessStatus::Downloading; });
  }
  // False when there was nothing to do.
  bool ProcessOnMainThread() { return ProcessTask(true); }
  bool ProcessOnBackgroundThread() { return ProcessTask(false); }

  bool IsOver() const {
    return HasFailed() || !Any([](const auto& task) { return !task.IsFinished(); });
  }
  // Once it is over: saves the documents of all packs, or none when one of them has failed.
  Result GetResult() {
    Result result;
    result.Success = CheckTasks() && TrySaveProcessedConfigs(result);
    if (!result.Success) result = {};
    if (_utils.Settings.EnableDetailedSummary) CreateSummary(result.Success);
    return result;
  }

 private:
  template <class F>
  bool Any(F&& condition) const {
    return std::any_of(_queue.begin(), _queue.end(), [&](const auto& task) { return condition(*task); });
  }
  bool HasFailed() const {
    return Any([](const auto& task) { return task.IsFailed(); });
  }

  bool ProcessTask(bool onMainThread) {
    return !HasFailed() &&
           Any([&](auto& task) { return task.IsMainThreadRequired() == onMainThread && task.Process(); });
  }

  bool CheckTasks() const {
    for (const auto& task : _queue) {
      if (!task->IsFailed()) continue;
      Log::TraceErrorFormat(LogTag::Configs, "ConfigsLoader: processing new configs failed: {0} = {1}",
                            task->PackName(), task->Status());
      return false;
    }
    return true;
  }

  // All are written beside the old ones before the first takes its place, so that no failure costs a good document.
  bool TrySaveProcessedConfigs(Result& result) const {
    constexpr std::string_view NewEnding = ".new";
    for (const auto& task : _queue)
      for (const ConfigProcessData& each : task->Configs()) {
        XmlSaveResult saved =
            XmlUtils::SaveXmlContentToDirectory(each.Content, each.FileName + std::string(NewEnding),
                                                _utils.Settings.EnableEncryptConfigs, false, task->RootPath());
        if (!saved.Success()) {
          Log::TraceException(ConfigPackProcessException(task->PackName(), saved.Exception()), true);
          return false;
        }
      }
    for (const auto& task : _queue) {
      for (const ConfigProcessData& each : task->Configs()) {
        const XmlUtils::Path file = XmlUtils::GetDocumentPath(task->RootPath(), each.FileName);
        // Of two with one name the later one counts, and its text is in place already.
        if (!result.SavedEntries.Has(each.FileName))
          FileUtils::ReplaceOrMove(file, XmlUtils::Path(file) += NewEnding, true);
        result.ConfigsFromSave[each.FileName] = each.Config;
        result.SavedEntries.Set(each.FileName, {HashUtils::Crc32String(each.Content)});
      }
      result.Packs.insert(task->Pack);
    }
    return true;
  }

  void CreateSummary(bool success) const {
    std::map<TPack, typename ConfigsLoadingSummary<TPack>::Node> statuses;
    for (const auto& task : _queue) statuses[task->Pack] = {task->Status(), task->IsEmbedded()};
    ConfigsLoadingSummary<TPack>::Create(success, std::move(statuses));
  }

  const ConfigsUtils<TPack>& _utils;
  std::vector<std::unique_ptr<ConfigsPackProcessTask<TPack>>> _queue;
};

// Works on the packs of one refresh in a thread of its own. The main thread lends itself for a short step now and then.
template <class TPack>
class ConfigsProcessor {
 public:
  using Result = typename ConfigsTaskQueue<TPack>::Result;

  // The worker holds `filesLock` while it saves and until `callback`, which it calls with the result, is over.
  ConfigsProcessor(ConfigsTaskQueue<TPack>& queue, std::mutex& filesLock, std::function<void(Result)> callback)
      : _queue(queue), _filesLock(filesLock), _callback(std::move(callback)) {}

  void ScheduleOnBackgroundThread() {
    _worker = std::jthread([this](const std::stop_token& stop) { Run(stop); });
  }
  void ProcessOnMainThread() {
    if (_mainThreadTimer.UnscaledDeltaTick()) _queue.ProcessOnMainThread();
  }
  // Waits for the running step. Without a result, unless all steps were done.
  void Stop() { _worker = {}; }
  bool IsDone() const { return _isDone.load(std::memory_order_acquire); }

 private:
  void Run(const std::stop_token& stop) {
    try {
      while (!_queue.IsOver()) {
        if (!_queue.ProcessOnBackgroundThread()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (stop.stop_requested()) return;
      }
      std::lock_guard files(_filesLock);
      _callback(_queue.GetResult());
    } catch (...) {
      Log::TraceException(engine::Capture(), true);
      engine::Guarded([this] { _callback({}); });
    }
    _isDone.store(true, std::memory_order_release);
  }

  ConfigsTaskQueue<TPack>& _queue;
  std::mutex& _filesLock;
  std::function<void(Result)> _callback;
  CustomTimer _mainThreadTimer{0.33f};
  std::atomic<bool> _isDone = false;
  std::jthread _worker;  // the last member: its end needs the others
};

}  // namespace VQ
