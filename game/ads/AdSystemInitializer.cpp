#include "game/ads/AdSystemInitializer.h"

#include "ads/common/AdWindow.h"
#include "ads/network/AdNetworkManager.h"
#include "ads/system/AdSystem.h"
#include "framework/device/AppDetect.h"
#include "framework/device/PlatformDetector.h"
#include "game/ads/AdvertisementController.h"
#include "game/ads/IronSourceAdProvider.h"
#include "game/content/NetUtils.h"
#include "game/events/ApplicationEvents.h"
#include "game/shell/context/Configs.h"
#include "game/shell/sound/AudioSettings.h"
#include "game/shell/sound/SoundManager.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/PurchasesController.h"
#include "game/state/Reports.h"
#include "game/state/SettingsController.h"
#include "game/state/TimeController.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

void OnBackgroundMute(bool isMuted) {
  if (auto* sounds = SoundManager::SafeInstance()) sounds->Get<AudioSettings>()->UpdateVideoAdMute(isMuted);
}

// Nothing of the game is heard: neither is its film, until the player wants it.
bool IsSilent() {
  const auto* settings = GameState::Find<SettingsController>();
  return settings && !settings->SoundsEnabled() && !settings->MusicEnabled();
}

float TotalSpentUsd() {
  const auto* purchases = GameState::Find<PurchasesController>();
  return purchases ? purchases->TotalSpentUsd() : 0;
}

bool IsFeatureAvailable(const std::string& name) {
  const auto* defs = GameState::Find<DefsController>();
  return defs && defs->IsFeatureAvailable(name);
}

void LogAttribution(const std::string& eventName, const VQ::Json& parameters) {
  IReports::Parameters texts;
  for (const auto& [key, value] : parameters.items())
    texts[key] = value.is_string() ? value.get<std::string>() : value.dump();
  Reports().LogAttribution(eventName, texts);
}

Tovarel::AdSystem::AdSystemSettings MakeSettings(const ConfigSettings& configs, const std::string& serverAddress) {
  Tovarel::AdSystem::AdSystemSettings settings;
  settings.AmplitudeLogEventCallback = [](const std::string& eventName, const VQ::Json& parameters) {
    Reports().LogEvent(eventName, parameters);
  };
  settings.AppsFlyerLogEventCallback = &LogAttribution;
  settings.SetUserPropertyCallback = [](const std::string& name, const std::string& value) {
    Reports().SetUserProperty(name, value);
  };
  settings.IsPlayerPayerCallback = [] { return TotalSpentUsd() > 0; };
  settings.TotalMoneySpentCallback = &TotalSpentUsd;
  settings.ValidateEmbeddedResourcesInEditor = configs.EnableDevInfo;
  settings.IsRemoteAssetDownloadEnabled = !serverAddress.empty();
  settings.RemoteUrlCallback = [=] { return NetUtils::GetAdSystemResourcesURL(serverAddress); };
  settings.GameTimeCallback = [] {
    const auto* time = GameState::Find<TimeController>();
    return time ? time->Now() : engine::Clock::UtcNow();
  };
  settings.IsFeatureEnabledCallback = [] { return IsFeatureAvailable("ad_system"); };
  settings.IsAdNetworkEnabledCallback = [] { return IsFeatureAvailable("ad_network"); };
  settings.SaveCallback = [](const std::string& json) {
    if (auto* ads = GameState::Find<AdvertisementController>()) ads->SaveAdSystemState(json);
  };
  settings.IsAppInstalledCallback = [](const std::string& appId) {
    return !appId.empty() && VQ::AppDetect::AppDetect::IsAppInstalled(appId);
  };
  return settings;
}

// What developers have switched on in their menu.
std::function<bool()> AskMode(bool AdvertisementController::*mode) {
  return [=] {
    const auto* ads = GameState::Find<AdvertisementController>();
    return ads && ads->*mode;
  };
}

Tovarel::ZephrinAdNetwork::AdNetworkSettings MakeNetworkSettings(const ConfigSettings& settings) {
  return {.Platform = settings.AdNetworkPlatform,
          .Servers = settings.AdNetworkServers,
          .IsTestModeCallback = AskMode(&AdvertisementController::AdNetworkTestMode),
          .IsDebugModeCallback = AskMode(&AdvertisementController::AdNetworkDebugMode)};
}

}  // namespace

std::unique_ptr<BaseAdProvider> CreateAdProvider(GameState& game, Tovarel::AdSystem::IAdSystem& adSystem,
                                                 std::shared_ptr<IMediation> mediation) {
  const auto getSegment = [&game] {
    const auto& purchases = game.Get<PurchasesController>();
    return MediationSegment{.Level = game.Get<GameplayController>().CurLevelId().GlobalIndex(),
                            .IapTotal = engine::RoundTo(purchases.TotalSpentUsd(), 2),
                            .IsPaying = purchases.HadIap(),
                            .DevicePlatform = engine::Print(VQ::PlatformDetector::GetPlatform())};
  };
  return std::make_unique<AdSystemAdProviderWrapper>(
      adSystem, std::make_unique<IronSourceAdProvider>(std::move(mediation), getSegment),
      [] { return IsFeatureAvailable("ad_system"); });
}

struct AdSystemInitializer::Parts : engine::Living {
  Parts(const ConfigSettings& settings, const std::string& serverAddress)
      : AdSystem(CommonSettings, MakeSettings(settings, serverAddress), Windows,
                 std::make_unique<Tovarel::ZephrinAdNetwork::AdNetworkManager>(
                     CommonSettings, MakeNetworkSettings(settings), Windows)) {
    Logger.ShowsAll = AskMode(&AdvertisementController::AdNetworkDebugMode);
    VQ::Hear<Events::Settings_LanguageChanged>(this, &Parts::OnLanguageChanged);
  }
  void OnLanguageChanged(const Events::Settings_LanguageChanged& event) {
    Windows.Texts().OverrideLanguage(event.NewLanguage);
  }

  VQ::EngineLogger Logger;
  Tovarel::AdCommon::AdCommonSettings CommonSettings{.Logger = Logger,
                                                     .LogTag = VerdalisLogTag::Ad,
                                                     .BackgroundMuteCallback = &OnBackgroundMute,
                                                     .IsSilentCallback = &IsSilent};
  Tovarel::AdCommon::AdWindowManager Windows{CommonSettings};
  Tovarel::AdSystem::AdSystem AdSystem;
};

AdSystemInitializer::AdSystemInitializer(const ConfigSettings& settings, const std::string& serverAddress)
    : _parts(std::make_unique<Parts>(settings, serverAddress)) {}
AdSystemInitializer::~AdSystemInitializer() = default;

Tovarel::AdSystem::IAdSystem& AdSystemInitializer::AdSystem() const { return _parts->AdSystem; }

}  // namespace Verdalis
