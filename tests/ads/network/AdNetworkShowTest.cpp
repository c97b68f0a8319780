#include "ads/common/AdWindow.h"
#include "ads/system/AdSystem.h"
#include "tests/ads/network/LocalAdServer.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct AdNetworkShowTest : AdNetworkTest {};

struct Germany final : IGeoResolver {
  std::string Code = "DEU";
  const std::string& CountryCode() const override { return Code; }
};
struct FixedAddress final : IIpResolver {
  std::string Address = "1.2.3.4";
  const std::string& IP() const override { return Address; }
};

TEST_F(AdNetworkShowTest, TheExchangeIsToldWhatIsLookedForAndForWhom) {
  Settings.UserIdCallback = [] { return "me"; };
  Settings.CustomGeoResolver = std::make_shared<Germany>();
  Settings.IsAdvertisingTrackingEnabledCallback = [] { return std::nullopt; };
  engine::Device::Current().Model = [] { return "M"; };
  engine::Device::Current().OperatingSystem = [] { return "OS"; };
  Start();
  Show();
  VQ::Json bid = VQ::Json::parse(LastBid);
  EXPECT_EQ(bid["id"].get<std::string>().size(), 36);
  bid.erase("id");
  bid["device"].erase("ua");
  EXPECT_EQ(bid.dump(),
            R"({"imp":[{"id":"video","video":{"mimes":["video/ogg"],"protocols":[2,3,5,6],"w":1080,"h":1920,)"
            R"("placement":5,"linearity":1,"skip":0,"boxingallowed":1,"playbackmethod":[1],"pos":7,"api":[2],)"
            R"("ext":{"rewarded":1}},"instl":1,"secure":1}],"app":{"id":"drone","bundle":"com.example.farm"},)"
            R"("device":{"geo":{"country":"DEU"},"lmt":1,"devicetype":2,"model":"M","os":"OS","ifa":"me"},)"
            R"("user":{"id":"me"},"test":0,"at":1,"tmax":2000,"cur":["USD"],"source":{}})");
  Settings.IsTestModeCallback = [] { return true; };
  Settings.CustomIpResolver = std::make_shared<FixedAddress>();
  Start();
  Show(false);
  bid = VQ::Json::parse(LastBid);
  EXPECT_EQ(bid["imp"][0]["id"], "banner");
  EXPECT_EQ(bid["imp"][1]["video"]["skip"], 1);
  EXPECT_EQ(bid["imp"][1]["video"]["ext"]["rewarded"], 0);
  EXPECT_EQ(bid["device"]["ip"], "1.2.3.4");
  EXPECT_EQ(bid["test"], 1);
  EXPECT_EQ(bid["imp"][0]["banner"]["format"][0]["w"], 1080);
  engine::Screen::SetSize(960, 540);
  Show(false);
  bid = VQ::Json::parse(LastBid);
  EXPECT_EQ(bid["imp"][0]["banner"]["format"][0]["w"], 1920);
  EXPECT_EQ(bid["imp"][1]["video"]["h"], 1080);
}

TEST_F(AdNetworkShowTest, AFilmIsShownTrackedAndReportedOnce) {
  Start();
  Show();
  ASSERT_TRUE(play.RunUntil([&] { return Windows.Open.at(0)->Handler != nullptr; }));
  const AdCommon::AdUnit unit = Windows.Open[0]->Unit;
  const auto handler = Windows.Open[0]->Handler;
  EXPECT_EQ(unit.VideoUrl, "https://films/f.mp4?x=/1.2");
  EXPECT_EQ(unit.AppMetadata.AppTitle, "Farm");
  EXPECT_TRUE(unit.AppMetadata.AppIcon);
  EXPECT_FALSE(handler->GetCloseAdButtonShowTimer(unit));
  EXPECT_FALSE(handler->IsClosableByBackButton(unit));
  EXPECT_EQ(CountAsked("https://render"), 1);
  std::string opened;
  engine::Device::Current().Open = [&](const std::string& address) { return opened = address, true; };
  handler->OpenAdUrl(unit);
  EXPECT_EQ(opened, "https://click");  // which counts the click itself
  EXPECT_EQ(CountAsked("https://click"), 0);
  Windows.Close(CloseReason::Cancelled);
  handler->OnClose(unit, CloseReason::Completed);
  ASSERT_EQ(Answers.size(), 1);
  EXPECT_EQ(Answers[0].first, CloseReason::Cancelled);
  const AdData& data = Answers[0].second;
  EXPECT_THAT((std::vector{data.PlacementName, data.CompanyId, data.AdSetId, data.CreativeType}),
              ElementsAre("drone", "c", "7", "Video"));
  EXPECT_THAT(Windows.Open, IsEmpty());
  EXPECT_THAT(
      EventsOf("ad_watched"),
      ElementsAre(R"({"company_id":"c","creative_id":"7","custom_creative_id":"x7","click":true,"from_cache":false})"));
  EXPECT_THAT(EventsOf("ad_failed"), IsEmpty());
}

TEST_F(AdNetworkShowTest, ABannerLeadsWhereItsAppIs) {
  VQ::Json bid = Bid("");
  bid["impid"] = "banner";
  bid["ext"]["creativeFormat"] = 2;
  bid["ext"]["imageUrl"] = "https://content/i/a.png";
  Put("https://eu/ex1", Answer(bid));
  Put("https://content/appMetadata.json",
      engine::Replace(std::string(MetadataText), R"("RedirectUrl":"")", R"("RedirectUrl":"https://store")"));
  Start();
  Show(false);
  ASSERT_TRUE(play.RunUntil([&] { return Windows.Open.at(0)->Handler != nullptr; }));
  const AdCommon::AdUnit unit = Windows.Open[0]->Unit;
  EXPECT_TRUE(unit.Image);
  EXPECT_EQ(Windows.Open[0]->Handler->GetCloseAdButtonShowTimer(unit), 10);
  std::string opened;
  engine::Device::Current().Open = [&](const std::string& address) { return opened = address, true; };
  Windows.Open[0]->Handler->OpenAdUrl(unit);
  EXPECT_EQ(opened, "https://store");
  EXPECT_EQ(CountAsked("https://click"), 1);
  Windows.Close(CloseReason::Error_VideoError);
  EXPECT_EQ(EventsOf("ad_failed").size(), 1);
}

TEST_F(AdNetworkShowTest, EveryFailureIsToldOnceAndExplained) {
  using enum CloseReason;
  const std::string exchange = "https://eu/ex1", metadata = "https://content/appMetadata.json";
  const std::string film = "https://films/f.mp4";
  VQ::Json native = Bid(film), banner = Bid(film), twoFilms = Bid(film), silent = Bid(film);
  native["ext"]["creativeFormat"] = 51;
  banner["ext"]["creativeFormat"] = 2;
  VQ::Json blank = banner, text = banner;
  banner["ext"]["imageUrl"] = "https://nothing";
  text["ext"]["imageUrl"] = "https://render";
  twoFilms["adm"] = Vast("<MediaFile>https://a</MediaFile><MediaFile>https://b</MediaFile>");
  silent["ext"]["renderUrl"] = "";
  const auto ok = [](std::string body) { return engine::HttpResponse{.Status = 200, .Body = std::move(body)}; };
  struct {
    std::string Url;
    engine::HttpResponse Response;
    CloseReason Reason;
    std::string_view Error = {};  // in the game's log; without one it is nobody's fault
  } cases[] = {
      {exchange, {.ConnectionFailed = true, .Error = "Time-out"}, Error_ErrorResponse},
      {exchange, {.Status = 500}, Error_ErrorResponse, "protocol error (500)"},
      {exchange, {.Status = 204}, NotAvailable},
      {exchange, ok("<html>"), Error_ErrorResponse, "invalid response format"},
      {exchange, ok("null"), Error_InvalidResponse, "empty seatbid"},
      {exchange, ok(R"({"seatbid":[null]})"), Error_InvalidResponse, "empty bids"},
      {exchange, ok(R"({"seatbid":[{"bid":[null]}]})"), Error_InvalidResponse, "empty bid.ext.renderUrl"},
      {exchange, ok(R"({"nbr":8,)" + Answer(Bid(film)).substr(1)), Error_InvalidResponse},
      {exchange, ok(Answer(silent)), Error_InvalidResponse, "empty bid.ext.renderUrl"},
      {exchange, ok(Answer(native)), Error_InvalidCreativeFormat, "invalid creative format"},
      {exchange, ok(Answer(banner)), Error_InvalidResponse, "url = 'https://nothing', protocol error (404)"},
      {exchange, ok(Answer(blank)), Error_InvalidResponse, "no image url"},
      {exchange, ok(Answer(text)), Error_InvalidResponse, "'https://render' = It is no PNG or JPEG"},
      {exchange, ok(Answer(twoFilms)), Error_InvalidResponse, "invalid MediaFile nodes count = 2"},
      {exchange, ok(Answer(Bid("\n" + film))), Error_InvalidResponse, "unsupported VAST layout"},
      {exchange, ok(Answer(Bid("/etc/passwd"))), Error_InvalidResponse, "inner text = /etc/passwd"},
      {exchange, ok(Answer(Bid(film, "8"))), Error_AppIconRequestError, "failed to load texture"},
      {exchange, ok(Answer(Bid(film, "9"))), Error_NoMetadataCreativeFound},
      {metadata, {.Status = 404}, Error_MetadataRequestError},
      {metadata,
       {.ConnectionFailed = true, .Error = "No such server"},
       Error_MetadataRequestError,
       "error (connection? True): No such server"},
      {metadata, ok(R"({"Apps":{}})"), Error_InvalidMetadata, "invalid config json"},
      {metadata, ok("<html>"), Error_InvalidMetadata, "invalid config json"},
      {"https://content/i/a.png", ok("no picture"), Error_AppIconRequestError,
       "failed to load texture from 'https://content/i/a.png'"},
  };
  for (const auto& each : cases) {
    const auto whole = Server;
    Server[each.Url] = each.Response;
    Start();
    Events.clear();
    Answers.clear();
    Show();
    play.Run(0.3F);
    ASSERT_EQ(Answers.size(), 1) << engine::Print(each.Reason);
    EXPECT_EQ(engine::Print(Answers[0].first), engine::Print(each.Reason)) << each.Response.Body;
    EXPECT_EQ(Answers[0].second.PlacementName, "drone");
    EXPECT_THAT(Windows.Open, IsEmpty());
    const auto failures = EventsOf("ad_failed");
    EXPECT_EQ(std::ranges::count_if(failures, [](const auto& f) { return f.find("\"background\":false") != f.npos; }),
              1);
    if (each.Error.empty())
      EXPECT_THAT(TakeErrors(), IsEmpty());
    else
      EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr(each.Error)));
    Server = whole;
  }
}

TEST_F(AdNetworkShowTest, TheLogTellsWhyNoAdCame) {
  Logger.ShowsAll = [] { return true; };
  CommonSettings.IsElevatedLogLevelEnabled = [] { return true; };
  Settings.Servers.AnalyticsKey = "secret";
  Put("https://eu/ex1", R"({"nbr":2})");
  Start();
  Show();
  play.Run(0.3F);
  std::string log;
  for (const engine::ConsoleLine& each : TakeLines()) {
    EXPECT_NE(each.Type, engine::LogType::Log) << each.Message;
    log += each.Message + "\n";
  }
  for (const char* each : {"ShowRewardedAd: placementName = 'drone'", "response = '{\"nbr\":2}'",
                           "reason = InvalidRequest", "reason = 'Error_InvalidResponse'"})
    EXPECT_THAT(log, testing::HasSubstr(each));
  EXPECT_THAT(log, testing::HasSubstr(LastBid));
  EXPECT_THAT(log, testing::Not(testing::HasSubstr("secret")));
}

TEST_F(AdNetworkShowTest, WhatCantBeginSaysSoAtOnce) {
  Start();
  IsOnline = false;
  Show();
  Windows.HasTemplate = false;
  Show();
  Windows.HasTemplate = true;
  IsOnline = true;
  Settings.IsTestModeCallback = []() -> bool { throw engine::Exception("No!"); };
  Start();
  Show();
  std::vector<CloseReason> reasons;
  for (const auto& each : Answers) reasons.push_back(each.first);
  EXPECT_THAT(reasons, ElementsAre(CloseReason::NotAvailable, CloseReason::Error_InvalidPrefab,
                                   CloseReason::Error_UnexpectedException));
  EXPECT_THAT(Windows.Open, IsEmpty());
  TakeErrors();
}

TEST_F(AdNetworkShowTest, WithoutPlatformOrServersNobodyIsAsked) {
  const AdNetworkSettings whole = Settings;
  for (const AdNetworkSettings& each :
       {AdNetworkSettings{}, AdNetworkSettings{.Platform = "Android"}, AdNetworkSettings{.Platform = "Elsewhere"}}) {
    Settings = each;
    Start();
    EXPECT_EQ(Network->IsReadyToUse(), each.Platform == "Android");
    EXPECT_FALSE(Network->IsServiceAvailable(true));
    Show();
    Network->RegisterIAP(1);
    play.Run(10);
  }
  EXPECT_EQ(Answers.size(), 3);
  EXPECT_THAT(Asked, IsEmpty());
  EXPECT_THAT(Events, IsEmpty());
  Settings = whole;
  Settings.Platform = "Nameless";
  Start();
  EXPECT_FALSE(Network->IsReadyToUse());
  EXPECT_EQ(TakeErrors().size(), 1);
}

TEST_F(AdNetworkShowTest, AnAdThatWaitsIsShownWithoutTheExchange) {
  Start();
  play.Run(0.2F);
  EXPECT_EQ(EventsOf("ad_cached").size(), 2);
  EXPECT_EQ(CountAsked("https://films/f.mp4?x=/1.2"), 1);  // both have the same film
  EXPECT_EQ(Timeouts["https://films/f.mp4?x=/1.2"], 0);    // it comes as slowly as it must
  EXPECT_EQ(CountAsked("https://eu/ex1"), 3);              // with the probe
  Show();
  const std::string film = Windows.Open.at(0)->Unit.VideoUrl;
  EXPECT_EQ(std::filesystem::path(film).extension(), ".mp4");
  EXPECT_EQ(engine::Files::Read(film), "film");
  EXPECT_EQ(Windows.Open[0]->Handler->GetLoadingDelay(Windows.Open[0]->Unit), 0);
  Windows.Close(CloseReason::Completed);
  EXPECT_THAT(EventsOf("ad_watched"), ElementsAre(testing::HasSubstr("\"from_cache\":true")));
  EXPECT_EQ(Answers.at(0).second.PlacementName, "drone");
  play.Run(0.2F);
  EXPECT_EQ(EventsOf("ad_cached").size(), 3);  // the next one

  std::filesystem::remove(film);  // as newer films do
  Show();
  EXPECT_FALSE(Windows.Open.at(0)->Handler);
  ASSERT_TRUE(play.RunUntil([&] { return Windows.Open[0]->Handler != nullptr; }));
  EXPECT_EQ(Windows.Open[0]->Unit.VideoUrl, "https://films/f.mp4?x=/1.2");
  Windows.Close(CloseReason::Completed);
  play.Run(0.2F);
  play.Step(3601);
  Show();
  EXPECT_FALSE(Windows.Open.at(0)->Handler);  // too old
}

TEST_F(AdNetworkShowTest, TheEndOfTheAdSystemTakesABoughtAdFromTheScreen) {
  AdSystem::AdSystemSettings settings;
  settings.IsAdNetworkEnabledCallback = [] { return true; };
  AdSystem::AdSystem system(CommonSettings, settings, Windows,
                            std::make_unique<AdNetworkManager>(CommonSettings, Settings, Windows));
  for (const float seconds : {0.0F, 0.3F}) {  // while it is being bought, and while it is seen
    ASSERT_TRUE(play.RunUntil([&] { return system.IsRewardedVideoReady(); }));
    ASSERT_TRUE(system.TryShowRewardedVideo("drone", true, {}));
    play.Run(seconds);
    EXPECT_EQ(Windows.Open.size(), 1);
    system.Destroy();
    play.Run(0.3F);
    EXPECT_THAT(Windows.Open, IsEmpty());
  }
}

TEST_F(AdNetworkShowTest, OnlyTheNewestFilesStay) {
  RequestManager requests(CommonSettings);
  CachedRequestManager files(CommonSettings, Settings, requests);
  const auto timings = std::make_shared<RequestTimings>();
  std::vector<CacheResultDto> results;
  const auto load = [&](const std::string& url) {
    files.LoadFile(CachedFileType::Video, url, timings, [&](const CacheResultDto& each) { results.push_back(each); });
  };
  for (const char* url : {"https://a/1", "https://a/2", "https://a/3"}) {
    Put(url, url);
    load(url);
    load(url);
    play.Run(0.1F);
  }
  EXPECT_THAT(Asked, ElementsAre("https://a/1", "https://a/2", "https://a/3"));
  ASSERT_EQ(results.size(), 6);
  EXPECT_EQ(results[4].File, results[5].File);
  EXPECT_FALSE(std::filesystem::exists(results[0].File));
  EXPECT_TRUE(std::filesystem::exists(results[2].File));
  load("https://nothing");
  play.Run(0.1F);
  EXPECT_EQ(results.back().ErrorDetails, "404");
  Put("https://long", std::string(AdCommon::AdVideoPlayer::MostBytes + 1, ' '));
  load("https://long");
  play.Run(0.1F);
  EXPECT_EQ(results.back().ErrorName, "ConnectionError");
  files.CleanupCacheDirectoryOnStartup();
  EXPECT_FALSE(std::filesystem::exists(results[2].File));
  EXPECT_EQ(TakeErrors().size(), 1);
}

// With a real server, a real film and the real window.
TEST_F(LocalAdServerTest, AnAdIsBoughtKeptPlayedAndCounted) {
  VQ::EngineLogger logger;
  const AdCommon::AdCommonSettings settings{.Logger = logger};
  AdCommon::AdWindowManager windows(settings);
  play.MakeStage();
  std::vector<CloseReason> answers;
  const AdNetworkServers servers{.Europe = Address, .Content = Address, .Analytics = Address, .AnalyticsKey = "key"};
  AdNetworkManager network(settings, {.Platform = "Android", .Servers = servers}, windows);
  ASSERT_TRUE(StepUntil([&] { return network.IsServiceAvailable(false) && Count("POST /2/httpapi") == 2; }));
  EXPECT_EQ(Count("GET /film.ogv"), 1);
  network.ShowRewardedAd("drone", [&](CloseReason reason, const AdData&) { answers.push_back(reason); });
  Watch();
  EXPECT_THAT(answers, ElementsAre(CloseReason::Completed));
  EXPECT_FALSE(play.Find("AdWindow").IsActive());
  EXPECT_TRUE(StepUntil([&] { return Count("GET /render") == 1 && Count("POST /2/httpapi") == 4; }));
}

}  // namespace
}  // namespace Tovarel::ZephrinAdNetwork
