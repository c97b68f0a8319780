#include "ads/examples/AdNetworkExampleSceneHandler.h"

#include "ads/network/AdNetworkManager.h"

namespace Tovarel::ZephrinAdNetwork::Examples {

void AdNetworkExampleSceneHandler::Describe(engine::Fields& f) {
  ExampleScreen::Describe(f);
  FIELDS(f, InterstitialAdPlacementName, RewardedAdPlacementName, UninitializedPanel, InitializedPanel)
  FIELDS(f, SelectPlatformButton, InterstitialAdButton, RewardedAdButton, RegisterIapButton, RegisterDlcButton)
  FIELDS(f, TestModeSwitchButton, DebugModeSwitchButton)
  FIELDS(f, IsReadyToUseText, IsTestModeEnabledText, IsDebugModeEnabledText)
}

void AdNetworkExampleSceneHandler::WhenCreated() {
  using Self = AdNetworkExampleSceneHandler;
  InterstitialAdButton->Clicked.Add({this, &Self::ShowInterstitialAd});
  RewardedAdButton->Clicked.Add({this, &Self::ShowRewardedAd});
  RegisterIapButton->Clicked.Add({this, &Self::RegisterIAP});
  RegisterDlcButton->Clicked.Add({this, &Self::RegisterDLC});
  TestModeSwitchButton->Clicked.Add({this, &Self::SwitchTestMode});
  DebugModeSwitchButton->Clicked.Add({this, &Self::SwitchDebugMode});
  InitializedPanel->SetActive(false);
}

void AdNetworkExampleSceneHandler::WhenFirstFrame() {
  ExampleScreen::WhenFirstFrame();
  const RuntimeConfig config = RuntimeConfig::Load(_commonSettings);
  if (config.Apps.IsEmpty())
    engine::Console::Write(engine::LogType::Error, "Ads",
                           "You need to add config at 'Resources/ZephrinAdNetwork/adNetworkRuntimeConfig.json'");
  AddPlatform("");
  for (const auto& [platform, app] : config.Apps) AddPlatform(platform);
}

void AdNetworkExampleSceneHandler::AddPlatform(const std::string& platform) {
  engine::Button* button = SelectPlatformButton.Copy(UninitializedPanel.Get());
  button->Owner().SetName("Platform " + platform);
  button->GetBelow<engine::Label>()->SetText(platform);
  _choices.push_back(std::make_unique<Choice>(*this, platform));
  button->Clicked.Add({_choices.back().get(), &Choice::Choose});
}

void AdNetworkExampleSceneHandler::Init(const std::string& platform) {
  AdNetworkSettings settings{.Platform = platform, .Servers = Servers};
  settings.IsTestModeCallback = [this] { return _isTestMode; };
  settings.IsDebugModeCallback = [this] { return _isDebugMode; };
  _adNetwork = std::make_unique<AdNetworkManager>(_commonSettings, std::move(settings), *_windows);
  UninitializedPanel->SetActive(false);
  InitializedPanel->SetActive(true);
}

void AdNetworkExampleSceneHandler::WhenUpdated() {
  if (!_adNetwork) return;
  IsReadyToUseText->SetText(engine::Format("IsReadyToUse = {0}", _adNetwork->IsReadyToUse()));
  IsTestModeEnabledText->SetText(engine::Format("TestMode = {0}", _isTestMode));
  IsDebugModeEnabledText->SetText(engine::Format("DebugMode = {0}", _isDebugMode));
}

void AdNetworkExampleSceneHandler::ShowInterstitialAd() {
  _adNetwork->ShowInterstitialAd(InterstitialAdPlacementName, [](AdCommon::CloseReason reason, const AdData&) {
    Say("AdNetwork.ShowInterstitialAd() finished with close reason '{0}'", reason);
  });
}

void AdNetworkExampleSceneHandler::ShowRewardedAd() {
  _adNetwork->ShowRewardedAd(RewardedAdPlacementName, [](AdCommon::CloseReason reason, const AdData&) {
    Say("AdNetwork.ShowRewardedAd() finished with close reason '{0}' (with reward? {1})", reason,
        reason == AdCommon::CloseReason::Completed);
  });
}

}  // namespace Tovarel::ZephrinAdNetwork::Examples
