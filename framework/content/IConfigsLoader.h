#pragma once

#include <concepts>
#include <functional>

#include "engine/frames/Promise.h"
#include "framework/content/IConfig.h"

namespace VQ {

// A configuration class as the loader sees it.
struct ConfigType {
  std::string_view Name;  // without namespaces; its documents are named after it
  std::shared_ptr<IConfig> (*Create)() = nullptr;
};
template <std::derived_from<IConfig> T>
constexpr ConfigType ConfigTypeOf{engine::TypeName<T>(),
                                  []() -> std::shared_ptr<IConfig> { return std::make_shared<T>(); }};

// Where configurations come from: the newest document that was downloaded, else the one that is built in. A class can
// have variants, which are other documents. What is given is shared and constant; a newer document is a new object.
//
//   std::shared_ptr<const FarmConfig> config = loader.GetLatest<FarmConfig>();
//
// Main thread only, but the deferred loads may run anywhere. Who implements it overrides the forms with a ConfigType.
class IConfigsLoader {
 public:
  using Config = std::shared_ptr<const IConfig>;
  using Action = std::function<void()>;
  // Sees the element of every document, the name of its class and its variant before the document is read.
  using Preprocessor = std::function<bool(XmlElement root, std::string_view configName, std::string_view variant)>;

  virtual ~IConfigsLoader() = default;

  // Null when there is none of that class and variant.
  template <class T>
  std::shared_ptr<const T> GetLatest(std::string_view variant = {}) {
    return As<T>(GetLatest(ConfigTypeOf<T>, variant));
  }
  template <class T>
  std::shared_ptr<const T> GetEmbedded(std::string_view variant = {}) {
    return As<T>(GetEmbedded(ConfigTypeOf<T>, variant));
  }
  // The latest; outdated when it is built in and no refresh has asked for a newer one yet.
  template <class T>
  std::shared_ptr<const T> GetOutdatable(bool& isOutdated, std::string_view variant = {}) {
    return As<T>(GetOutdatable(ConfigTypeOf<T>, isOutdated, variant));
  }
  // Whether a downloaded document is on the device.
  template <class T>
  bool HasConfigInSave(std::string_view variant = {}) {
    return HasConfigInSave(ConfigTypeOf<T>, variant);
  }
  // The document's file; empty for a variant that no file name can carry.
  template <class T>
  std::string GetUniqueConfigFilename(std::string_view variant = {}) {
    return GetUniqueConfigFilename(ConfigTypeOf<T>, variant);
  }
  // Forgets the objects, not the documents.
  template <class T>
  void Unload(std::string_view variant = {}) {
    Unload(ConfigTypeOf<T>, variant);
  }

  // Loads that the caller runs when and where he likes, so that a later look-up finds the object ready.
  template <class T>
  Action LoadFromSaveToCache(std::string_view variant = {}) {
    return LoadFromSaveToCache(ConfigTypeOf<T>, variant);
  }
  template <class T>
  Action LoadEmbeddedFromDocument(std::shared_ptr<XmlDocument> asset, std::string_view filename,
                                  std::string_view variant = {}) {
    return LoadEmbeddedFromDocument(ConfigTypeOf<T>, std::move(asset), filename, variant);
  }
  // The document for the one above; null when there is none, or when its object is there already.
  template <class T>
  std::shared_ptr<XmlDocument> LoadEmbeddedAsset(std::string_view variant = {}) {
    return LoadEmbeddedAsset(ConfigTypeOf<T>, variant);
  }

  virtual bool CanStartDownloadNewConfigs() const = 0;
  // Asks the content server for newer documents, at most once in a while. Never rejected.
  virtual engine::Promise<> DownloadNewestConfigs() = 0;
  virtual void ResetLastLoadTime() = 0;  // the next request is not held back
  virtual void ClearEmbeddedConfigs() = 0;
  virtual void ClearSavedConfigs() = 0;
  virtual void SetConfigPreprocessor(Preprocessor preprocessor) = 0;

  virtual Config GetLatest(const ConfigType& type, std::string_view variant) = 0;
  virtual Config GetEmbedded(const ConfigType& type, std::string_view variant) = 0;
  virtual Config GetOutdatable(const ConfigType& type, bool& isOutdated, std::string_view variant) = 0;
  virtual bool HasConfigInSave(const ConfigType& type, std::string_view variant) = 0;
  virtual std::string GetUniqueConfigFilename(const ConfigType& type, std::string_view variant) = 0;
  virtual void Unload(const ConfigType& type, std::string_view variant) = 0;
  virtual Action LoadFromSaveToCache(const ConfigType& type, std::string_view variant) = 0;
  virtual Action LoadEmbeddedFromDocument(const ConfigType& type, std::shared_ptr<XmlDocument> asset,
                                          std::string_view filename, std::string_view variant) = 0;
  virtual std::shared_ptr<XmlDocument> LoadEmbeddedAsset(const ConfigType& type, std::string_view variant) = 0;

 private:
  template <class T>
  static std::shared_ptr<const T> As(const Config& config) {
    return std::dynamic_pointer_cast<const T>(config);
  }
};

}  // namespace VQ
