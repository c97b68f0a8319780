#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "game/farm_views/FarmScope.h"
#include "game/services/GameAnalytics.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/DeepLinkController.h"
#include "game/state/GameplayController.h"
#include "tests/game/GameDriver.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace Verdalis {
namespace {

struct Outside final : IAttributionSdk, IEventLog, VQ::Analytics::Amplitude::IAmplitudeSdk {
  std::vector<std::string> Told;
  Listener Attribution;

  void SetOutOfStore(const std::string& storeName) override { Told.push_back("from " + storeName); }
  void Start(const std::string& key, Listener listener) override {
    Told.push_back("start " + key);
    Attribution = std::move(listener);
  }
  void LogEvent(const std::string& name, const IReports::Parameters&) override { Told.push_back(name); }
  void Init(const std::string&) override {}
  void SetUserProperty(std::string_view name, std::string_view value) override {
    Told.push_back(std::string(name) + "=" + std::string(value));
  }
  void LogEvent(std::string_view name, const VQ::Json&) override { Told.emplace_back(name); }
  void LogRevenue(const VQ::Analytics::Amplitude::Revenue&) override {}
  std::vector<std::string> Take() { return std::exchange(Told, {}); }
};

TEST(GameAnalytics, TellsWhereThePlayerComesFromAndCopiesWhatAttributionHears) {
  Driver driver;
  VQ::WebRequestManager requests;
  const auto outside = std::make_shared<Outside>(), log = std::make_shared<Outside>();
  ConfigSettings settings;
  settings.AppsflyerKey = "k";
  GameAnalytics analytics(requests, settings, {.Amplitude = outside, .AppsFlyer = outside, .Firebase = log});
  EXPECT_THAT(outside->Take(),
              ElementsAre("appsflyer_tracker_running=True", "from google", "start k", "device_platform=Android"));
  Reports().LogAttribution("ad_watched");
  EXPECT_THAT(log->Take(), IsEmpty()) << "it is not ready";
  analytics.Firebase.LoggerInitCallback(true);
  Reports().LogAttribution("ad_watched");
  EXPECT_THAT(log->Take(), ElementsAre("ad_watched"));
  EXPECT_THAT(outside->Take(), ElementsAre("ad_watched", "ad_watched"));

  outside->Attribution.OnConversionDataSuccess(R"({"media_source":null,"campaign":"spring","other":1})");
  EXPECT_THAT(outside->Take(),
              ElementsAre("appsflyer_tracker_collected_data=True", "af_campaign=spring", "af_media_source="));
  outside->Attribution.OnConversionDataSuccess("{");
  outside->Attribution.OnConversionDataFail("late");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("AF: onConversionDataFail late")));

  Reports().LogEvent(Events::Analytics::SaleTabClickEvent());
  EXPECT_THAT(outside->Take(), ElementsAre("appsflyer_tracker_collected_data=True", "NT_sale_tab_click"))
      << "nobody can say yet in which tier the player is";
}

TEST(GameAnalytics, AGameWithoutKeysIsSilent) {
  std::vector<std::string> sent;
  GameDriver play("Farm_Earth");
  engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  engine::Web::Script([&](const engine::HttpRequest& request) {
    sent.push_back(request.Url);
    return engine::HttpResponse{.Status = 404};
  });
  VQ::EngineContext::Instance().OnPause.Fire(true);
  Reports().LogEvent(Events::Analytics::SaleTabClickEvent());
  Reports().LogAttribution("ad_watched");
  play.Run(1);
  std::erase_if(sent, [](const std::string& url) { return url.find("httpapi") == std::string::npos; });
  EXPECT_THAT(sent, IsEmpty());
  engine::Web::Script(nullptr);
}

struct Broken final : IAttributionSdk, IEventLog, VQ::Analytics::Amplitude::IAmplitudeSdk {
  int Calls = 0;
  void Fail() { throw engine::Exception(engine::Format("No {0}", ++Calls)); }
  void SetOutOfStore(const std::string&) override { Fail(); }
  void Start(const std::string&, Listener) override { Fail(); }
  void LogEvent(const std::string&, const IReports::Parameters&) override { Fail(); }
  void Init(const std::string&) override { Fail(); }
  void SetUserProperty(std::string_view, std::string_view) override { Fail(); }
  void LogEvent(std::string_view, const VQ::Json&) override { Fail(); }
  void LogRevenue(const VQ::Analytics::Amplitude::Revenue&) override { Fail(); }
};

TEST(GameAnalytics, ALevelEndsAsEverWhileAllServicesFail) {
  GameDriver play("EntryPoint");
  engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  engine::Web::Script([](const engine::HttpRequest&) { return engine::HttpResponse{.ConnectionFailed = true}; });
  VQ::WebRequestManager requests;
  ConfigSettings settings;
  settings.AppsflyerKey = "k";
  const auto broken = std::make_shared<Broken>();
  GameAnalytics analytics(requests, settings, {.Amplitude = broken, .AppsFlyer = broken, .Firebase = broken});
  analytics.Firebase.LoggerInitCallback(true);
  play.Run(6);

  play.Tap("OpenFieldSoftButton");
  FarmScope& farm = FarmStarter::Of(play.Find("Farm")).Scope();
  Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
  farm.WindowsHelper.ConfirmBooster(BoosterType::LevelSkip, {});
  play.Run(1);
  for (const auto& [button, seconds] :
       {std::pair{"ConfirmBoosterButton", 1}, {"TakeRewardButton", 2}, {"ChestImage", 6}, {"ContinueButton", 7}}) {
    play.Tap(button);
    play.Run(static_cast<float>(seconds));
  }
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(0, 1));
  EXPECT_GT(broken->Calls, 100);
  TakeErrors();
  engine::Web::Script(nullptr);
}

TEST(GameAnalytics, AStartByALinkBringsItsReward) {
  GameDriver play;
  // {"Type":1,"Id":"spring","Hard":5,"Boosters":{}}
  FollowLink("eyJUeXBlIjoxLCJJZCI6InNwcmluZyIsIkhhcmQiOjUsIkJvb3N0ZXJzIjp7fX0%3D");
  play.Load("Farm_Earth");
  play.Run(0.3F);
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.CurrentWindow()) << "the farm is still coming nearer";
  play.Run(1);
  VerdalisContext::Instance().WindowManager.CurrentWindow()->Kill();  // its chest
  EXPECT_EQ(Player<BalanceController>().HardBalanceController.Hard(), 5);
  EXPECT_FALSE(Player<DeepLinkController>().CanUseDeepLink("spring"));
}

}  // namespace
}  // namespace Verdalis
