#include "framework/content/ApiSettings.h"
#include "tests/framework/content/ContentFixture.h"

namespace VQ {
namespace {

using engine::PromiseState;
using testing::ElementsAre;

struct CdnRequestTest : ContentTest {
  WebResponse Get(const std::string& path, bool isOptional, CdnRequest::CdnOverride bases = {}) {
    auto withTag = [](WebRequestSettings settings) { return settings.AddIfNoneMatch("\"7\""); };
    auto answer = Request->Get(path, isOptional, withTag, std::move(bases));
    EXPECT_TRUE(StepUntil([&] { return !answer.IsPending(); }));
    return answer.Result();
  }
};

TEST_F(CdnRequestTest, TheNextAddressIsAskedTheSameWhenOneFails) {
  Served["/a/pack"] = {"", "", 500};
  Served["/b/pack"] = {"here", "\"8\""};
  Served["/b/old"] = {"here", "\"7\""};
  Connect({Server.Url("/a"), Server.Url("/b")});
  WebResponse answer = Get("pack", false);
  EXPECT_TRUE(answer.IsSuccess());
  EXPECT_EQ(answer.Data(), "here");
  EXPECT_EQ(answer.ETag(), "\"8\"");
  EXPECT_EQ(answer.Url(), Server.Url("/b/pack"));
  ASSERT_EQ(Asked.size(), 2);
  EXPECT_EQ(Asked[1].Headers.Get("If-None-Match"), "\"7\"");

  answer = Get("old", false);
  EXPECT_TRUE(answer.IsNotModified() && answer.IsSuccess());
  EXPECT_EQ(Get("pack", false, {{Server.Url("/b")}}).Data(), "here");
  EXPECT_EQ(Asked.back().Path, "/b/pack");
}

TEST_F(CdnRequestTest, TheLastFailureIsTheAnswerAndIsReportedOnceUnlessItWasExpected) {
  Served["/broken"] = {"", "", 500};
  Connect({Server.Url("")});
  struct {
    const char* Path;
    bool IsOptional;
    int64_t Status;
    size_t Lines;
  } cases[] = {{"missing", true, 404, 0}, {"missing", false, 404, 1}, {"broken", true, 500, 1}};
  for (const auto& each : cases) {
    EXPECT_EQ(Get(each.Path, each.IsOptional).StatusCode(), each.Status);
    EXPECT_EQ(TakeErrors().size(), each.Lines) << each.Path;
  }
  EXPECT_TRUE(Get("x", true, {{"http://127.0.0.1:1"}}).IsTimeOut());
  EXPECT_EQ(TakeErrors().size(), 1u);
  Connect({});
  EXPECT_EQ(Request->Get("x", false).Error()->Message(), "Invalid baseCdnIndex");
}

TEST_F(CdnRequestTest, ARequestCarriesItsSettings) {
  Served["/post"] = {"", ""};
  std::string text;
  Requests.Post(
      Server.Url("/post"), [&](const WebResponse& response) { text = response.ToString(); },
      [](WebRequestSettings settings) {
        settings.SetJsonBody("{\"ä\":1}");
        EXPECT_EQ(*settings.Headers.Find("Content-Length"), "8");
        EXPECT_THROW(settings.AddJsonContentTypeHeader(), InvalidArgumentException);
        return settings.AddHeader("bad name", "x");
      });
  EXPECT_TRUE(StepUntil([&] { return !text.empty(); }));
  EXPECT_EQ(text, "Mode: 'EngineWebRequest', Url: '" + Server.Url("/post") +
                      "', IsSuccess: True, IsTimeOut: False, StatusCode: 200, Error: ''");
  EXPECT_EQ(Asked[0].Body, "{\"ä\":1}");
  EXPECT_EQ(Asked[0].Headers.Get("Content-Type"), "application/json");
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("Failed to set header: 'bad name' => 'x'")));
}

TEST_F(CdnRequestTest, ASilentServerIsGivenUp) {
  float silence = 0;
  engine::Web::Script([&](const engine::HttpRequest& request) {
    silence = request.IdleTimeout;
    return engine::HttpResponse();
  });
  Requests.Get("http://localhost/", [](const WebResponse&) {});
  engine::Web::Script(nullptr);
  EXPECT_EQ(silence, 30);
}

TEST_F(CdnRequestTest, TheServerOfEachUseCanBeSwitchedWhereThatIsAllowed) {
  CdnSettings<TestMode>::BaseCdnMap bases{{TestMode::Dev, {"dev"}}, {TestMode::Prod, {"prod", "spare"}}};
  CdnSettings<TestMode> fixed(bases, TestMode::Prod, false), open(bases, TestMode::Prod, true);
  CdnUtility<TestMode> utility(open);
  EXPECT_EQ(utility.GetUrlAtBaseCdn(1, "a/b"), "spare/a/b");
  EXPECT_EQ(utility.GetUrlAtBaseCdn(2, "a/b"), "");

  fixed.SetCurrentMode(TestMode::Dev);
  EXPECT_EQ(fixed.OriginCdn(), "prod");
  EXPECT_THAT(fixed.AvailableModes(), ElementsAre());
  utility.ChangeMode(TestMode::Dev, CdnUse::Bundles);
  EXPECT_EQ(open.OriginCdn(), "prod");
  EXPECT_THAT(open.BaseCdns(CdnUse::Bundles), ElementsAre("dev"));
  EXPECT_THAT(open.AvailableModes(CdnUse::Bundles), ElementsAre(TestMode::Prod));
  EXPECT_EQ(fixed.CurrentMode(CdnUse::Bundles), TestMode::Prod);
  EXPECT_EQ(CdnSettings<TestMode>(bases, TestMode::Prod, true).CurrentMode(CdnUse::Bundles), TestMode::Dev);
}

TEST_F(CdnRequestTest, AGroupOfServicesRemembersItsMode) {
  struct Services : ApiSettings {
    Services() : ApiSettings("prod", {{"prod", {{{"login", "p"}}, {"dev"}}}, {"dev", {{{"login", "d"}}, {}}}}) {}
    using ApiSettings::GetBaseUrl;
  } services;
  services.SetCurrentMode("other");
  EXPECT_EQ(services.GetBaseUrl("login"), "p");
  services.SetCurrentMode("dev");
  EXPECT_EQ(services.GetBaseUrl("login"), "d");
  EXPECT_EQ(services.GetBaseUrl("shop"), "");
  EXPECT_EQ(Services().CurrentMode(), "dev");
}

}  // namespace
}  // namespace VQ
