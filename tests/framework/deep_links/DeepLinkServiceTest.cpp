#include <gmock/gmock.h>

#include "framework/deep_links/DeepLinkService.h"
#include "framework/deep_links/DeepLinkValueParser.h"
#include "framework/xml/EncodingUtils.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

ENUM(LinkType, Unknown, Gift, Coupon)

struct GiftLink : BaseDeepLinkResponse<LinkType> {
  int Amount = 0;
  void Describe(engine::Fields& f) {
    BaseDeepLinkResponse::Describe(f);
    f("Amount", Amount);
  }
};

struct DeepLinks : FrameworkTest {
  std::vector<std::string> Given;  // id and amount
  bool CanUse = true;
  DeepLinkService<LinkType> Service{[this](const std::string&) { return CanUse; }};

  DeepLinks() {
    auto give = [this](const GiftLink& link) {
      Given.push_back(link.Id + " " + engine::Print(link.Amount));
      if (link.Amount < 0) throw engine::Exception("Nothing to give");
    };
    Service.RegisterDeepLinkType<GiftLink>(LinkType::Gift, give, false);
    Service.RegisterDeepLinkType<GiftLink>(LinkType::Coupon, give, true);
    Service.Init();
  }
  static void Receive(const std::string& json) {
    std::string value = engine::Replace(EncodingUtils::StringToBase64(json), "+", "%2B");
    DeepLinkAppsFlyerRuntimeProvider::LinkReceived().Fire(engine::Replace(value, "=", "%3d"));
  }
};

TEST_F(DeepLinks, ReachTheHandlerOfTheirType) {
  Receive(R"({"Type": 1, "Id": "a>>?", "Amount": 5})");
  Receive(R"({"Type": "Coupon", "Id": "b"})");
  CanUse = false;
  Receive(R"({"Type": "Gift", "Id": "c"})");    // used up
  Receive(R"({"Type": "Coupon", "Id": "b"})");  // never used up
  EXPECT_THAT(Given, ElementsAre("a>>? 5", "b 0", "b 0"));

  Service.Reset();
  Receive(R"({"Type": "Coupon", "Id": "d"})");
  EXPECT_EQ(Given.size(), 3U);
}

TEST_F(DeepLinks, ThatAreBadAreReportedAndStopNothing) {
  struct {
    std::string Json;
    std::string Message;
  } cases[] = {
      {"{\"Type\":", "Failed to parse deepLink"},
      {R"({"Type": 1})", "No ID assigned to deepLink"},
      {R"({"Id": "a"})", "Missing deepLink type registration: Unknown"},
      {R"({"Type": 1, "Id": "a", "Amount": "many"})", "Failed to parse deepLink"},
      {R"({"Type": 1, "Id": "a", "Amount": -1})", "Nothing to give"},
  };
  for (const auto& [json, message] : cases) {
    TakeErrors();
    Receive(json);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(message))) << json;
  }
  TakeErrors();
  DeepLinkAppsFlyerRuntimeProvider::LinkReceived().Fire("no*base64");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to decode data")));
  Receive(R"({"Type": 1, "Id": "a", "Amount": 2})");
  EXPECT_THAT(Given, ElementsAre("a -1", "a 2"));
}

TEST_F(DeepLinks, MayStandInTheAddressThatOpensTheGame) {
  struct Listener : engine::Living {
    std::vector<std::string> Heard;
    void Hear(const std::string& value) { Heard.push_back(value); }
  } listener;
  DeepLinkEngineRuntimeProvider provider;
  provider.OnValueUpdated.Subscribe(&listener, {&listener, &Listener::Hear});
  provider.Init();
  DeepLinkEngineRuntimeProvider::UrlOpened().Fire("farm://open?a=1");
  DeepLinkEngineRuntimeProvider::UrlOpened().Fire("farm://open?deep_link_value=eyJ9%3D&b=2");
  provider.Reset();
  DeepLinkEngineRuntimeProvider::UrlOpened().Fire("farm://open?deep_link_value=late");
  EXPECT_THAT(listener.Heard, ElementsAre("eyJ9%3D"));
}

TEST(DeepLinkValueParser, TakesTheFirstParameterOfThatName) {
  const std::pair<std::string_view, std::string_view> cases[] = {{"game://open?link=a%3D&link=b", "a%3D"},
                                                                 {"game://open?x=1&link=a=b", "a"},
                                                                 {"game://open?link", ""},
                                                                 {"game://open?links=a", ""},
                                                                 {"", ""}};
  for (const auto& [url, value] : cases) EXPECT_EQ(DeepLinkValueParser::GetValueFromUrl(url, "link"), value) << url;
}

}  // namespace
}  // namespace VQ
