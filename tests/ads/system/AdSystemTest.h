#pragma once

#include <nlohmann/json.hpp>

#include "ads/Ads.h"
#include "ads/system/AdSystem.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/objects/Packages.h"
#include "engine/web/Web.h"
#include "framework/Framework.h"
#include "tests/ads/FakeWindows.h"
#include "tests/support/Driver.h"

namespace Tovarel::AdSystem {

using AdCommon::AdUnit;
using AdCommon::CloseReason;
using AdCommon::FakeWindows;

struct FakeNetwork final : ZephrinAdNetwork::IAdNetwork {
  bool IsOn = false;
  std::vector<ZephrinAdNetwork::AdFinishCallback> Shown;
  std::vector<std::string> Asked;
  bool IsReadyToUse() override { return IsOn; }
  bool IsServiceAvailable(bool) override { return IsOn; }
  void ShowInterstitialAd(const std::string& placementName, ZephrinAdNetwork::AdFinishCallback onFinish) override {
    Asked.push_back("interstitial " + placementName);
    Shown.push_back(std::move(onFinish));
  }
  void ShowRewardedAd(const std::string& placementName, ZephrinAdNetwork::AdFinishCallback onFinish) override {
    Asked.push_back("rewarded " + placementName);
    Shown.push_back(std::move(onFinish));
  }
  void EndShows() override {}
  void RegisterIAP(double) override {}
  void RegisterDLC(const std::string&) override {}
  void Finish(CloseReason reason) { std::exchange(Shown.back(), {})(reason, {.PlacementName = "drone"}); }
};

constexpr std::string_view Config = R"({"Version":"1","WhaleRevenue":50,
  "InterstitialRules":{"CloseButtonShowDelay":4},"RewardedRules":{"FallbackShowDelay":9,"Paying":{"DailyLimit":1}},
  "RewardedVideos":[{"Id":"a","Video":"film.ogv","Url":"https://a"},{"Id":"b","Video":"film.ogv"},
                    {"Id":"gone","Video":"gone.ogv"}],
  "Interstitials":[{"Id":"film","Video":"film.ogv"},{"Id":"picture","Image":"picture.png"}]})";

// The ad system with the configuration that a test writes, the game and the windows being played by the test.
struct AdSystemTest : testing::Test, engine::Living {
  Driver play;
  VQ::EngineLogger Logger;
  AdCommon::AdCommonSettings CommonSettings{.Logger = Logger};
  AdSystemSettings Settings;
  const std::filesystem::path Shipped = engine::Files::ContentFolder();
  FakeWindows Windows;
  FakeNetwork* Network = nullptr;
  std::unique_ptr<IAdSystem> System;

  bool IsOn = true, IsOnline = true;
  float Spent = 0;
  engine::DateTime Now = engine::DateTime::Of(2024, 5, 15, 12);  // a Wednesday
  std::string Saved;
  std::vector<std::string> Events;  // with their properties
  engine::OrderedMap<std::string, std::string> Properties;
  std::vector<std::string> Closed;

  AdSystemTest() {
    engine::Device::Current().Reachability = [this] {
      return IsOnline ? engine::Reachability::LocalNetwork : engine::Reachability::NotReachable;
    };
    Settings.IsFeatureEnabledCallback = [this] { return IsOn; };
    Settings.IsPlayerPayerCallback = [this] { return Spent > 0; };
    Settings.TotalMoneySpentCallback = [this] { return Spent; };
    Settings.GameTimeCallback = [this] { return Now; };
    Settings.SaveCallback = [this](const std::string& json) { Saved = json; };
    Settings.IsAdNetworkEnabledCallback = [] { return true; };
    Settings.AmplitudeLogEventCallback = [this](const std::string& name, const VQ::Json& properties) {
      Events.push_back(name + properties.dump());
    };
    Settings.SetUserPropertyCallback = [this](const std::string& name, const std::string& value) {
      Properties.Set(name, value);
    };
  }
  ~AdSystemTest() override {
    System.reset();
    engine::Web::Script(nullptr);
    engine::Files::SetContentFolder({});
    VQ::ResetFramework();
  }

  // Puts a game's files in place of the shipped ones.
  void Configure(std::string_view config = Config) {
    const auto folder = play.Folder() / "content/resources/AdSystem";
    std::filesystem::create_directories(folder);
    engine::Files::Write(folder / "film.ogv", "only its name is asked for");
    engine::Files::Write(folder / "picture.png", engine::Files::Read(Shipped / "resources/ui/panel.png"));
    engine::Files::Write(folder / "adconfig.json", config);
    engine::Files::SetContentFolder(play.Folder() / "content");
    engine::Packages::Reload();
  }
  void Start() {
    auto network = std::make_unique<FakeNetwork>();
    Network = network.get();
    System = std::make_unique<AdSystem>(CommonSettings, Settings, Windows, std::move(network));
    System->OnRewardedVideoClosedEvent.Add({this, &AdSystemTest::OnRewardedVideoClosed});
    System->OnInterstitialAdClosedEvent.Add({this, &AdSystemTest::OnInterstitialClosed});
    System->Init();
  }
  virtual void OnRewardedVideoClosed(bool isRewarded) { Closed.push_back(isRewarded ? "rewarded" : "not rewarded"); }
  void OnInterstitialClosed() { Closed.emplace_back("interstitial"); }
  std::vector<std::string> TakeClosed() { return std::exchange(Closed, {}); }
};

}  // namespace Tovarel::AdSystem
