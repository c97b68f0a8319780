#include <nlohmann/json.hpp>

#include "framework/analytics/AmplitudeWrapper.h"
#include "framework/analytics/AnalyticsEvent.h"
#include "framework/core/ProjectContext.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ::Analytics::Amplitude {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct AmplitudeWrapperTest : FrameworkTest {
  WebRequestManager Requests;
  std::vector<engine::HttpRequest> Sent;
  int Status = 200;
  bool IsCutoff = false, IsFirst = false, IsPayer = false;

  AmplitudeWrapperTest() {
    engine::Web::Script([this](const engine::HttpRequest& request) {
      Sent.push_back(request);
      return engine::HttpResponse{.Status = Status, .Body = "so"};
    });
  }
  ~AmplitudeWrapperTest() override { engine::Web::Script(nullptr); }

  AmplitudeWrapper Make(const std::string& server, const std::string& key, std::shared_ptr<IAmplitudeSdk> sdk = {},
                        bool isFromAppStore = true) {
    return {{.RequestManager = Requests,
             .ServerUrl = server,
             .IsCutoffEnabled = [this] { return IsCutoff; },
             .IsFirstTier = [this] { return IsFirst; },
             .IsPayer = [this] { return IsPayer; },
             .Sdk = std::move(sdk),
             .IsFromAppStore = isFromAppStore},
            key};
  }
  std::vector<Json> TakeEvents() {
    Frame();
    Frame();
    std::vector<Json> events;
    for (const auto& each : std::exchange(Sent, {})) events.push_back(Json::parse(each.Body)["events"][0]);
    return events;
  }
};

TEST_F(AmplitudeWrapperTest, PlayersOfPoorerCountriesReportLessAndAreMarked) {
  AmplitudeWrapper client = Make("http://a", "key");
  struct Case {
    bool IsCutoff, IsFirst, IsPayer;
    std::vector<std::string> Names;
  };
  for (const Case& each : std::vector<Case>{
           {true, false, false, {"NT_start_session"}},
           {false, false, false, {"NT_start_session", "NT_level_start", "my_NT_event"}},
           {true, false, true, {"NT_start_session", "NT_level_start", "my_NT_event"}},
           {true, true, false, {"start_session", "level_start", "my_NT_event"}},
       }) {
    IsCutoff = each.IsCutoff;
    IsFirst = each.IsFirst;
    IsPayer = each.IsPayer;
    for (const char* name : {"start_session", "level_start", "my_NT_event", ""}) client.LogEvent(AnalyticsEvent{name});
    std::vector<std::string> names;
    for (const Json& event : TakeEvents()) names.push_back(event["event_type"]);
    EXPECT_EQ(names, each.Names);
  }
}

TEST_F(AmplitudeWrapperTest, ADesktopSendsEachEventWithWhatIsKnownOfThePlayer) {
  ProjectContextResolver::Register([] { return ProjectContext{.Version = {0, 22, 0, 4}}; });
  IsFirst = true;
  AmplitudeWrapper client = Make("http://a", "key");
  client.SetUserProperty("cash", "1");
  client.SetUserProperty("cash", "2");
  client.LogEvent("open", {{"field_index ", 3}});
  Frame();
  Frame();
  ASSERT_EQ(Sent.size(), 1U);
  EXPECT_EQ(Sent[0].Url, "http://a/2/httpapi");
  EXPECT_EQ(Sent[0].Headers.Get("Content-Type"), "application/json");
  const Json body = Json::parse(Sent[0].Body);
  EXPECT_EQ(body["api_key"], "key");
  const Json event = TakeEvents()[0];
  EXPECT_EQ(event["event_properties"].dump(), R"({"field_index ":3})");
  EXPECT_EQ(event["user_properties"].dump(), R"({"cash":"2"})");
  EXPECT_EQ(event["user_id"], "");
  EXPECT_EQ(event["app_version"], "0.22.0.4");
  EXPECT_EQ(event["language"], "en");

  client.SetUserProperty("braincloud_id", "p7");
  client.LogRevenue({.ProductId = "gems", .Quantity = 2, .Price = 4.99F, .Receipt = "secret", .IsVerified = false});
  EXPECT_EQ(Sent.size(), 1U);
  EXPECT_EQ(Sent[0].Body.find("secret"), std::string::npos);
  const Json revenue = TakeEvents()[0];
  EXPECT_EQ(revenue["event_type"], "Revenue (Unverified)");
  EXPECT_EQ(revenue["device_id"], "p7");
  EXPECT_EQ(revenue["price"].dump() + " " + revenue["revenue"].dump(), "4.99 9.98");

  Status = 400;
  client.LogEvent("\xff", nullptr);
  TakeEvents();
  EXPECT_EQ(TakeErrors().size(), 1U) << "a failed event is reported once, and lost";
}

TEST_F(AmplitudeWrapperTest, NothingIsSentWithoutAServerOrAKey) {
  for (const auto& [server, key] : {std::pair{"", "key"}, {"http://a", ""}}) {
    AmplitudeWrapper client = Make(server, key);
    client.LogEvent("open", nullptr);
    client.LogRevenue({});
  }
  EXPECT_THAT(TakeEvents(), IsEmpty());
}

struct Phone final : IAmplitudeSdk {
  std::vector<std::string> Told;
  void Init(const std::string& apiKey) override { Told.push_back("key " + apiKey); }
  void SetUserProperty(std::string_view name, std::string_view value) override {
    Told.push_back(std::string(name) + "=" + std::string(value));
  }
  void LogEvent(std::string_view name, const Json& parameters) override {
    Told.push_back(std::string(name) + parameters.dump());
  }
  void LogRevenue(const Revenue& revenue) override { Told.push_back("revenue " + revenue.ProductId); }
};

TEST_F(AmplitudeWrapperTest, APhoneLeavesItToTheServicesOwnLibrary) {
  const auto phone = std::make_shared<Phone>();
  AmplitudeWrapper fromStore = Make("http://a", "key", phone);
  fromStore.SetUserProperty("cash", "1");
  fromStore.LogRevenue({.ProductId = "gems"});
  AmplitudeWrapper fromElsewhere = Make("http://a", "key", phone, false);
  fromElsewhere.LogRevenue({.ProductId = "gems", .Quantity = 2, .Price = 0.5F});
  EXPECT_THAT(phone->Told, ElementsAre("key key", "cash=1", "revenue gems", "key key",
                                       R"(Revenue (Verified){"$price":"0.5","$productId":"gems","$quantity":2,)"
                                       R"("$revenue":1,"$receipt":"","$signature":"","$revenueType":""})"));
  EXPECT_THAT(TakeEvents(), IsEmpty());
}

}  // namespace
}  // namespace VQ::Analytics::Amplitude
