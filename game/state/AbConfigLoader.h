#pragma once

#include "framework/content/IConfigsLoader.h"
#include "game/state/IGameState.h"

namespace Verdalis {

class AbTestController;

// Gives each configuration in the variant that the player's tests choose, unless the caller names one.
class AbConfigLoaderWrapper final : public VQ::IConfigsLoader {
 public:
  AbConfigLoaderWrapper(const AbTestController& abTestController, VQ::IConfigsLoader& loader)
      : _abTestController(abTestController), _loader(loader) {}

  using IConfigsLoader::GetEmbedded;
  using IConfigsLoader::GetLatest;
  using IConfigsLoader::GetOutdatable;
  using IConfigsLoader::GetUniqueConfigFilename;
  using IConfigsLoader::HasConfigInSave;
  using IConfigsLoader::LoadEmbeddedAsset;
  using IConfigsLoader::LoadEmbeddedFromDocument;
  using IConfigsLoader::LoadFromSaveToCache;
  using IConfigsLoader::Unload;

  Config GetLatest(const VQ::ConfigType& type, std::string_view variant) override;

  Config GetOutdatable(const VQ::ConfigType& type, bool& isOutdated, std::string_view variant) override {
    return _loader.GetOutdatable(type, isOutdated, variant);
  }
  std::shared_ptr<VQ::XmlDocument> LoadEmbeddedAsset(const VQ::ConfigType& type, std::string_view variant) override {
    return _loader.LoadEmbeddedAsset(type, variant);
  }
  Action LoadEmbeddedFromDocument(const VQ::ConfigType& type, std::shared_ptr<VQ::XmlDocument> asset,
                                  std::string_view filename, std::string_view variant) override {
    return _loader.LoadEmbeddedFromDocument(type, std::move(asset), filename, variant);
  }

  // Of the configuration that everybody has, whatever variant is named.
  Config GetEmbedded(const VQ::ConfigType& type, std::string_view) override { return _loader.GetEmbedded(type, {}); }
  std::string GetUniqueConfigFilename(const VQ::ConfigType& type, std::string_view) override {
    return _loader.GetUniqueConfigFilename(type, {});
  }
  bool HasConfigInSave(const VQ::ConfigType& type, std::string_view) override {
    return _loader.HasConfigInSave(type, {});
  }
  Action LoadFromSaveToCache(const VQ::ConfigType& type, std::string_view) override {
    return _loader.LoadFromSaveToCache(type, {});
  }
  void Unload(const VQ::ConfigType& type, std::string_view) override { _loader.Unload(type, {}); }

  bool CanStartDownloadNewConfigs() const override { return _loader.CanStartDownloadNewConfigs(); }
  engine::Promise<> DownloadNewestConfigs() override { return _loader.DownloadNewestConfigs(); }
  void ResetLastLoadTime() override { _loader.ResetLastLoadTime(); }
  void ClearEmbeddedConfigs() override { _loader.ClearEmbeddedConfigs(); }
  void ClearSavedConfigs() override { _loader.ClearSavedConfigs(); }
  void SetConfigPreprocessor(Preprocessor preprocessor) override {
    _loader.SetConfigPreprocessor(std::move(preprocessor));
  }

 private:
  const AbTestController& _abTestController;
  VQ::IConfigsLoader& _loader;
};

// For the controllers whose configurations are tested.
class AbConfigLoaderContext final : public IGameStateContext {
 public:
  AbConfigLoaderContext(const AbTestController& abTestController, VQ::IConfigsLoader& loader)
      : _loader(abTestController, loader) {}
  VQ::IConfigsLoader& ConfigsLoader() override { return _loader; }

 private:
  AbConfigLoaderWrapper _loader;
};

}  // namespace Verdalis
