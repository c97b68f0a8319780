/*
 * Turns a downloaded archive into configuration objects as a state machine driven from outside.
 * The download sets the first status, and each call of Process then does one small step and may
 * move the status on. All documents pass one stage before the next stage begins, and a single
 * failure drops the whole pack. Storing the status comes after the writes it announces, because it
 * hands the task's plain fields from one thread to the other.
 */
#include "framework/content/ConfigsPackProcessTask.h"

#include "engine/files/ZipFile.h"
#include "framework/content/ConfigExceptions.h"
#include "framework/log/Log.h"

namespace VQ {

using enum ConfigsPackProcessStatus;

namespace {

// Taken from the type and not from the file name, so variants of a configuration share one schema.
std::string SchemaPath(const ConfigProcessData& data) { return "ConfigSchemas/" + std::string(data.Type.Name); }

}  // namespace

// These statuses are final: Process has no step for them.
bool BaseConfigsPackProcessTask::IsFailed() const {
  switch (Status()) {
    case ConfigsPackProcessStatus::DownloadFailed:
    case UnpackFailed:
    case ParsingFailed:
    case ProcessingFailed:
    case LoadingFailed: return true;
    default: return false;
  }
}

bool BaseConfigsPackProcessTask::IsMainThreadRequired() const {
  return Status() == PrepareForProcessing || Status() == ConfigsPackProcessStatus::PrepareForFinish;
}

void BaseConfigsPackProcessTask::DownloadFailed(std::string url) {
  _url = std::move(url);
  SetStatus(ConfigsPackProcessStatus::DownloadFailed);
}

void BaseConfigsPackProcessTask::ArchiveReady(std::string data, std::string url) {
  _data = std::move(data);
  _url = std::move(url);
  // The release store publishes the data and the address to the thread that reads the status.
  SetStatus(ConfigsPackProcessStatus::ArchiveReady);
}

// Skips unpacking and parsing for an answer without an archive. The pack finishes without
// documents, and `fromCache` decides whether IsEmbedded holds.
void BaseConfigsPackProcessTask::PrepareForFinish(bool fromCache, std::string url) {
  _fromCache = fromCache;
  _url = std::move(url);
  SetStatus(ConfigsPackProcessStatus::PrepareForFinish);
}

// True means that a step was run, even if it failed; the outcome is in the status.
bool BaseConfigsPackProcessTask::Process() {
  using Task = BaseConfigsPackProcessTask;
  switch (Status()) {
    case ConfigsPackProcessStatus::ArchiveReady: UnpackArchive(); return true;
    case Parsing: ProcessNext(&Task::Parse, ParsingFailed, PrepareForProcessing); return true;
    case PrepareForProcessing:
      // Done on the main thread, before the worker validates against these schemas.
      for (const ConfigProcessData& each : _configs) _validator.PreloadSchemaSet(SchemaPath(each));
      SetStatus(Processing);
      return true;
    case Processing: ProcessNext(&Task::Validate, ProcessingFailed, Loading); return true;
    case Loading: ProcessNext(&Task::Load, LoadingFailed, ConfigsPackProcessStatus::PrepareForFinish); return true;
    case ConfigsPackProcessStatus::PrepareForFinish:
      _rootPath = XmlUtils::GetDefaultDataDirectory();
      SetStatus(Finished);
      return true;
    default: return false;
  }
}

// Nothing of a failed pack can be saved.
void BaseConfigsPackProcessTask::Fail(ConfigsPackProcessStatus status) {
  _configs.clear();
  SetStatus(status);
}

void BaseConfigsPackProcessTask::UnpackArchive() {
  constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
  try {
    // The exchange empties the task's own copy, so the archive's bytes aren't kept through the
    // later steps.
    engine::ZipFile archive(std::exchange(_data, {}));
    for (size_t i = 0; i < archive.Names().size(); ++i) {
      std::string_view fileName = engine::ZipFile::FileName(archive.Names()[i]);
      const ConfigType* type = fileName.starts_with('.') ? nullptr : FindType(fileName);
      // Files of other packs and unknown names are skipped without failing the pack.
      if (!type) continue;
      std::string content = archive.Read(i);
      // Removed before storing, so neither the parser nor the saved file gets the mark.
      if (content.starts_with(byteOrderMark)) content.erase(0, byteOrderMark.size());
      _configs.push_back({std::string(fileName), std::move(content), *type});
    }
    SetStatus(Parsing);
  } catch (...) {
    Log::TraceException(ConfigPackProcessException(_url, engine::Capture()), true);
    Fail(UnpackFailed);
  }
}

void BaseConfigsPackProcessTask::ProcessNext(bool (BaseConfigsPackProcessTask::*step)(ConfigProcessData&),
                                             ConfigsPackProcessStatus failed, ConfigsPackProcessStatus next) {
  // With two documents, the first two calls handle 0 and 1, and the third resets the index and
  // moves on. An empty pack just moves on at the first call.
  if (_next == _configs.size()) {
    _next = 0;
    SetStatus(next);
  } else if (!(this->*step)(_configs[_next++])) {
    Fail(failed);
  }
}

bool BaseConfigsPackProcessTask::Parse(ConfigProcessData& data) {
  data.Document = XmlUtils::LoadXmlDocumentFromText(data.Content, data.FileName, false, 0).Document;
  return data.Document != nullptr;
}

bool BaseConfigsPackProcessTask::Validate(ConfigProcessData& data) {
  bool fits =
      !_enableRuntimeValidate || _validator.ValidateXmlDocument(data.FileName, *data.Document, SchemaPath(data));
  // The root is required even when validation is off, because Load passes it to the configuration.
  return fits && data.Document->FirstChild("root");
}

bool BaseConfigsPackProcessTask::Load(ConfigProcessData& data) {
  try {
    std::shared_ptr<IConfig> config = data.Type.Create();
    // Without runtime validation, a configuration that reports failure is still kept as far as it
    // was read.
    if (!config->Load(data.Document->FirstChild("root")) && _enableRuntimeValidate)
      throw ConfigParseException(data.FileName);
    data.Config = std::move(config);
    // Only the parsed tree is released; the text stays for saving.
    data.Document.reset();
    return true;
  } catch (...) {
    Log::TraceException(ConfigPackProcessException(PackName(), engine::Capture()), true);
    return false;
  }
}

}  // namespace VQ
