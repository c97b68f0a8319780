#pragma once

#include "ads/examples/ExampleScreen.h"
#include "ads/network/AdNetworkSettings.h"
#include "ads/network/IAdNetwork.h"

namespace Tovarel::ZephrinAdNetwork::Examples {

// The scene "AdNetworkExample": a platform is chosen, then ads are bought for it. Its files know no servers; whoever
// opens it names them before its first frame.
class AdNetworkExampleSceneHandler final : public ExampleScreen {
 public:
  AdNetworkServers Servers;
  std::string InterstitialAdPlacementName = "test_interstitial_placement",
              RewardedAdPlacementName = "test_rewarded_placement";
  engine::Handle<engine::Object> UninitializedPanel, InitializedPanel;  // before and after the choice
  engine::TemplateOf<engine::Button> SelectPlatformButton;              // one for each platform
  engine::Handle<engine::Button> InterstitialAdButton, RewardedAdButton, RegisterIapButton, RegisterDlcButton,
      TestModeSwitchButton, DebugModeSwitchButton;
  engine::Handle<engine::Label> IsReadyToUseText, IsTestModeEnabledText, IsDebugModeEnabledText;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;
  void WhenFirstFrame() override;
  void WhenUpdated() override;
  void WhenDestroyed() override { _adNetwork.reset(); }

 private:
  struct Choice final : engine::Living {
    AdNetworkExampleSceneHandler& Screen;
    const std::string Platform;
    Choice(AdNetworkExampleSceneHandler& screen, std::string platform)
        : Screen(screen), Platform(std::move(platform)) {}
    void Choose() { Screen.Init(Platform); }
  };
  void AddPlatform(const std::string& platform);
  void Init(const std::string& platform);
  void ShowInterstitialAd();
  void ShowRewardedAd();
  void RegisterIAP() { _adNetwork->RegisterIAP(0); }
  void RegisterDLC() { _adNetwork->RegisterDLC("test_dlc"); }
  void SwitchTestMode() { _isTestMode = !_isTestMode; }
  void SwitchDebugMode() { _isDebugMode = !_isDebugMode; }

  std::vector<std::unique_ptr<Choice>> _choices;
  std::unique_ptr<IAdNetwork> _adNetwork;
  bool _isTestMode = true, _isDebugMode = false;
};

}  // namespace Tovarel::ZephrinAdNetwork::Examples
