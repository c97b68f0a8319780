#include "ads/common/AdVideoPlayer.h"
#include "tests/ads/system/AdSystemTest.h"

namespace Tovarel::AdSystem {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AdResourcesTest : AdSystemTest {
  std::map<std::string, engine::HttpResponse> Server;  // by the end of the address; others are missing
  std::vector<std::string> Asked;
  std::string LastTag;

  AdResourcesTest() {
    Configure();
    Settings.IsRemoteAssetDownloadEnabled = true;
    Settings.RemoteUrlCallback = [] { return "https://farm/ads"; };
    engine::Web::Script([this](const engine::HttpRequest& request) {
      Asked.push_back(request.Url.substr(std::string_view("https://farm/ads/").size()));
      LastTag = request.Headers.Get("If-None-Match");
      const auto found = Server.find(Asked.back());
      return found == Server.end() ? engine::HttpResponse{.Status = 404} : found->second;
    });
  }
  void Serve(const std::string& name, std::string body) {
    engine::HttpResponse& answer = Server[name] = {.Status = 200, .Body = std::move(body)};
    answer.Headers.Set("Content-Length", engine::Print(answer.Body.size()));
    answer.Headers.Set("ETag", "\"v2\"");
  }
  std::vector<std::string> TakeAsked() { return std::exchange(Asked, {}); }
  std::string Type() { return System->CollectDebugInfo().ConfigType; }
  std::filesystem::path Cache() { return play.Folder() / "AdSystem/Cache"; }
  std::string Picture() const { return engine::Files::Read(Shipped / "resources/ui/panel.png"); }
};

TEST_F(AdResourcesTest, ANewConfigurationComesWithItsFiles) {
  Serve("adconfig.json", R"({"Version":"2","RewardedVideos":[{"Id":"n","Video":"new film.ogv"}],
    "Interstitials":[{"Id":"i","Image":"new.png"},{"Id":"bad","Image":"../../save.xml"}]})");
  Serve("new%20film.ogv", "film");
  Serve("new.png", Picture());
  std::filesystem::create_directories(Cache());
  engine::Files::Write(Cache() / "old.png", "old");
  engine::Files::Write(play.Folder() / "save.xml", "the game");
  Start();
  play.Run(0.2F);
  EXPECT_THAT(TakeAsked(), ElementsAre("adconfig.json", "new.png", "new%20film.ogv"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("../../save.xml")));
  EXPECT_EQ(engine::Files::Read(play.Folder() / "save.xml"), "the game");
  EXPECT_FALSE(std::filesystem::exists(Cache() / "old.png"));
  EXPECT_EQ(Type(), "remote");
  ASSERT_TRUE(System->TryShowRewardedVideo("drone", true));
  EXPECT_EQ(Windows.Open[0]->Unit.VideoUrl, Cache() / "new film.ogv");
  Windows.Close(CloseReason::Completed);

  // An hour later there is nothing new; after a restart it is the same without being sent again.
  Server["adconfig.json"] = {.Status = 304};
  play.Step(3600);
  play.Run(0.1F);
  EXPECT_EQ(LastTag, "\"v2\"");
  Start();
  EXPECT_EQ(Type(), "local");
  play.Run(0.1F);
  EXPECT_THAT(TakeAsked(), ElementsAre("adconfig.json", "adconfig.json"));
  EXPECT_EQ(System->CollectDebugInfo().ConfigVersion, "2");
  EXPECT_TRUE(System->IsRewardedVideoReady());
  EXPECT_EQ(TakeErrors().size(), 2);  // the bad name again
}

TEST_F(AdResourcesTest, AFailureLeavesWhatIsThere) {
  Serve("adconfig.json", R"({"RewardedVideos":[{"Id":"n","Video":"new.ogv"}]})");
  Start();
  play.Run(0.1F);
  EXPECT_EQ(Type(), "remote");
  EXPECT_FALSE(System->IsRewardedVideoReady());  // its film can't be had
  Server["adconfig.json"] = {.Status = 500};
  play.Step(3600);
  play.Run(0.1F);
  EXPECT_EQ(Type(), "remote");
  EXPECT_FALSE(System->IsRewardedVideoReady());
  TakeAsked();
  play.Step(14 * 60);
  play.Run(0.1F);
  EXPECT_THAT(TakeAsked(), ElementsAre("new.ogv"));  // every three minutes
  play.Step(60);
  play.Run(0.1F);
  EXPECT_THAT(TakeAsked(), ElementsAre("adconfig.json"));
  EXPECT_THAT(TakeErrors(), testing::Each(HasSubstr("failed to download")));
}

TEST_F(AdResourcesTest, DamagedFilesAreFetchedAgain) {
  Serve("adconfig.json", R"({"Interstitials":[{"Id":"s","Image":"small.png"},{"Id":"c","Image":"cut.png"},
    {"Id":"l","Video":"long.ogv"}]})");
  Serve("long.ogv", std::string(AdCommon::AdVideoPlayer::MostBytes + 1, ' '));
  Serve("small.png", engine::Files::Read(Shipped / "resources/icons/mark-coin.png"));
  Serve("cut.png", Picture());
  Server["cut.png"].Headers.Set("Content-Length", "99999999");
  Start();
  play.Run(0.1F);
  EXPECT_FALSE(System->IsInterstitialReady());
  EXPECT_TRUE(std::filesystem::is_empty(Cache()));
  EXPECT_EQ(System->CollectDebugInfo().AdUnits.at(0).Resources.at(0).RequestState, "Invalid downloaded file");
  Serve("cut.png", Picture());
  play.Step(181);
  play.Run(0.1F);
  EXPECT_TRUE(System->IsInterstitialReady());
  const auto errors = TakeErrors();
  EXPECT_EQ(errors.size(), 4);
  for (const char* why : {"small.png': texture size is suspicious", "cut.png': invalid file size",
                          "long.ogv': Response: 0 (network error: True, http error: False): The answer is too long"})
    EXPECT_THAT(errors, testing::Contains(HasSubstr(why)));
}

TEST_F(AdResourcesTest, NothingIsAskedForWithoutAServerANetworkOrTheFeature) {
  IsOnline = false;
  Start();
  play.Run(1);
  IsOnline = true;
  play.Run(2.9F);
  EXPECT_THAT(TakeAsked(), IsEmpty());
  play.Run(0.3F);
  EXPECT_THAT(TakeAsked(), ElementsAre("adconfig.json"));  // there is none, which is no error
  IsOn = false;
  Start();
  play.Run(1);
  IsOn = true;
  Settings.IsRemoteAssetDownloadEnabled = false;
  Start();
  play.Run(1);
  EXPECT_THAT(TakeAsked(), IsEmpty());
}

}  // namespace
}  // namespace Tovarel::AdSystem
