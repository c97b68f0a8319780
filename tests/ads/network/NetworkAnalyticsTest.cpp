#include "ads/network/NetworkAnalytics.h"
#include "engine/device/Device.h"
#include "engine/web/Web.h"
#include "tests/framework/FrameworkTest.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using VQ::Json;

struct NetworkAnalyticsTest : VQ::FrameworkTest {
  VQ::EngineLogger Logger;
  AdCommon::AdCommonSettings Common{.Logger = Logger};
  AdNetworkSettings Settings{.Platform = "Android",
                             .Servers = {.Analytics = "http://a", .AnalyticsKey = "key"},
                             .UserIdCallback = [this] { return UserId; }};
  std::string UserId = "p7", AppName = "farm";
  std::vector<Json> Sent;
  int Status = 200;

  NetworkAnalyticsTest() {
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
    engine::Web::Script([this](const engine::HttpRequest& request) {
      Sent.push_back(Json::parse(request.Body)["events"][0]);
      return engine::HttpResponse{.Status = Status};
    });
  }
  ~NetworkAnalyticsTest() override { engine::Web::Script(nullptr); }
  std::vector<std::string> TakeNames() {
    std::vector<std::string> names;
    for (const Json& each : std::exchange(Sent, {})) names.push_back(each["event_type"]);
    return names;
  }
};

TEST_F(NetworkAnalyticsTest, TheFirstStartOfEachPlayerIsReportedOnce) {
  const auto start = [this] {  // as the program does, with frames in which answers come
    UserDetector user(Common, Settings);
    AnalyticsHandler handler(Common, Settings, user, [this] { return AppName; });
    for (int second = 0; second < 12; ++second) {
      Frame(1);
      handler.Update();
    }
    return TakeNames();
  };
  Status = 500;
  EXPECT_THAT(start(), ElementsAre("initialization", "install", "initialization", "install"));
  Status = 200;
  EXPECT_THAT(start(), ElementsAre("initialization", "install"));
  EXPECT_THAT(start(), ElementsAre("initialization"));
  UserId = "p8";
  EXPECT_THAT(start(), ElementsAre("initialization", "install"));
  AppName.clear();
  EXPECT_THAT(start(), IsEmpty());
}

TEST_F(NetworkAnalyticsTest, AFailureBringsItsTextsInPieces) {
  UserDetector user(Common, Settings);
  AnalyticsHandler handler(Common, Settings, user, [this] { return AppName; });
  const ErrorDto error{.ErrorDetails = "no way"};
  RequestTimings timings;
  timings["Bid"] = 0.3F;
  handler.SendAdFailedEvent(
      "Error_InvalidResponse",
      {.Url = "http://x", .Request = std::string(2500, 'a') + " \n", .Response = " \t ", .Timings = timings},
      {.Background = true}, &error);
  Frame();
  Frame();
  ASSERT_EQ(Sent.size(), 1U);
  EXPECT_EQ(Sent[0]["platform"], "Desktop") << "where it runs, not what it is configured for";
  Json properties = Sent[0]["event_properties"];
  EXPECT_EQ(properties["request_2"].get<std::string>().size(), 452U);
  for (const char* piece : {"request_0", "request_1", "request_2"}) properties.erase(piece);
  EXPECT_EQ(properties.dump(),
            R"({"reason":"Error_InvalidResponse","background":true,"from_cache":false,"url":"http://x",)"
            R"("error_details":["noway"],"Bid":0.3})");
}

}  // namespace
}  // namespace Tovarel::ZephrinAdNetwork
