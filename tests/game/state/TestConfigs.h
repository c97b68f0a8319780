#pragma once

#include <map>

#include "framework/content/IConfigsLoader.h"

namespace Verdalis {

// Gives the configurations that the test has written.
struct TestConfigs : VQ::IConfigsLoader {
  std::map<std::pair<std::string, std::string>, Config> Configs;  // by class and variant
  template <class T>
  T& Edit(std::string_view variant = {}) {  // the next refresh sees it
    auto config = std::make_shared<T>();
    Configs[{std::string(engine::TypeName<T>()), std::string(variant)}] = config;
    return *config;
  }

  Config GetLatest(const VQ::ConfigType& type, std::string_view variant) override {
    return Configs[{std::string(type.Name), std::string(variant)}];
  }
  Config GetEmbedded(const VQ::ConfigType& type, std::string_view variant) override { return GetLatest(type, variant); }
  Config GetOutdatable(const VQ::ConfigType& type, bool&, std::string_view variant) override {
    return GetLatest(type, variant);
  }
  bool CanStartDownloadNewConfigs() const override { return false; }
  engine::Promise<> DownloadNewestConfigs() override { return engine::Promise<>::Resolved(); }
  void ResetLastLoadTime() override {}
  void ClearEmbeddedConfigs() override {}
  void ClearSavedConfigs() override {}
  void SetConfigPreprocessor(Preprocessor) override {}
  bool HasConfigInSave(const VQ::ConfigType&, std::string_view) override { return false; }
  std::string GetUniqueConfigFilename(const VQ::ConfigType&, std::string_view) override { return {}; }
  void Unload(const VQ::ConfigType&, std::string_view) override {}
  Action LoadFromSaveToCache(const VQ::ConfigType&, std::string_view) override { return {}; }
  Action LoadEmbeddedFromDocument(const VQ::ConfigType&, std::shared_ptr<VQ::XmlDocument>, std::string_view,
                                  std::string_view) override {
    return {};
  }
  std::shared_ptr<VQ::XmlDocument> LoadEmbeddedAsset(const VQ::ConfigType&, std::string_view) override { return {}; }
};

}  // namespace Verdalis
