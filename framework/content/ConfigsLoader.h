/*
 * Serves configurations from memory, from saved files or from the built-in assets, and runs the
 * refresh that brings new ones. A look-up tries the saved document first and falls back to the
 * built-in one. A refresh creates a task for each pack, waits until all downloads have ended, lets
 * a processor work through the tasks, merges the result into the shared state and writes the
 * index. Update drives the main-thread part and ends the refresh. Look-ups and the worker share
 * the state, so its locks are taken in a fixed order: files first, then the short one.
 */
#pragma once

#include "framework/content/ConfigsProcessor.h"
#include "framework/content/ContentEvents.h"
#include "framework/core/VersionInfo.h"
#include "framework/events/EventManager.h"
#include "framework/scenes/EngineContext.h"
#include "framework/xml/XmlElementExtensions.h"

namespace VQ {

// The game's source of configurations: those that are built in, and those that a refresh has brought. An index file
// lists the saved ones. One for the whole process.
template <class TPack>
class ConfigsLoader final : public IConfigsLoader, public engine::Living {
 public:
  // A loader whose settings forbid downloads needs no source of packs.
  ConfigsLoader(Context::VersionInfo version, EngineContext& context, std::shared_ptr<const ConfigsUtils<TPack>> utils,
                std::unique_ptr<IConfigPackLoader<TPack>> packLoader)
      : _version(version), _utils(std::move(utils)), _packLoader(std::move(packLoader)) {
    context.AddUpdateCallback({this, &ConfigsLoader::Update});
    context.AddDestroyCallback({this, &ConfigsLoader::Stop});
    // With configurations disabled the index stays unread, so no saved entry is known and look-ups
    // end at what is built in.
    if (Settings().EnableConfigs) ReadIndex();
  }

  // --- Look-ups
  Config GetLatest(const ConfigType& type, std::string_view variant) override {
    Config saved = LoadFromSave(type, variant);
    return saved ? saved : GetEmbedded(type, variant);
  }

  Config GetEmbedded(const ConfigType& type, std::string_view variant) override {
    std::string filename = GetUniqueConfigFilename(type, variant);
    // Only accepted configurations are in this map, so a hit needs no further check.
    if (Config cached = FindIn(_state.EmbeddedConfigs, filename)) return cached;
    std::shared_ptr<XmlDocument> asset = LoadEmbeddedAsset(type, variant);
    return asset ? LoadEmbedded(type, *asset, filename, variant) : nullptr;
  }

  Config GetOutdatable(const ConfigType& type, bool& isOutdated, std::string_view variant) override {
    isOutdated = false;
    if (Config saved = LoadFromSave(type, variant)) return saved;
    if (const ConfigSetup<TPack>* setup = Settings().TryCreateSetup(type.Name)) {
      std::lock_guard guard(_state.Lock);
      // Reported only when the built-in one has to serve: true if the type's pack hasn't been
      // asked for successfully yet. A type without a setup leaves it false.
      isOutdated = !_state.DownloadedConfigsPacks.contains(setup->Pack);
    }
    return GetEmbedded(type, variant);
  }

  bool HasConfigInSave(const ConfigType& type, std::string_view variant) override {
    std::lock_guard guard(_state.Lock);
    return _state.SavedEntries.Has(GetUniqueConfigFilename(type, variant));
  }

  std::string GetUniqueConfigFilename(const ConfigType& type, std::string_view variant) override {
    return ConfigFileName::Make(type.Name, variant);
  }

  // --- What is kept in memory
  Action LoadFromSaveToCache(const ConfigType& type, std::string_view variant) override {
    // The variant is copied because the view may be gone when the action runs. The loader itself
    // isn't kept alive by it.
    return [this, type, variant = std::string(variant)] { LoadFromSave(type, variant); };
  }

  Action LoadEmbeddedFromDocument(const ConfigType& type, std::shared_ptr<XmlDocument> asset, std::string_view filename,
                                  std::string_view variant) override {
    // The action shares ownership of the document, so the caller may drop its pointer before the
    // action runs.
    return [=, this, filename = std::string(filename), variant = std::string(variant)] {
      if (asset) LoadEmbedded(type, *asset, filename, variant);
    };
  }

  std::shared_ptr<XmlDocument> LoadEmbeddedAsset(const ConfigType& type, std::string_view variant) override {
    // Null means either that the configuration is already in memory or that there is no built-in
    // asset. LoadEmbeddedFromDocument does nothing with a null document, so the result can be
    // passed on unchecked.
    if (FindIn(_state.EmbeddedConfigs, GetUniqueConfigFilename(type, variant))) return nullptr;
    std::string path = _utils->GetEmbeddedConfigPath(type.Name, variant);
    return path.empty() ? nullptr : XmlUtils::LoadXmlDocumentFromAssets(path);
  }

  // Frees memory only: the saved entry stays, so the next look-up reads the file again. Whoever
  // still holds the configuration keeps it.
  void Unload(const ConfigType& type, std::string_view variant) override {
    std::string filename = GetUniqueConfigFilename(type, variant);
    std::lock_guard guard(_state.Lock);
    _state.ConfigsFromSave.erase(filename);
    _state.EmbeddedConfigs.erase(filename);
  }
  void ClearEmbeddedConfigs() override { Clear(_state.EmbeddedConfigs); }
  void ClearSavedConfigs() override { Clear(_state.ConfigsFromSave); }
  void SetConfigPreprocessor(Preprocessor preprocessor) override { _preprocessor = std::move(preprocessor); }

  // --- Refresh
  bool CanStartDownloadNewConfigs() const override { return Settings().EnableConfigs && IsTimeForRequest() && !_queue; }
  // Minus infinity plus any finite period is still before now, so the next request is due at once.
  void ResetLastLoadTime() override { _lastRequestTime = -std::numeric_limits<double>::infinity(); }

  engine::Promise<> DownloadNewestConfigs() override {
    if (!IsTimeForRequest()) return engine::Promise<>::Resolved();
    // Set before any work starts, so a refresh that fails also waits for the full period before
    // the next one.
    _lastRequestTime = engine::Clock::SinceStart();
    // A second call joins the running refresh while it still downloads. Once only processing is
    // left, the caller gets a resolved promise and doesn't wait for the result.
    if (_queue) return _queue->HasUnfinishedDownloads() ? _commonPromise : engine::Promise<>::Resolved();
    if (!Settings().EnableConfigs) {
      std::lock_guard guard(_state.Lock);
      // Marking all packs as fetched keeps GetOutdatable from reporting configurations as outdated
      // when no download will ever replace them.
      _state.DownloadedConfigsPacks.insert(Settings().Packs.begin(), Settings().Packs.end());
      return engine::Promise<>::Resolved();
    }
    // The promise of the previous refresh is already settled, so each refresh needs a new one.
    _commonPromise = {};
    _queue = std::make_unique<ConfigsTaskQueue<TPack>>(*_utils);
    // All of them first: a download may end within its own call.
    std::vector<ConfigsPackProcessTask<TPack>*> tasks;
    for (TPack pack : Settings().Packs) tasks.push_back(&_queue->CreateTask(pack));
    for (ConfigsPackProcessTask<TPack>* task : tasks) StartDownload(*task);
    // Without packs there is no download whose end could start the processing. If a download has
    // already started it, this call does nothing.
    TryStartProcessing();
    return _commonPromise;
  }

 private:
  const ConfigsSettings<TPack>& Settings() const { return _utils->Settings; }

  Config FindIn(const ConfigsByFile& configs, const std::string& filename) {
    std::lock_guard guard(_state.Lock);
    auto found = configs.find(filename);
    // Returned as a shared pointer taken under the lock, so it stays usable if another thread
    // erases the entry right after.
    return found == configs.end() ? nullptr : found->second;
  }
  void Clear(ConfigsByFile& configs) {
    std::lock_guard guard(_state.Lock);
    configs.clear();
  }

  // Null when it threw; then it was reported. `isLoaded` says whether the document was accepted.
  Config Read(const ConfigType& type, const XmlDocument& document, const std::string& filename,
              std::string_view variant, bool& isLoaded) {
    isLoaded = false;
    XmlElement root(document.FirstChild("root"));
    // A document without a root isn't reported; the caller sees null and `isLoaded` false.
    if (!root) return nullptr;
    try {
      if (_preprocessor) _preprocessor(root, type.Name, variant);
      std::shared_ptr<IConfig> config = type.Create();
      isLoaded = config->Load(root);
      return config;
    } catch (...) {
      Log::TraceException(ConfigParseException(filename, engine::Capture()), true);
      return nullptr;
    }
  }

  // One that isn't accepted is given as far as it was read, and read again the next time.
  Config LoadEmbedded(const ConfigType& type, const XmlDocument& document, const std::string& filename,
                      std::string_view variant) {
    bool isLoaded = false;
    Config config = Read(type, document, filename, variant, isLoaded);
    std::lock_guard guard(_state.Lock);
    // Reading happens outside the lock, so two threads may read the same asset. The first to
    // arrive is stored and both return that one object.
    return isLoaded ? _state.EmbeddedConfigs.try_emplace(filename, config).first->second : config;
  }

  // A document that can't be read is forgotten, so that the one that is built in serves until the next refresh.
  Config LoadFromSave(const ConfigType& type, std::string_view variant) {
    std::string filename = GetUniqueConfigFilename(type, variant);
    // The usual case, answered without FilesLock, so it doesn't wait for a refresh that is saving.
    if (Config cached = FindIn(_state.ConfigsFromSave, filename)) return cached;
    if (!HasConfigInSave(type, variant)) return nullptr;

    std::lock_guard files(_state.FilesLock);
    // While this thread waited for the files, a refresh or another reader may have stored the
    // configuration; reading again would make a second object.
    if (Config merged = FindIn(_state.ConfigsFromSave, filename)) return merged;
    uint32_t crc32 = 0;
    {
      std::lock_guard guard(_state.Lock);
      // Copied under the short lock, so that the lock isn't held while the file is read.
      crc32 = _state.SavedEntries[filename].Crc32;
    }
    XmlLoadResult loaded =
        XmlUtils::LoadXmlDocumentFromDirectory(filename, Settings().EnableEncryptConfigs, crc32, _dataDirectory);
    bool isLoaded = false;
    Config config = loaded.Success() ? Read(type, *loaded.Document, filename, variant, isLoaded) : nullptr;
    if (!isLoaded) Delete(filename);
    std::lock_guard guard(_state.Lock);
    if (isLoaded) return _state.ConfigsFromSave[filename] = config;
    // The index on disk isn't rewritten here. After a restart it may list the file again, and the
    // failed read then removes the entry once more.
    _state.SavedEntries.Remove(filename);
    return nullptr;
  }

  void Delete(const std::string& filename) {
    engine::Guarded([&] { XmlUtils::DeleteSavedXmlDocumentInDirectory(filename, _dataDirectory); });
  }

  // --- The index of what is saved
  void ReadIndex() {
    const std::string& filename = Settings().ConfigsFilename;
    // The index has no checksum of its own, and 0 is not compared.
    XmlLoadResult loaded =
        XmlUtils::LoadXmlDocumentFromDirectory(filename, Settings().EnableEncryptConfigs, 0, _dataDirectory);
    XmlNode root = loaded.Success() ? loaded.Document->FirstChild("root") : XmlNode();
    // Saved documents count only for the client version that wrote them. With another version or
    // no root the index is deleted, and the built-in configurations serve.
    if (root && GetAttrValue(root, "client", 0) == _version.ClientUniqueVer()) {
      try {
        // No lock is needed, since only the constructor calls this.
        _state.SavedEntries = LoadNodeDict(root, "config", [](const std::string&) { return SavedEntry(); });
        for (XmlNode pack : root.Children("pack"))
          _state.DownloadedConfigsPacks.insert(_utils->GetPackFromString(GetAttrValue(pack, "name", "")));
        return;
      } catch (...) {
        Log::TraceException(engine::Capture(), true);
      }
    }
    Delete(filename);
  }

  // The caller must hold the state's Lock, because both collections are read here.
  XmlDocument MakeIndex() const {
    XmlDocument document;
    XmlElement root = document.AddChild("root");
    AddAttrValue(root, "client", _version.ClientUniqueVer());
    SaveNodeDict(root, "config", _state.SavedEntries);
    for (TPack pack : _state.DownloadedConfigsPacks)
      AddAttrValue(root.AddChild("pack"), "name", _utils->GetConfigsPackString(pack));
    return document;
  }

  void SaveIndex(const XmlDocument& document) {
    const std::string& filename = Settings().ConfigsFilename;
    XmlSaveResult saved =
        XmlUtils::SaveXmlDocumentToDirectory(document, filename, Settings().EnableEncryptConfigs, true, _dataDirectory);
    if (saved.Success()) return;
    // An old index left behind would describe files that have since been replaced. Without one,
    // the next start falls back to what is built in.
    Delete(filename);
    Log::TraceException(ConfigPackProcessException(filename, saved.Exception()), true);
  }

  // --- The steps of a refresh
  bool IsTimeForRequest() const {
    TimeDelta period = Settings().RequestPeriod;
    // With a period of 60 seconds and a last request at 100, the next is allowed from 160 on. A
    // zero period allows every call.
    return period.IsZero() || _lastRequestTime + period.Sec() <= engine::Clock::SinceStart();
  }

  void StartDownload(ConfigsPackProcessTask<TPack>& task) {
    // The reference to the task stays valid because the queue is only reset after processing,
    // which can't begin before this download is over.
    _packLoader->DownloadConfigPacks(_state, task, task.Pack)
        .WhenSettled(engine::WhileLives(*this, [this, &task](const engine::Promise<>& settled) {
          if (settled.State() == engine::PromiseState::Rejected) {
            Log::TraceException(ConfigPackDownloadException(task.PackName(), settled.Error()), true);
            // The task must leave `Downloading` here, or the whole refresh would wait for it
            // without end.
            task.DownloadFailed({});
          }
          TryStartProcessing();
        }));
  }

  void TryStartProcessing() {
    // Called after each download, so only the call that finds all of them over gets past this, and
    // an existing processor prevents a second start.
    if (!_queue || _processor || _queue->HasUnfinishedDownloads()) return;
    _processor = std::make_unique<ConfigsProcessor<TPack>>(*_queue, _state.FilesLock,
                                                           [this](auto result) { Merge(std::move(result)); });
    _processor->ScheduleOnBackgroundThread();
  }

  void Merge(typename ConfigsTaskQueue<TPack>::Result result) {  // the worker calls it
    std::unique_lock guard(_state.Lock);
    _state.LatestSuccess = result.Success;
    // A failed refresh changes nothing but LatestSuccess, so the earlier configurations keep
    // serving.
    if (!result.Success) return;
    _state.DownloadedConfigsPacks.merge(result.Packs);
    // Entries and cached objects are replaced under the same lock, so no look-up sees a new
    // checksum next to an old configuration.
    for (auto& [filename, entry] : result.SavedEntries) _state.SavedEntries.Set(filename, entry);
    for (auto& [filename, config] : result.ConfigsFromSave) _state.ConfigsFromSave[filename] = config;
    // Built under the lock as a snapshot, so that it can be written after the lock is released.
    XmlDocument index = MakeIndex();
    guard.unlock();  // the main thread doesn't wait for the disk
    SaveIndex(index);
  }

  void Update() {
    if (!_processor) return;
    _processor->ProcessOnMainThread();
    if (!_processor->IsDone()) return;
    // The processor was given a reference to the queue, so it has to go first.
    Stop();
    _queue.reset();
    // Both the processor and the queue are gone by now, so a callback may start a new refresh. The
    // promise resolves even if the refresh failed.
    _commonPromise.Resolve();
    EventManager::Fire(Configs::Configs_Updated());
  }

  // When called at destruction during a refresh, it leaves the common promise unsettled.
  void Stop() { _processor.reset(); }

  const Context::VersionInfo _version;
  const std::shared_ptr<const ConfigsUtils<TPack>> _utils;
  const XmlUtils::Path _dataDirectory = XmlUtils::GetDefaultDataDirectory();
  // Declared before the queue and the processor, so it is destroyed after them; the processor
  // refers to its FilesLock.
  ConfigsLoaderState<TPack> _state;
  const std::unique_ptr<IConfigPackLoader<TPack>> _packLoader;
  Preprocessor _preprocessor;
  double _lastRequestTime = -std::numeric_limits<double>::infinity();

  engine::Promise<> _commonPromise;
  std::unique_ptr<ConfigsTaskQueue<TPack>> _queue;      // while a refresh runs
  std::unique_ptr<ConfigsProcessor<TPack>> _processor;  // once all its downloads are over
};

}  // namespace VQ
