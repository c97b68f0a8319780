#include "ads/network/Endpoints.h"
#include "ads/network/UserDetection.h"
#include "engine/device/Device.h"
#include "engine/web/Web.h"
#include "tests/framework/FrameworkTest.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct DetectionTest : VQ::FrameworkTest {
  VQ::EngineLogger Logger;
  AdCommon::AdCommonSettings Common{.Logger = Logger};
  AdNetworkSettings Settings{.Platform = "Android",
                             .Servers = {.Europe = "http://eu",
                                         .America = "http://us",
                                         .Asia = "http://as",
                                         .IpEcho = "http://ip",
                                         .IpToCountry = "http://geo"}};
  std::vector<std::string> Asked;
  std::map<std::string, engine::HttpResponse> Answers;
  engine::Reachability Network = engine::Reachability::LocalNetwork;

  DetectionTest() {
    engine::Device::Current().Reachability = [this] { return Network; };
    engine::Web::Script([this](const engine::HttpRequest& request) {
      Asked.push_back(request.Url);
      return Answers[request.Url];
    });
  }
  ~DetectionTest() override { engine::Web::Script(nullptr); }
  std::vector<std::string> TakeAsked() { return std::exchange(Asked, {}); }
  void Answer(const std::string& url, std::string text) { Answers[url] = {.Status = 200, .Body = std::move(text)}; }
};

TEST_F(DetectionTest, TheAddressIsAskedAgainWhenTheMachineHasMoved) {
  IpResolver resolver(Common, Settings);
  const auto run = [&](float seconds) {
    for (int frame = 0; frame < 4; ++frame) {
      Frame(seconds / 4);
      resolver.Update();
    }
  };
  Answer("http://ip/", " 1.2.3.4\n");
  run(1);
  EXPECT_EQ(resolver.IP(), "1.2.3.4");
  run(200);
  EXPECT_THAT(TakeAsked(), ElementsAre("http://ip/"));
  Network = engine::Reachability::CarrierNetwork;
  Answer("http://ip/", "<html>");
  run(200);
  run(200);
  EXPECT_THAT(TakeAsked(), ElementsAre("http://ip/"));
  EXPECT_EQ(resolver.IP(), "1.2.3.4");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("invalid IP found = '<html>'")));
}

TEST_F(DetectionTest, TheCountryIsAskedUntilItIsKnown) {
  GeoResolver resolver(Common, Settings);
  const auto run = [&](float seconds) {
    for (int frame = 0; frame < 3; ++frame) {
      Frame(seconds / 3);
      resolver.Update();
    }
  };
  Answer("http://geo/self", "2;;;UNKNOWN");
  run(1);
  run(600);
  EXPECT_THAT(TakeAsked(), ElementsAre("http://geo/self"));
  EXPECT_EQ(resolver.CountryCode(), "");
  Answer("http://geo/self", "1;DE;DEU;Germany");
  run(1800);
  run(1800);
  run(1800);
  EXPECT_THAT(TakeAsked(), ElementsAre("http://geo/self"));
  EXPECT_EQ(resolver.CountryCode(), "DEU");
}

struct KnownCountry final : IGeoResolver {
  std::string Code;
  const std::string& CountryCode() const override { return Code; }
};

TEST_F(DetectionTest, RequestsGoToTheNearestServer) {
  KnownCountry country;
  RegionDetector region(Common, country);
  EndpointManager endpoints(Common, Settings, region, [] { return "ex1"; });
  EXPECT_EQ(endpoints.CreateRequestUrl(), "http://eu/ex1") << "nobody knows yet";
  const std::pair<const char*, EndpointRegion> codes[] = {
      {"RUS", EndpointRegion::Europe},  {"TUR", EndpointRegion::Asia},    {"CYP", EndpointRegion::Asia},
      {"GRL", EndpointRegion::America}, {"ATA", EndpointRegion::Unknown}, {"deu", EndpointRegion::Unknown},
      {"A A", EndpointRegion::Unknown}, {"", EndpointRegion::Unknown}};
  for (const auto& [code, expected] : codes) EXPECT_EQ(region.DetectRegionFromCountryCode(code), expected) << code;
  country.Code = "USA";
  EXPECT_EQ(endpoints.CreateRequestUrl(), "http://us/ex1");
  country.Code = "DEU";
  EXPECT_EQ(endpoints.CreateRequestUrl(), "http://us/ex1") << "the region stays";
  Settings.Servers.America.clear();
  EXPECT_EQ(endpoints.CreateRequestUrl(), "http://eu/ex1") << "Europe's serves where there is no other";
}

TEST_F(DetectionTest, TheExchangeIsProbedWhenItsAnswerIsOld) {
  KnownCountry country;
  RegionDetector region(Common, country);
  EndpointManager endpoints(Common, Settings, region, [] { return "ex1"; });
  engine::Clock::Stop(engine::DateTime::Of(2026, 5, 1));
  const auto wait = [](double seconds) {
    engine::Clock::Advance(seconds);
    Frame();
    Frame();
  };
  ServiceMonitor monitor(Common, Settings, endpoints);
  EXPECT_FALSE(monitor.IsServiceAvailable(false));
  wait(0);
  EXPECT_THAT(TakeAsked(), ElementsAre("http://eu/ex1"));
  Answer("http://eu/ex1", "");
  wait(120);
  EXPECT_FALSE(monitor.IsServiceAvailable(false));
  wait(0);
  EXPECT_TRUE(monitor.IsServiceAvailable(false));
  TakeAsked();
  wait(240);
  EXPECT_TRUE(monitor.IsServiceAvailable(false));
  wait(0);
  EXPECT_THAT(TakeAsked(), IsEmpty());
  Answers.clear();
  wait(100);
  EXPECT_TRUE(monitor.IsServiceAvailable(false)) << "until the new answer is there";
  wait(0);
  EXPECT_FALSE(monitor.IsServiceAvailable(true));
  engine::Clock::Run();
}

TEST_F(DetectionTest, NothingIsAskedWhileTheNetworkIsOff) {
  Settings.Platform.clear();
  KnownCountry country;
  RegionDetector region(Common, country);
  EndpointManager endpoints(Common, Settings, region, [] { return "ex1"; });
  ServiceMonitor monitor(Common, Settings, endpoints);
  IpResolver ip(Common, Settings);
  GeoResolver geo(Common, Settings);
  for (int frame = 0; frame < 3; ++frame) {
    Frame(2000);
    ip.Update();
    geo.Update();
    monitor.IsServiceAvailable(true);
  }
  EXPECT_THAT(Asked, IsEmpty());
}

TEST_F(DetectionTest, WhoHasNotBeenAskedIsNotTracked) {
  UserDetector user(Common, Settings);
  user.Refresh();
  EXPECT_EQ(user.AdvertisingId(), "");
  EXPECT_FALSE(user.IsAdvertisingTrackingLimited());
  Settings.IsAdvertisingTrackingEnabledCallback = [] { return std::optional<bool>(); };
  EXPECT_TRUE(user.IsAdvertisingTrackingLimited());
  Settings.UserIdCallback = [] { return "p7"; };
  user.Refresh();
  EXPECT_EQ(user.AdvertisingId(), "p7");
  Settings.UserIdCallback = []() -> std::string { throw engine::Exception("no"); };
  user.Refresh();
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(user.AdvertisingId(), "");
}

}  // namespace
}  // namespace Tovarel::ZephrinAdNetwork
