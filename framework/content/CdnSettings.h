/*
 * Decides which list of base addresses is in force and hands it to requests by index. CdnSettings
 * keeps no current mode in memory: each call works it out from device storage or the initial mode,
 * then picks that mode's list from a freshly fetched map. CdnUtility offers this to CdnRequest
 * through ICdnUtility and caches the joined addresses.
 */
#pragma once

#include "framework/content/CdnRequest.h"
#include "framework/core/BaseEnumFactory.h"
#include "framework/core/Collections.h"
#include "framework/core/ProjectContext.h"

namespace VQ {

// What the content server is asked for; each can be switched to another server by itself.
ENUM(CdnUse, General, Bundles, Configs)

// The content server's base addresses, by mode: one server for development, one for players.
template <engine::NamedEnum TMode>
class CdnSettings {
 public:
  using BaseCdnMap = engine::OrderedMap<TMode, std::vector<std::string>>;
  using Factory = BaseEnumFactory<TMode>;

  // The addresses are asked for at every use, so that they may change. Only with `isChangeEnabled` can the mode be
  // changed; the device remembers it.
  CdnSettings(std::function<BaseCdnMap()> getBaseCdns, TMode initialMode, bool isChangeEnabled)
      : _getBaseCdns(std::move(getBaseCdns)), _initialMode(initialMode), _isChangeEnabled(isChangeEnabled) {}
  // For a fixed list: the lambda keeps its own copy of the map.
  CdnSettings(BaseCdnMap baseCdns, TMode initialMode, bool isChangeEnabled)
      : CdnSettings([baseCdns] { return baseCdns; }, initialMode, isChangeEnabled) {}

  TMode CurrentMode(CdnUse use = CdnUse::General) const {
    // With changes disabled the storage isn't read, so a mode remembered earlier has no effect.
    std::string stored = _isChangeEnabled ? Storage()->GetString(KeyOf(use)) : std::string();
    return stored.empty() ? _initialMode : Factory::Parse(stored, _initialMode);
  }
  void SetCurrentMode(TMode mode, CdnUse use = CdnUse::General) {
    if (_isChangeEnabled) Storage()->SetString(KeyOf(use), Factory::ConvertToString(mode));
  }
  std::vector<TMode> AvailableModes(CdnUse use = CdnUse::General) const {  // to change to
    std::vector<TMode> modes;
    // An empty list tells the caller that there is nothing to switch to. Otherwise, with three
    // modes in the map, the two that aren't current are returned.
    if (!_isChangeEnabled) return modes;
    for (const auto& [mode, cdns] : _getBaseCdns())
      if (mode != CurrentMode(use)) modes.push_back(mode);
    return modes;
  }
  std::vector<std::string> BaseCdns(CdnUse use = CdnUse::General) const {
    return DictionaryExtensions::GetOrDefault(_getBaseCdns(), CurrentMode(use));
  }
  std::string OriginCdn() const { return CollectionExtensions::FirstOrDef(BaseCdns()); }

  bool CdnConfigsLoadIsActive() const { return Storage()->GetBool("cdn_configs_disable"); }  // true: active
  void SetCdnConfigsLoadIsActive(bool value) { Storage()->SetBool("cdn_configs_disable", value); }

 private:
  static std::shared_ptr<IDeviceStorage> Storage() { return ProjectContextResolver::DeviceStorage(); }
  static std::string_view KeyOf(CdnUse use) {
    // Indexed by the value of CdnUse, so the order must match the enum: Configs, the third, takes
    // "cdn_mode_configs". A new use needs its key at the same position.
    static constexpr std::string_view keys[] = {"cdn_mode", "cdn_mode_bundles", "cdn_mode_configs"};
    return keys[static_cast<size_t>(use)];
  }

  std::function<BaseCdnMap()> _getBaseCdns;
  TMode _initialMode;
  bool _isChangeEnabled;
};

template <engine::NamedEnum TMode>
class CdnUtility final : public ICdnUtility {
 public:
  // Only a reference is kept, so the settings must outlive this object.
  explicit CdnUtility(CdnSettings<TMode>& settings) : _settings(settings) {}

  std::string GetBaseCdn(int baseCdnIndex) const override {
    // An index behind the last address gives an empty string, which is how CdnRequest notices the
    // end of the list.
    return CollectionExtensions::GetAtOrDefault(_settings.BaseCdns(), baseCdnIndex);
  }
  std::string GetUrlFromCache(const std::string& baseCdn, const std::string& relativeUrl) override {
    return _urlCache.GetUrl(baseCdn, relativeUrl);
  }
  std::string GetUrlAtBaseCdn(int baseCdnIndex, const std::string& relativeUrl) {
    return GetUrlFromCache(GetBaseCdn(baseCdnIndex), relativeUrl);
  }
  void ChangeMode(TMode mode, CdnUse use = CdnUse::General) {
    _settings.SetCurrentMode(mode, use);
    // GetUrlFromCache returns copies, so addresses already handed out survive this.
    _urlCache.Clear();
  }
  void ChangeEnableCdnConfigs(bool enable) { _settings.SetCdnConfigsLoadIsActive(enable); }

 private:
  CdnSettings<TMode>& _settings;
  UrlCache _urlCache;
};

}  // namespace VQ
