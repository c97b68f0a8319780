#pragma once

#include <functional>
#include <optional>

#include "engine/base/Format.h"
#include "framework/content/IConfigsLoader.h"
#include "framework/core/BaseEnumFactory.h"
#include "framework/core/TimeDelta.h"

namespace VQ {

// Which class and variant a document holds; its file is named after them: "ShopConfig.xml", "ShopConfig_b.xml".
struct ConfigFileName {
  std::string ConfigName, Variant;

  // Reports a name of another form.
  static std::optional<ConfigFileName> Parse(std::string_view fileName);
  // Empty for a variant that would lead into another folder.
  static std::string Make(std::string_view configName, std::string_view variant);
};

template <class TPack>
struct ConfigSetup {
  TPack Pack{};
  ConfigType Type;
};

template <class TPack>
struct ConfigsSettings {
  bool EnableConfigs = true;           // off: only what is built in serves, and no server is asked
  bool EnableEncryptConfigs = true;    // saved as Base64
  bool EnableRuntimeValidate = true;   // what a server sends has to fit the schemas and its classes
  bool EnableDetailedSummary = false;  // tells after a refresh what became of each pack
  std::string ConfigsFilename = "configs.xml";
  std::vector<TPack> Packs = {};       // a refresh asks for them in this order
  bool EnableETagChangedCheck = true;  // a pack that the server hasn't changed isn't sent again
  TimeDelta RequestPeriod = {};        // the shortest time between two refreshes
  engine::OrderedMap<std::string, ConfigSetup<TPack>> Configs = {};  // by the class's name

  template <class T>
  void RegisterConfig(TPack pack) {
    std::string name(ConfigTypeOf<T>.Name);
    if (Configs.Has(name)) throw InvalidArgumentException("T", "registered twice", name);
    Configs.Set(name, {pack, ConfigTypeOf<T>});
  }
  const ConfigSetup<TPack>* TryCreateSetup(std::string_view typeName) const {
    return Configs.Find(std::string(typeName));
  }
};

// How packs, classes and documents are named. Any thread may ask.
template <engine::NamedEnum TPack>
class ConfigsUtils {
 public:
  using GetLink = std::function<std::string(TPack)>;  // where a pack lies on the server, below its base address

  ConfigsUtils(ConfigsSettings<TPack> settings, GetLink getConfigsPackLink, std::string platformPrefix = {})
      : Settings(std::move(settings)),
        GetConfigsPackLink(std::move(getConfigsPackLink)),
        PlatformPrefix(std::move(platformPrefix)) {}

  const ConfigsSettings<TPack> Settings;
  const GetLink GetConfigsPackLink;
  const std::string PlatformPrefix;

  std::string GetConfigsPackString(TPack pack) const { return BaseEnumFactory<TPack>::ConvertToString(pack); }
  TPack GetPackFromString(std::string_view text) const { return BaseEnumFactory<TPack>::Parse(text); }
  // The text resource that is built in; empty for a class without a pack.
  std::string GetEmbeddedConfigPath(std::string_view configName, std::string_view variant) const {
    const ConfigSetup<TPack>* setup = Settings.TryCreateSetup(configName);
    std::string name = ConfigFileName::Make(configName, variant);
    if (!setup || name.empty()) return {};
    return engine::Format("Configs/{0}/{1}", GetConfigsPackString(setup->Pack), name.substr(0, name.rfind('.')));
  }
};

}  // namespace VQ
