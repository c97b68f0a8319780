#include "ads/common/LocalizationManager.h"
#include "ads/network/Metadata.h"
#include "engine/drawing/Sprite.h"
#include "engine/web/Web.h"
#include "tests/framework/FrameworkTest.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

struct MetadataTest : VQ::FrameworkTest {
  VQ::ConsoleLogger Logger;
  AdCommon::AdCommonSettings Common{.Logger = Logger};
  AdNetworkSettings Settings{.Platform = "Android", .Servers = {.Content = "http://c", .ContentQa = "http://qa"}};
  std::string File;
  int Downloads = 0;
  bool HasIcon = true;
  MetadataHandler Handler{
      Common, Settings,
      [this](const std::string&, const auto&, const std::function<void(MetadataHandler::Icon)>& whenLoaded) {
        whenLoaded(HasIcon ? std::make_shared<engine::Sprite>(nullptr, engine::Vector2{1, 1}) : nullptr);
      }};

  MetadataTest() {
    engine::Web::Script([this](const engine::HttpRequest& request) {
      ++Downloads;
      if (request.Url != "http://c/appMetadata.json" || File.empty()) return engine::HttpResponse{.Status = 404};
      return engine::HttpResponse{.Status = 200, .Body = File};
    });
  }
  ~MetadataTest() override { engine::Web::Script(nullptr); }

  // What came of it, in one line.
  std::string Look(const std::string& creative) {
    std::string result;
    Handler.TryLoadMetadata("c", creative, std::make_shared<RequestTimings>(),
                            [&](const AdNetworkAppMetadata* found, AdCommon::CloseReason reason) {
                              result += found ? found->StandardMetadata.AppTitle + "|" +
                                                    found->StandardMetadata.AppDescription + "|" + found->RedirectUrl +
                                                    "|" + found->CustomCreativeId + "|" + found->AppIconUrl
                                              : engine::Print(reason);
                            });
    Frame();
    Frame();
    return result;
  }
};

TEST_F(MetadataTest, ACreativeIsLookedUpAndTheFileRenewedWhenItLacksIt) {
  EXPECT_EQ(Look("7"), "Error_MetadataRequestError");
  for (const char* bad : {"{", "null", R"({"Apps":{}})", R"({"Creatives":[]})"}) {
    File = bad;
    EXPECT_EQ(Look("7"), "Error_InvalidMetadata") << bad;
  }
  File = R"({"Apps":{"a1":{"AppIcon":"i/a.png","AppName":"Farm","AppDescription":"Grow","RedirectUrl":"http://r",
             "LocalizedAppTitles":{"English":"The Farm","German":"Der Hof"}}},
             "Creatives":[{"CompanyId":"c","CreativeId":"7","CustomCreativeId":"x7","AppId":"a1"}]})";
  Downloads = 0;
  EXPECT_EQ(Look("7"), "The Farm|Grow|http://r|x7|http://c/i/a.png");
  EXPECT_EQ(Look("7"), "The Farm|Grow|http://r|x7|http://c/i/a.png");
  AdCommon::LocalizationManager(Common).OverrideLanguage(engine::Language::German);
  EXPECT_EQ(Look("7"), "Der Hof|Grow|http://r|x7|http://c/i/a.png");
  EXPECT_EQ(Downloads, 1);
  EXPECT_EQ(Look("8"), "Error_NoMetadataCreativeFound");
  EXPECT_EQ(Downloads, 2);
  File = R"({"Apps":{},"Creatives":[{"CompanyId":"c","CreativeId":"8","AppId":"gone"}]})";
  EXPECT_EQ(Look("8"), "Error_NoMetadataAppFound");
}

TEST_F(MetadataTest, NoAdComesWithoutItsIcon) {
  File = R"({"Apps":{"a1":{"AppIcon":"i"}},"Creatives":[{"CompanyId":"c","CreativeId":"7","AppId":"a1"}]})";
  HasIcon = false;
  EXPECT_EQ(Look("7"), "Error_AppIconRequestError");
}

}  // namespace
}  // namespace Tovarel::ZephrinAdNetwork
