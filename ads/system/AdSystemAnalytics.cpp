/*
 * Turns finished ads into analytics events. Each public send method checks its own switch in the
 * settings, gathers the details of its source and passes them to Send, which adds the common
 * properties and picks the event's name. The counts are read from the history at the moment of
 * sending, so the ad should be tracked before it is reported.
 */
#include "ads/system/AdSystemAnalytics.h"

namespace Tovarel::AdSystem {
namespace {

constexpr std::array WatchCountEvents = {1, 5, 10, 25, 50, 100};

}  // namespace

void AdSystemAnalytics::SetUserProperty(const std::string& name, const std::string& value) const {
  if (_settings.SetUserPropertyCallback) _settings.SetUserPropertyCallback(name, value);
}

void AdSystemAnalytics::SendOwn(const Watch& watch, const AdUnitState& ad, int clickCount, bool loadingError) const {
  if (!_settings.SendInternalAdWatchEvents) return;
  // Here daily_count covers the whole kind, while the daily_watch_count that Send adds is only for
  // this placement.
  Send(watch, ad.Placement,
       {{"creative_id", ad.Id},
        {"creative_type", ad.Unit.CreativeType()},
        {"ad_module", true},
        {"Click", clickCount},
        {"loading_error", loadingError},
        {"ad_module_version", ad.Version},
        {"daily_count", watch.History.InternalCurrentDayWatchCount()},
        {"weekly_count", watch.History.InternalCurrentWeekWatchCount()}});
}

void AdSystemAnalytics::SendNetwork(const Watch& watch, const ZephrinAdNetwork::AdData& ad) const {
  if (!_settings.SendInternalAdWatchEvents) return;
  // The placement is the one the network gives back in its data, not the one of the request.
  Send(watch, ad.PlacementName,
       {{"creative_type", ad.CreativeType},
        {"ad_company_id", ad.CompanyId},
        {"ad_set_id", ad.AdSetId},
        {"ad_module", true},
        {"ad_network", true},
        {"ad_network_version", ZephrinAdNetwork::NetworkVersion},
        {"Click", 1},
        {"daily_count", watch.History.InternalCurrentDayWatchCount()},
        {"weekly_count", watch.History.InternalCurrentWeekWatchCount()}});
}

void AdSystemAnalytics::SendThirdParty(const Watch& watch, const std::string& placementName) const {
  if (!_settings.SendThirdPartyAdWatchEvents) return;
  Send(watch, placementName, {{"ad_module", false}});
  const int count = watch.History.ThirdPartyWatchCount();
  // Only an exact hit is reported: a count of 5 sends "ad_interstitial_5", a count of 6 sends
  // nothing. An ad that was reported without being tracked could repeat a number.
  if (!_settings.AppsFlyerLogEventCallback || std::ranges::count(WatchCountEvents, count) == 0) return;
  const std::string_view name = watch.Kind == AdKind::Rewarded ? "ad_rewarded_video_{0}" : "ad_interstitial_{0}";
  _settings.AppsFlyerLogEventCallback(engine::Format(name, count), VQ::Json::object());
}

void AdSystemAnalytics::Send(const Watch& watch, const std::string& placementName, const VQ::Json& details) const {
  if (!_settings.AmplitudeLogEventCallback) return;
  const bool isRewarded = watch.Kind == AdKind::Rewarded;
  VQ::Json properties = {{"daily_watch_count", watch.History.GetCurrentDayAdWatchCountByPlacement(placementName)},
                         {"ad_type", isRewarded ? "RewardedVideo" : "Interstitial"},
                         {"ad_placement", placementName}};
  // The details overwrite common properties of the same name, so this has to come before the
  // custom ones, which may only add keys.
  properties.update(details);
  for (const auto& [key, value] : watch.CustomProperties.items()) {
    // A custom "ad_type", for example, is left out with a warning, and the event is still sent
    // with ours.
    if (properties.contains(key))
      _commonSettings.LogWarning(
          "Tovarel.AdSystemAnalytics.SafeAddAdditionalParameters: key '{0}' is duplicated in custom & default event "
          "properties",
          key);
    else
      properties[key] = value;
  }
  // The rewarded kind is checked first, so the offline name is used for interstitials only.
  _settings.AmplitudeLogEventCallback(isRewarded        ? "ad_rewarded_video"
                                      : watch.IsOffline ? "ad_interstitial_offline"
                                                        : "ad_interstitial",
                                      properties);
}

}  // namespace Tovarel::AdSystem
