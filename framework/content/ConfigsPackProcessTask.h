#pragma once

#include <atomic>

#include "framework/content/ConfigsUtils.h"
#include "framework/content/XmlValidator.h"
#include "framework/xml/XmlUtils.h"

namespace VQ {

ENUM(ConfigsPackProcessStatus, Downloading, DownloadFailed, ArchiveReady, UnpackFailed, Parsing, ParsingFailed,
     PrepareForProcessing, Processing, ProcessingFailed, Loading, LoadingFailed, PrepareForFinish, Finished)

// A document of a pack.
struct ConfigProcessData {
  std::string FileName;  // without folders; it is saved under this name
  std::string Content;   // and with this text
  ConfigType Type;
  std::shared_ptr<XmlDocument> Document = {};  // between parsing and loading
  std::shared_ptr<const IConfig> Config = {};
};

// A pack of configurations on its way from a server's answer to configuration objects. Whoever owns the status owns all
// of it: while it is downloading and in two of the steps that is the main thread, otherwise the worker of the refresh.
class BaseConfigsPackProcessTask {
 public:
  virtual ~BaseConfigsPackProcessTask() = default;

  ConfigsPackProcessStatus Status() const { return _status.load(std::memory_order_acquire); }
  bool IsFailed() const;
  bool IsFinished() const { return Status() == ConfigsPackProcessStatus::Finished; }
  bool IsMainThreadRequired() const;
  // The server has nothing for this pack, so that what is built in serves.
  bool IsEmbedded() const { return IsFinished() && _configs.empty() && !_fromCache; }
  const std::vector<ConfigProcessData>& Configs() const { return _configs; }
  const XmlUtils::Path& RootPath() const { return _rootPath; }  // of a finished one: where to save
  virtual std::string PackName() const = 0;

  // What the download came to.
  void DownloadFailed(std::string url);
  void ArchiveReady(std::string data, std::string url);
  void PrepareForFinish(bool fromCache, std::string url);

  // One short step, a document at most. False when the status has none.
  bool Process();

 protected:
  explicit BaseConfigsPackProcessTask(bool enableRuntimeValidate) : _enableRuntimeValidate(enableRuntimeValidate) {}
  // Null for a document that isn't one of this pack.
  virtual const ConfigType* FindType(std::string_view fileName) const = 0;

 private:
  void SetStatus(ConfigsPackProcessStatus status) { _status.store(status, std::memory_order_release); }
  void Fail(ConfigsPackProcessStatus status);
  void UnpackArchive();
  void ProcessNext(bool (BaseConfigsPackProcessTask::*step)(ConfigProcessData&), ConfigsPackProcessStatus failed,
                   ConfigsPackProcessStatus next);
  bool Parse(ConfigProcessData& data);
  bool Validate(ConfigProcessData& data);
  bool Load(ConfigProcessData& data);

  const bool _enableRuntimeValidate;
  std::atomic<ConfigsPackProcessStatus> _status = ConfigsPackProcessStatus::Downloading;
  std::string _url, _data;
  bool _fromCache = false;
  std::vector<ConfigProcessData> _configs;
  size_t _next = 0;  // document of the running step
  XmlValidator _validator;
  XmlUtils::Path _rootPath;
};

template <class TPack>
class ConfigsPackProcessTask final : public BaseConfigsPackProcessTask {
 public:
  ConfigsPackProcessTask(const ConfigsUtils<TPack>& utils, TPack pack)
      : BaseConfigsPackProcessTask(utils.Settings.EnableRuntimeValidate), Pack(pack), _utils(utils) {}

  const TPack Pack;
  std::string PackName() const override { return _utils.GetConfigsPackString(Pack); }

 protected:
  const ConfigType* FindType(std::string_view fileName) const override {
    auto name = ConfigFileName::Parse(fileName);
    const ConfigSetup<TPack>* setup = name ? _utils.Settings.TryCreateSetup(name->ConfigName) : nullptr;
    return setup && setup->Pack == Pack ? &setup->Type : nullptr;
  }

 private:
  const ConfigsUtils<TPack>& _utils;
};

}  // namespace VQ
