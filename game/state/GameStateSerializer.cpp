#include "game/state/GameStateSerializer.h"

#include <fnmatch.h>

#include "engine/files/Files.h"
#include "engine/files/SettingsStore.h"
#include "framework/core/DiskUtils.h"
#include "framework/core/Log.h"
#include "framework/core/PlatformDetector.h"
#include "framework/core/ProjectContext.h"
#include "framework/xml/EncodingUtils.h"
#include "framework/xml/FileUtils.h"

namespace Verdalis::GameStateSerializer {
namespace {

using VQ::XmlUtils::GetDefaultDocumentPath;

// How the last write of a file ended: what a failed load says about it tells a crash while saving from a bad disk. Only
// changes are written, since each costs the frame milliseconds; a write that never ended has left its temporary file.
std::string ResultKey(std::string_view fileName) { return std::string(fileName) + "_latest_result"; }
void KeepResult(std::string_view fileName, std::string_view result) {
  std::string key = ResultKey(fileName);
  if (engine::SettingsStore::GetText(key) != result) engine::SettingsStore::SetText(key, result);
}
std::string PreviousResult(const std::string& fileName) {
  return HaveSave(fileName + std::string(VQ::FileUtils::TempExt))
             ? "started"
             : engine::SettingsStore::GetText(ResultKey(fileName), "unknown");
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

// The local file is the same in every save of a client. To write it again would make each save wait for the disk twice.
bool IsOnDisk(const VQ::XmlDocument& document, std::string_view fileName) {
  bool isSame = false;
  if (HaveSave(fileName))
    engine::Guarded([&] {
      isSame = engine::Files::Read(GetDefaultDocumentPath(fileName)) ==
               VQ::EncodingUtils::StringToBase64(document.OuterXml());
    });
  return isSame;
}

std::string DescribeFailure(const std::string& fileName) {
  std::string text = engine::Format("Failed to load state from '{0}', previousSaveResult: '{1}'",
                                    GetDefaultDocumentPath(fileName).string(), PreviousResult(fileName));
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
  return std::filesystem::exists(GetDefaultDocumentPath(saveName), error);
}

std::shared_ptr<VQ::XmlDocument> Load(bool localSave, std::string_view suffix) {
  std::string name = GetStateName(localSave, suffix);
  VQ::XmlLoadResult result = VQ::XmlUtils::LoadXmlDocumentFromSave(name, EnableEncryptState, 0);
  if (result.Success() && result.Document->FirstChild("root")) return result.Document;
  if (result.Type != VQ::XmlLoadResultType::NotFound || !IsFirstStart())
    VQ::Log::TraceException(GameStateLoadException(DescribeFailure(name), result.Exception()), true);
  return nullptr;
}

bool Save(const std::function<VQ::XmlDocument()>& generate, bool localSave) {
  std::string name = GetStateName(localSave);
  engine::ExceptionPtr failure;
  try {
    VQ::XmlDocument document = generate();
    if (localSave && IsOnDisk(document, name)) return true;
    VQ::XmlSaveResult result = VQ::XmlUtils::SaveXmlDocument(document, name, EnableEncryptState, true);
    if (result.Success()) {
      KeepResult(name, "success");
      return true;
    }
    failure = result.Exception();
  } catch (...) {
    failure = engine::Capture();
  }
  VQ::Log::TraceException(GameStateSaveException(name, failure), true);
  KeepResult(name, failure ? failure->TypeName() : "null");
  return false;
}

void Copy(bool localSave, std::string_view suffix) {
  Reported([&] {
    std::filesystem::path file = GetDefaultDocumentPath(GetStateName(localSave));
    std::error_code error;
    if (!std::filesystem::exists(file, error)) file = VQ::FileUtils::BackupOf(file);
    if (std::filesystem::exists(file, error))
      VQ::FileUtils::Copy(file, GetDefaultDocumentPath(GetStateName(localSave, suffix)), true);
  });
}

void Delete(bool localSave) {
  Reported([&] {
    for (std::string_view suffix : {std::string_view(), LatestSuffix, CorruptedSuffix})
      VQ::FileUtils::DeleteAllFiles(GetDefaultDocumentPath(GetStateName(localSave, suffix)));
  });
}

void RemoveSave(std::string_view saveName) { VQ::FileUtils::DeleteIfExists(GetDefaultDocumentPath(saveName)); }

bool Replace(const std::string& text) {
  VQ::XmlLoadResult result = VQ::XmlUtils::LoadXmlDocumentFromText(text, "a replaced save", EnableEncryptState, 0);
  if (!result.Document || !result.Document->FirstChild("root")) {
    VQ::Log::TraceException(GameStateLoadException("The new state is no save", result.Exception()), true);
    return false;
  }
  return Reported([&] { VQ::FileUtils::WriteAllText(GetDefaultDocumentPath(GetStateName(false)), text, false); });
}

void StashSave(std::string_view stashName) {
  if (HaveSave(GetStateName(false)))
    VQ::FileUtils::Copy(GetDefaultDocumentPath(GetStateName(false)), GetDefaultDocumentPath(stashName), false);
}

void UnstashSave(std::string_view stashName) {
  if (!HaveSave(stashName)) return;
  // The stash takes its place before anything is deleted: at no moment is there no save.
  VQ::FileUtils::Copy(GetDefaultDocumentPath(stashName), GetDefaultDocumentPath(GetStateName(false)), false);
  RemoveAllSaves("*save*", {GetStateName(false), std::string(stashName)});
  Delete(true);
}

void RemoveAllSaves(const std::string& pattern, const std::vector<std::string>& kept) {
  std::vector<std::filesystem::path> found;
  for (const auto& entry : std::filesystem::directory_iterator(VQ::XmlUtils::GetDefaultDataDirectory())) {
    std::string name = entry.path().filename().string();
    if (entry.is_regular_file() && fnmatch(pattern.c_str(), name.c_str(), 0) == 0 && !std::ranges::count(kept, name))
      found.push_back(entry.path());
  }
  for (const std::filesystem::path& file : found) VQ::FileUtils::DeleteIfExists(file);
}

}  // namespace Verdalis::GameStateSerializer
