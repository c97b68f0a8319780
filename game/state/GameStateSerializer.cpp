#include "game/state/GameStateSerializer.h"

#include <fnmatch.h>

#include <future>

#include "engine/files/Files.h"
#include "engine/files/SettingsStore.h"
#include "framework/core/ProjectContext.h"
#include "framework/device/DiskUtils.h"
#include "framework/device/PlatformDetector.h"
#include "framework/log/Log.h"
#include "framework/xml/EncodingUtils.h"
#include "framework/xml/FileUtils.h"

namespace Verdalis::GameStateSerializer {
namespace {

constexpr std::string_view Success = "success";

// Gives the name of what went wrong.
std::string ReportFailure(bool localSave, const engine::ExceptionPtr& failure) {
  VQ::Log::TraceException(GameStateSaveException(GetStateName(localSave), failure), true);
  return failure ? std::string(failure->TypeName()) : "null";
}

// Writes documents in a thread of its own, one after the other: the disk takes longer than a frame has. A newer one
// takes the place of one that still waits.
class Writer {
 public:
  void Write(bool localSave, VQ::XmlDocument document) {
    std::lock_guard guard(_lock);
    auto waiting = std::ranges::find(_waiting, localSave, &Job::LocalSave);
    if (waiting != _waiting.end())
      waiting->Document = std::move(document);
    else
      _waiting.push_back({.LocalSave = localSave, .Document = std::move(document)});
    Begin();
  }
  // Something else with the files: after the writes before it, or newer ones in their place.
  void Do(std::function<void()> act) {
    std::lock_guard guard(_lock);
    _waiting.push_back({.Act = std::move(act)});
    Begin();
  }
  void Finish() {
    if (_thread.valid()) _thread.get();
  }
  // How the last write of the file ended; empty when that has been asked before.
  std::string TakeResult(bool localSave) {
    std::lock_guard guard(_lock);
    return std::exchange(_results[localSave], {});
  }

 private:
  struct Job {
    std::optional<bool> LocalSave = {};  // which of the two files, when it writes one
    VQ::XmlDocument Document = {};
    std::function<void()> Act = {};
  };

  void Begin() {
    if (_isRunning) return;
    _thread = std::async(std::launch::async, [this, folder = VQ::XmlUtils::GetDefaultDataDirectory()] { Run(folder); });
    _isRunning = true;
  }

  void Run(const std::filesystem::path& folder) {
    std::unique_lock lock(_lock);
    while (!_waiting.empty()) {
      Job job = std::move(_waiting.front());
      _waiting.erase(_waiting.begin());
      lock.unlock();
      if (job.Act) job.Act();
      std::string result = job.LocalSave ? WriteFile(*job.LocalSave, job.Document, folder) : "";
      lock.lock();
      if (job.LocalSave) _results[*job.LocalSave] = std::move(result);
    }
    _isRunning = false;
  }

  static std::string WriteFile(bool localSave, const VQ::XmlDocument& document, const std::filesystem::path& folder) {
    try {
      std::string name = GetStateName(localSave);
      if (localSave && IsOnDisk(document, folder / name)) return std::string(Success);
      VQ::XmlSaveResult result =
          VQ::XmlUtils::SaveXmlDocumentToDirectory(document, name, EnableEncryptState, true, folder);
      return result.Success() ? std::string(Success) : ReportFailure(localSave, result.Exception());
    } catch (...) {
      return ReportFailure(localSave, engine::Capture());
    }
  }

  // The local file is the same in every save of a client: to write it again would only keep the next save waiting.
  static bool IsOnDisk(const VQ::XmlDocument& document, const std::filesystem::path& file) {
    std::error_code error;
    bool isSame = false;
    if (std::filesystem::exists(file, error))
      engine::Guarded(
          [&] { isSame = engine::Files::Read(file) == VQ::EncodingUtils::StringToBase64(document.OuterXml()); });
    return isSame;
  }

  std::mutex _lock;
  std::vector<Job> _waiting;
  std::string _results[2];
  bool _isRunning = false;
  std::future<void> _thread;
};

Writer& TheWriter() {
  static Writer writer;
  return writer;
}

// How the last write of a file ended: what a failed load says about it tells a crash while saving from a bad disk. Only
// changes are written, since each costs the frame milliseconds; a write that never ended has left its temporary file.
std::string ResultKey(std::string_view fileName) { return std::string(fileName) + "_latest_result"; }
void KeepResult(bool localSave, std::string_view result) {
  std::string key = ResultKey(GetStateName(localSave));
  if (engine::SettingsStore::GetText(key) != result) engine::SettingsStore::SetText(key, result);
}
// False when the last write has failed and nobody knew yet.
bool LearnResult(bool localSave) {
  std::string result = TheWriter().TakeResult(localSave);
  if (!result.empty()) KeepResult(localSave, result);
  return result.empty() || result == Success;
}
std::string PreviousResult(const std::string& fileName) {
  return HaveSave(fileName + std::string(VQ::FileUtils::TempExt))
             ? "started"
             : engine::SettingsStore::GetText(ResultKey(fileName), "unknown");
}

// A file as the last save leaves it.
std::filesystem::path PathOf(std::string_view fileName) {
  Finish();
  return VQ::XmlUtils::GetDefaultDocumentPath(fileName);
}

template <class Act>
bool Reported(Act act) {
  try {
    act();
    return true;
  } catch (...) {
    VQ::Log::TraceException(engine::Capture(), true);
    return false;
  }
}

std::string DescribeFailure(const std::string& fileName) {
  std::string text = engine::Format("Failed to load state from '{0}', previousSaveResult: '{1}'",
                                    PathOf(fileName).string(), PreviousResult(fileName));
  if (VQ::PlatformDetector::GetPlatform() == engine::Platform::Android)
    text += engine::Format(", persistentDataPath: '{0}', filesDir: '{1}', externalFilesDir: '{2}'",
                           VQ::XmlUtils::GetDefaultDataDirectory().string(), VQ::AndroidFsWrapper::GetFilesDir(),
                           VQ::AndroidFsWrapper::GetExternalFilesDir());
  return text;
}

bool IsFirstStart() { return VQ::ProjectContextResolver::DeviceStorage()->GetString("last_installed_version").empty(); }

}  // namespace

std::string GetStateName(bool localSave, std::string_view suffix) {
  return std::string(localSave ? "localSave.xml" : "save.xml").append(suffix);
}

bool HaveSave(std::string_view saveName) {
  std::error_code error;
  // Only the very first save is waited for.
  return std::filesystem::exists(VQ::XmlUtils::GetDefaultDocumentPath(saveName), error) ||
         std::filesystem::exists(PathOf(saveName), error);
}

// A save that is damaged, or that can't be read at the moment, gives way to the one before it. It stays under another
// name, since the next save would take its place.
static VQ::XmlLoadResult LoadNewest(const std::string& name) {
  const std::filesystem::path file = PathOf(name), backup = VQ::FileUtils::BackupOf(file);
  std::error_code error;
  const bool isThere = std::filesystem::exists(file, error);
  engine::ExceptionPtr failure;
  if (isThere) {
    try {
      VQ::XmlLoadResult result =
          VQ::XmlUtils::LoadXmlDocumentFromText(engine::Files::Read(file), file.string(), EnableEncryptState, 0);
      if (result.Success()) return result;
      failure = result.Exception();
    } catch (...) {
      failure = engine::Capture();
    }
  }
  if (isThere || std::filesystem::exists(backup, error))
    VQ::Log::TraceException(GameStateLoadException(DescribeFailure(name), failure), true);
  if (isThere) Reported([&] { engine::Files::Replace(PathOf(name + std::string(CorruptedSuffix)), file); });
  return VQ::XmlUtils::LoadXmlDocumentFromSave(name, EnableEncryptState, 0);
}

std::shared_ptr<VQ::XmlDocument> Load(bool localSave, std::string_view suffix) {
  Finish();
  std::string name = GetStateName(localSave, suffix);
  VQ::XmlLoadResult result =
      suffix.empty() ? LoadNewest(name) : VQ::XmlUtils::LoadXmlDocumentFromSave(name, EnableEncryptState, 0);
  if (result.Success() && result.Document->FirstChild("root")) return result.Document;
  if (result.Type != VQ::XmlLoadResultType::NotFound || !IsFirstStart())
    VQ::Log::TraceException(GameStateLoadException(DescribeFailure(name), result.Exception()), true);
  return nullptr;
}

bool Save(const std::function<VQ::XmlDocument()>& generate, bool localSave) {
  LearnResult(localSave);
  try {
    TheWriter().Write(localSave, generate());
    return true;
  } catch (...) {
    KeepResult(localSave, ReportFailure(localSave, engine::Capture()));
    return false;
  }
}

bool Finish() {
  TheWriter().Finish();
  bool isGlobalWritten = LearnResult(false);
  return LearnResult(true) && isGlobalWritten;
}

void Copy(bool localSave, std::string_view suffix) {
  const auto pathOf = [](const std::string& name) { return VQ::XmlUtils::GetDefaultDocumentPath(name); };
  TheWriter().Do([file = pathOf(GetStateName(localSave)), copy = pathOf(GetStateName(localSave, suffix)),
                  hasBackup = suffix != CorruptedSuffix] {
    Reported([&] {
      std::error_code error;
      const auto source = hasBackup && !std::filesystem::exists(file, error) ? VQ::FileUtils::BackupOf(file) : file;
      if (std::filesystem::exists(source, error)) VQ::FileUtils::Copy(source, copy, true);
    });
  });
}

void Delete(bool localSave) {
  Reported([&] {
    for (std::string_view suffix : {std::string_view(), LatestSuffix, CorruptedSuffix})
      VQ::FileUtils::DeleteAllFiles(PathOf(GetStateName(localSave, suffix)));
  });
}

void RemoveSave(std::string_view saveName) { VQ::FileUtils::DeleteIfExists(PathOf(saveName)); }

std::string ReadSave() {
  std::string text;
  Reported([&] { text = engine::Files::Read(PathOf(GetStateName(false))); });
  return text;
}

bool Replace(const std::string& text) {
  VQ::XmlLoadResult result = VQ::XmlUtils::LoadXmlDocumentFromText(text, "a replaced save", EnableEncryptState, 0);
  if (!result.Document || !result.Document->FirstChild("root")) {
    VQ::Log::TraceException(GameStateLoadException("The new state is no save", result.Exception()), true);
    return false;
  }
  return Reported([&] { VQ::FileUtils::WriteAllText(PathOf(GetStateName(false)), text, false); });
}

void StashSave(std::string_view stashName) {
  if (HaveSave(GetStateName(false))) VQ::FileUtils::Copy(PathOf(GetStateName(false)), PathOf(stashName), false);
}

void UnstashSave(std::string_view stashName) {
  if (!HaveSave(stashName)) return;
  // The stash takes its place before anything is deleted: at no moment is there no save.
  VQ::FileUtils::Copy(PathOf(stashName), PathOf(GetStateName(false)), false);
  RemoveAllSaves("*save*", {GetStateName(false), std::string(stashName)});
  Delete(true);
}

void RemoveAllSaves(const std::string& pattern, const std::vector<std::string>& kept) {
  Finish();
  std::vector<std::filesystem::path> found;
  for (const auto& entry : std::filesystem::directory_iterator(VQ::XmlUtils::GetDefaultDataDirectory())) {
    std::string name = entry.path().filename().string();
    if (entry.is_regular_file() && fnmatch(pattern.c_str(), name.c_str(), 0) == 0 && !std::ranges::count(kept, name))
      found.push_back(entry.path());
  }
  for (const std::filesystem::path& file : found) VQ::FileUtils::DeleteIfExists(file);
}

}  // namespace Verdalis::GameStateSerializer
