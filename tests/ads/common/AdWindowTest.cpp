#include <ogg/ogg.h>

#include <thread>

#include "ads/Ads.h"
#include "ads/common/AdWindow.h"
#include "ads/common/OutsideFiles.h"
#include "engine/controls/Input.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "tests/support/Driver.h"
#include "tests/support/HttpServer.h"

namespace Tovarel::AdCommon {
namespace {

using engine::Label;

std::string Film() { return engine::Files::FindResource("AdSystem/film", engine::ResourceKind::Video); }

struct Viewer final : IAdUnitHandler {
  std::optional<float> Delay;
  bool IsClosable = false;
  int Clicks = 0, Watched = 0;
  std::vector<CloseReason> Ends;

  std::optional<float> GetCloseAdButtonShowTimer(const AdUnit&) const override { return Delay; }
  float GetLoadingDelay(const AdUnit&) const override { return 0; }
  bool IsClosableByBackButton(const AdUnit&) const override { return IsClosable; }
  void OpenAdUrl(const AdUnit&) override { ++Clicks; }
  void OnWatched(const AdUnit&) override { ++Watched; }
  void OnClose(const AdUnit&, CloseReason reason) override { Ends.push_back(reason); }
};

std::string WhyNoPicture(const std::string& bytes) {
  try {
    DecodePicture(bytes);
    return {};
  } catch (const engine::Exception& why) {
    return why.Message();
  }
}

struct AdWindowTest : testing::Test {
  Driver play;
  VQ::EngineLogger Logger;
  std::vector<bool> Mutes;
  AdCommonSettings Settings{.Logger = Logger,
                            .BackgroundMuteCallback = [this](bool isMuted) { Mutes.push_back(isMuted); }};
  std::optional<AdWindowManager> Manager;
  std::unique_ptr<IAdWindow> Window;
  std::shared_ptr<Viewer> Player = std::make_shared<Viewer>();

  AdWindowTest() {
    RegisterAds();
    play.MakeStage();
    Manager.emplace(Settings);
  }
  void Show(AdUnit unit) {
    Window = Manager->LoadAdWindow();
    Window->Init(std::move(unit), Player);
  }
  static long CountWindows() {
    return std::ranges::count_if(engine::Scenes::Roots(), [](engine::Object* each) { return each->Get<AdWindow>(); });
  }
  bool CanClose() { return play.Find("CloseAdButton").IsActive(); }
  static std::shared_ptr<engine::Sprite> Picture() { return engine::Packages::Find<engine::Sprite>("panel"); }
};

TEST_F(AdWindowTest, AFilmIsSeenToItsEnd) {
  Show({.VideoUrl = Film(), .Url = "https://farm", .AppMetadata = {"Farm", "VerdalisDescription"}});
  play.Run(1.5F);
  const auto left = static_cast<float>(std::stoi(play.Find<Label>("ProgressText").Text()));
  EXPECT_GT(left, 4);
  EXPECT_THAT(Mutes, testing::ElementsAre(true));
  play.PressBack();
  play.Run(left - 0.2F);
  EXPECT_FALSE(CanClose());
  EXPECT_EQ(Player->Watched, 0);
  play.Tap("PopupButton");
  EXPECT_EQ(Player->Clicks, 1);
  EXPECT_THAT(play.Find<Label>("GameDescriptionText").Text(), testing::StartsWith("Robots"));
  play.Run(1);
  EXPECT_EQ(Player->Watched, 1);
  EXPECT_THAT(Player->Ends, testing::IsEmpty());
  play.Tap("CloseAdButton");
  play.Tap("CloseAdButton");
  EXPECT_THAT(Player->Ends, testing::ElementsAre(CloseReason::Completed));
  Window.reset();
  EXPECT_THAT(Mutes, testing::ElementsAre(true, false));
  EXPECT_FALSE(play.Find("AdWindow").IsActive());
}

TEST_F(AdWindowTest, WhoWantsToHearNothingSeesAMutedFilm) {
  const auto isMuted = [] { return engine::Packages::Find<engine::SoundGroup>("AdSound")->IsMuted(); };
  for (const bool isSilent : {true, false}) {
    Settings.IsSilentCallback = [=] { return isSilent; };
    Show({.VideoUrl = Film()});
    play.Run(0.5F);
    EXPECT_EQ(isMuted(), isSilent);
    play.Tap(isSilent ? "EnableSoundButton" : "DisableSoundButton");
    EXPECT_EQ(isMuted(), !isSilent);
    Window.reset();
  }
}

TEST_F(AdWindowTest, APictureStandsForItsTimeAndTheBackKeyMayEndIt) {
  Player->Delay = 3;
  Show({.Image = Picture(), .AppMetadata = {"Farm", "Grow"}});
  std::string shown;
  for (int second = 0; second < 3; ++second) {
    shown += play.Find<Label>("ProgressText").Text();
    play.Run(1);
  }
  EXPECT_EQ(shown, "321");
  play.Step();
  EXPECT_TRUE(CanClose());
  EXPECT_FALSE(play.Find("AdPopup").IsActive());
  play.Tap({100, 0});  // anywhere
  EXPECT_TRUE(play.Find("AdPopup").IsActive());
  EXPECT_FALSE(play.Find("PopupButton").IsActive());  // it would lead nowhere
  play.Run(0.3F);
  play.Tap({100, 0});
  play.Run(0.1F);
  EXPECT_TRUE(play.Find("AdPopup").IsActive()) << "on its way down";
  play.Run(0.2F);
  EXPECT_FALSE(play.Find("AdPopup").IsActive());
  engine::Frames::Each().Routines.Add(+[] { ASSERT_FALSE(engine::Input::IsBackPressed()); });
  play.PressBack();
  Player->IsClosable = true;
  play.PressBack();
  EXPECT_THAT(Player->Ends, testing::ElementsAre(CloseReason::Cancelled));
}

TEST_F(AdWindowTest, ItsButtonsAreAsLargeOnAScreenThatLiesOnItsSide) {
  Player->Delay = 0;
  Show({.Image = Picture()});
  std::vector<float> widths;
  for (const auto& [width, height] : {std::pair(540, 960), std::pair(960, 540)}) {
    engine::Screen::SetSize(width, height);
    play.Run(0.1F);
    const auto& button = *play.Find("CloseAdButton").Get<engine::Layout>();
    const engine::Camera& camera = *engine::Camera::Main();
    const engine::Vector2 left = button.Owner().ToWorld().Apply(engine::Vector2{0, 0});
    const engine::Vector2 right = button.Owner().ToWorld().Apply(engine::Vector2{button.Size().X, 0});
    widths.push_back(camera.ToScreen(right).X - camera.ToScreen(left).X);
  }
  EXPECT_NEAR(widths[0], widths[1], 0.1F);
}

TEST_F(AdWindowTest, ThereIsAlwaysAWayOut) {
  HttpServer silent([](const ServedRequest&) { return ServedAnswer{.Body = "film", .Withheld = 4}; });
  const std::string damaged = (play.Folder() / "damaged.ogv").string();
  engine::Files::Write(damaged, engine::Files::Read(Film()).substr(0, 300));
  struct {
    AdUnit Unit;
    std::optional<float> Delay;
    float Seconds;
    CloseReason End;
  } cases[] = {
      {{.Image = Picture()}, 0, 0.1F, CloseReason::Completed},
      {{.Image = Picture()}, -1, 0.1F, CloseReason::Completed},
      {{.Image = Picture()}, {}, 5.1F, CloseReason::Completed},
      {{.VideoUrl = Film()}, 0, 0.1F, CloseReason::Completed},
      {{}, {}, 0.1F, CloseReason::Error_VideoError},
      {{.VideoUrl = "nothing.ogv"}, {}, 0.1F, CloseReason::Error_VideoError},
      {{.VideoUrl = damaged}, {}, 0.1F, CloseReason::Error_VideoError},
      {{.VideoUrl = silent.Url("/film.ogv")}, {}, 5.1F, CloseReason::Error_VideoTimeout},
  };
  for (const auto& each : cases) {
    Player = std::make_shared<Viewer>();
    Player->Delay = each.Delay;
    Show(each.Unit);
    play.Run(each.Seconds);
    if (each.End == CloseReason::Completed) {
      EXPECT_TRUE(CanClose()) << each.Seconds;
      play.Tap("CloseAdButton");
    } else {
      EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("OnVideoErrorReceived")));
    }
    EXPECT_THAT(Player->Ends, testing::ElementsAre(each.End)) << each.Unit.VideoUrl;
    Window.reset();
  }
}

TEST_F(AdWindowTest, AFilmMayTakeItsTimeAsLongAsItComes) {
  std::atomic<bool> mayBegin = false, isHalfWay = false, mayEnd = false;
  const auto waitFor = [](const std::atomic<bool>& flag) {
    while (!flag) std::this_thread::yield();
  };
  HttpServer slow([&](const ServedRequest&) {
    waitFor(mayBegin);
    return ServedAnswer{.Body = engine::Files::Read(Film()), .HalfWay = [&] {
                          isHalfWay = true;
                          waitFor(mayEnd);
                        }};
  });
  Show({.VideoUrl = slow.Url("/film.ogv")});
  const auto standStill = [&](const auto& until) {  // while the server works, however slow the machine is
    for (int frame = 0; frame < 10 || (frame < 10'000 && !until()); ++frame) {
      play.Step(0);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  };
  play.Run(4);
  mayBegin = true;
  standStill([&] { return isHalfWay.load(); });
  play.Run(4);
  mayEnd = true;
  standStill([&] { return play.Find<AdVideoPlayer>("VideoPlayer").Length() > 0; });
  play.Run(1);
  EXPECT_THAT(Player->Ends, testing::IsEmpty());
  EXPECT_FALSE(play.Find("Loader").IsActive());
}

// Whatever the last ad has left behind, the next one begins as the first.
TEST_F(AdWindowTest, AWindowServesManyAds) {
  for (const AdWindowSettings& each : {AdWindowSettings{}, {.PreloadWindows = false}, {.CacheWindows = false}}) {
    Manager.emplace(Settings, each);
    EXPECT_EQ(CountWindows(), each.PreloadWindows ? 1 : 0);
    Player->Delay = 0.5F;
    Show({.Image = Picture(), .Url = "https://farm"});
    play.Run(6);
    EXPECT_TRUE(play.Find("AdPopup").IsActive());
    play.Tap("CloseAdButton");
    Window.reset();
    EXPECT_EQ(CountWindows(), each.CacheWindows ? 1 : 0);
    Player->Delay.reset();
    Show({.VideoUrl = Film()});
    EXPECT_EQ(CountWindows(), 1);
    play.Run(1);
    EXPECT_FALSE(CanClose());
    EXPECT_FALSE(play.Find("AdPopup").IsActive());
    EXPECT_FALSE(play.Find("StaticImage").IsActive());
    Window.reset();
    Manager.reset();
    EXPECT_EQ(CountWindows(), 0);
  }
}

TEST_F(AdWindowTest, AFilmThatClaimsToLastForYearsIsOverAfterAMinute) {
  std::string film = engine::Files::Read(Film());
  constexpr size_t serial = 14, moment = 6;  // in the head of a page
  size_t last = film.rfind("OggS");
  while (film.compare(last + serial, 4, film, serial, 4) != 0) last = film.rfind("OggS", last - 1);
  film[last + moment + 5] = 1;
  auto* start = reinterpret_cast<unsigned char*>(film.data()) + last;
  const long head = 27 + start[26], end = static_cast<long>(std::min(film.find("OggS", last + 1), film.size()) - last);
  ogg_page page{start, head, start + head, end - head};
  ogg_page_checksum_set(&page);
  const std::string file = (play.Folder() / "endless.ogv").string();
  engine::Files::Write(file, film);
  Show({.VideoUrl = file});
  play.Run(59);
  EXPECT_FALSE(CanClose());
  play.Run(2);
  EXPECT_TRUE(CanClose());
}

TEST_F(AdWindowTest, NothingThatIsTooLargeIsTaken) {
  std::string film = engine::Files::Read(Film());
  film.resize(AdVideoPlayer::MostBytes + 1);
  engine::Web::Script([&](const engine::HttpRequest&) { return engine::HttpResponse{.Status = 200, .Body = film}; });
  Show({.VideoUrl = "https://films/long.ogv"});
  play.Run(0.1F);
  EXPECT_THAT(Player->Ends, testing::ElementsAre(CloseReason::Error_VideoError));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("too long")));
  engine::Web::Script(nullptr);

  const std::string file = (play.Folder() / "picture.png").string();
  for (const auto& [width, height, isTaken] : {std::tuple{4096, 2, true}, {4097, 2, false}, {2, 4097, false}}) {
    const size_t pixels = static_cast<size_t>(width * height);
    engine::Picture{width, height, std::vector<uint8_t>(pixels * 4)}.SavePng(file);
    EXPECT_EQ(WhyNoPicture(engine::Files::Read(file)).empty(), isTaken) << width;
  }
}

TEST_F(AdWindowTest, APictureIsAPngOrAJpeg) {
  // One decoder finds a small picture in it, another one a drawing as large as a house.
  const std::string twofold =
      "\1\1\1\1\1\1\1\x18\1\1\1\1\1\1\1\1\x08\1"
      R"(<svg xmlns="http://www.w3.org/2000/svg" width="5000" height="5000"/>)";
  for (const std::string& each : {twofold, std::string("no picture"), std::string()})
    EXPECT_EQ(WhyNoPicture(each), "It is no PNG or JPEG") << each;
}

TEST_F(AdWindowTest, APngThatBreaksOffIsRefusedAtOnce) {
  using namespace std::literals;
  constexpr size_t Head = 33, Around = 12;  // up to the first chunk after the size; bytes of a chunk beside its data
  const std::string file = (play.Folder() / "picture.png").string();
  engine::Picture{2, 2, std::vector<uint8_t>(16)}.SavePng(file);
  std::string whole = engine::Files::Read(file);
  whole.insert(Head, "\0\0\0\2tEXta\0\x90\xC5\x84j"s);  // behind such a note it never came back
  EXPECT_EQ(WhyNoPicture(whole), "");
  for (size_t size = 0; size < whole.size(); ++size) EXPECT_NE(WhyNoPicture(whole.substr(0, size)), "") << size;
  const size_t pixels = whole.find("IDAT") - 4, end = whole.size() - Around;
  EXPECT_NE(WhyNoPicture(whole.substr(0, pixels) + whole.substr(end)), "") << "without pixels";
  for (const size_t chunk : {Head, pixels, end}) {
    std::string lying = whole;
    lying[chunk] = 0x7F;
    EXPECT_EQ(WhyNoPicture(lying), "The PNG breaks off") << chunk;
  }
}

TEST_F(AdWindowTest, ATemplateThatLacksAPartShowsNoAd) {
  const std::string whole =
      engine::Files::Read(engine::Files::ContentFolder() / "resources/TovarelAdCommon/AdWindow.xml");
  const auto folder = play.Folder() / "content/resources/TovarelAdCommon";
  std::filesystem::create_directories(folder);
  for (const char* part : {"ConsumeAdButton", "StaticImage", "Screen", "GameIcon"}) {
    engine::Files::Write(folder / "AdWindow.xml", engine::Replace(whole, engine::Format("name=\"{0}\"", part), ""));
    engine::Files::SetContentFolder(play.Folder() / "content");
    engine::Packages::Reload();
    Manager.emplace(Settings);
    TakeErrors();
    EXPECT_FALSE(Manager->LoadAdWindow()) << part;
    EXPECT_THAT(TakeErrors(),
                testing::Contains(testing::HasSubstr(engine::Format("no reference provided for '{0}'", part))));
  }
  engine::Files::SetContentFolder({});
}

TEST_F(AdWindowTest, AnotherLanguageIsKept) {
  Manager->Texts().OverrideLanguage(engine::Language::German);
  EXPECT_EQ(LocalizationManager(Settings).GetLocalizedValueByKey("CallToAction"), "Ansehen");
  Manager->Texts().OverrideLanguage(engine::Language::French);  // there is no such file
  EXPECT_EQ(Manager->Texts().GetLocalizedValueByKey("CallToAction"), "Have a look");
  EXPECT_EQ(Manager->Texts().GetLocalizedValueFrom({{"French", "Ferme"}}, "Farm"), "Ferme");
  EXPECT_EQ(Manager->Texts().GetLocalizedValueFrom({{"German", "Hof"}}, "Farm"), "Farm");
}

}  // namespace
}  // namespace Tovarel::AdCommon
