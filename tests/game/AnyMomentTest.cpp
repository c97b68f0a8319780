#include <random>

#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "framework/xml/EncodingUtils.h"
#include "game/state/PurchasesController.h"
#include "game/ui/Attention.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "tests/game/Ledger.h"
#include "tests/game/PlayerOnScreen.h"
#include "tests/game/QuickFingers.h"
#include "tools/look/Samples.h"

namespace Verdalis {
namespace {

// Somebody plays by the screen, a new game or one that has come some way. At any moment a link brings him a present, he
// orders something in the store, presses the key for going back, leaves the game for an hour, or it ends and starts
// again; the store and the network come and go; and mostly his fingers are too quick. Whenever he is free, he has to
// own what he was shown. GTEST_RANDOM_SEED=N gives other moments, MOMENTS=1000 more of them.
struct AnyMoment : testing::TestWithParam<int> {
  const std::unique_ptr<GameDriver> game = Begin();
  GameDriver& play = *game;
  PlayerOnScreen player{play};
  QuickFingers fingers{play};
  Ledger ledger;
  std::mt19937 chance{static_cast<unsigned>(GetParam() + 1000 * testing::UnitTest::GetInstance()->random_seed())};
  int presents = 0;
  std::string happened;

  static std::unique_ptr<GameDriver> Begin() {
    if (GetParam() % 2 == 1) return std::make_unique<Stage>("Farm_Earth", engine::Vector2{540, 960});
    auto game = std::make_unique<GameDriver>();
    game->Load("EntryPoint");
    // A crash before the first save would leave nothing to go on with.
    game->RunUntil([] { return GameStateSerializer::HaveSave("save.xml"); });
    return game;
  }
  int Upto(int most) { return std::uniform_int_distribution(0, most)(chance); }
  float Between(float least, float most) { return std::uniform_real_distribution(least, most)(chance); }

  void Happen() {
    happened += Now();
    switch (Upto(10)) {
      case 0: return BringPresent();
      case 1: happened += " back\n"; return play.PressBack();
      case 2: happened += " an hour away\n"; return play.BeAway(3600);
      case 3: return Restart();
      case 4: return SwitchNetwork();
      case 5: return Order();
      default: return Fumble();
    }
  }
  // Two touches, of one thing or of two, before he has seen what comes of the first.
  void Fumble() {
    const std::vector<QuickFingers::Aim> seen = QuickFingers::Look();
    if (seen.empty()) return;
    const auto choose = [&] { return seen[static_cast<size_t>(Upto(static_cast<int>(seen.size()) - 1))]; };
    QuickFingers::Aim aim = choose();
    for (int touch = 0; touch < 2; ++touch) {
      happened += " " + (aim.On ? aim.On->Name() : "");
      const engine::Vector2 screen = engine::Screen::Size();
      const bool isLetGoElsewhere = Upto(3) == 0;
      fingers.Drag(aim, isLetGoElsewhere ? engine::Vector2{Between(0, screen.X), Between(0, screen.Y)} : aim.At,
                   Between(0.05F, 0.3F));
      play.Run(Between(0.05F, 0.3F));
      if (Upto(1) == 0) aim = choose();
    }
    if (Upto(3) == 0) engine::Input::TurnWheel(Between(-3, 3));
    happened += "\n";
  }
  void SwitchNetwork() {
    const bool isOnline = Upto(1) == 1;
    happened += isOnline ? " online\n" : " offline\n";
    engine::Device::Current().Reachability = [=] {
      return isOnline ? engine::Reachability::LocalNetwork : engine::Reachability::NotReachable;
    };
    VQ::ProjectContextResolver::DeviceStorage()->SetBool("test_store", Upto(1) == 1);
  }
  // For money: it comes a moment later, wherever he is then, or not at all.
  void Order() {
    const std::vector<std::string> offers = Player<PurchasesController>().GetAllPurchaseTags();
    const std::string& offer = offers[static_cast<size_t>(Upto(static_cast<int>(offers.size()) - 1))];
    happened += " orders " + offer + "\n";
    Player<ShopController>().TryStartBuyItem(offer, "purchase");
  }
  void BringPresent() {
    happened += " present\n";
    FollowLink(VQ::EncodingUtils::StringToBase64(
        engine::Format(R"({"Type":1,"Id":"present{0}","Hard":9,"Boosters":{"Income":1})", presents++) + "}"));
  }
  void Restart() {
    const bool isCrash = Upto(1) == 1;
    happened += isCrash ? " crash\n" : " restart\n";
    ledger.CountOpenWindows();
    const Possessions before = Possessions::OfPlayer();
    isCrash ? play.Crash() : play.Restart();
    EXPECT_EQ(Possessions::OfPlayer(), before);
  }

  // The scene may go while he looks at it.
  void Act() {
    try {
      player.Act();
    } catch (const engine::Exception&) {
    }
  }

  static bool IsFree() {
    return Attention::IsFree() && !VerdalisContext::Instance().WindowManager.HasAnyActiveWindows() &&
           Player<ShopController>().UntoldResults().empty();
  }
  // What the player is busy with; empty while he is free.
  static std::string Now() {
    const WindowController* window = VerdalisContext::Instance().WindowManager.CurrentWindow();
    if (Attention::IsFree() && !window) return {};
    return engine::Format("{0} {1} {2} {3}", engine::Scenes::Active()->Name(), TutorialManager::CurTutorialName(),
                          TutorialManager::CurrentStep(), window ? engine::TypeName(typeid(window->Window())) : "");
  }
};

TEST_P(AnyMoment, LeavesAWayOnAndWhatWasPromised) {
  const char* wanted = std::getenv("MOMENTS");
  for (int moment = wanted ? std::atoi(wanted) : 25; moment >= 0; --moment) {
    std::string before = Now();
    int held = 0;  // seconds in the same place
    for (int left = moment == 0 ? 60 : Upto(30); left > 0 || !Now().empty(); --left) {
      Act();
      for (int frame = 0; frame < 20; ++frame) play.Step(0.05F);
      const std::string now = Now();
      held = now == before ? held + 1 : 0;
      before = now;
      ASSERT_TRUE(now.empty() || held < 60) << happened << "leads nowhere: " << now;
      if (moment > 0 && !now.empty() && Upto(5) == 0) break;  // in the middle of something
    }
    const Possessions surplus = IsFree() ? ledger.Surplus() : Possessions();
    ASSERT_EQ(surplus, Possessions()) << happened;
    play.Run(static_cast<float>(Upto(60)) / 60);
    if (moment > 0) Happen();
    for (const std::string& each : TakeErrors())
      EXPECT_THAT(each, testing::HasSubstr("ntp")) << "only the time can't be had";
    ASSERT_FALSE(HasFailure()) << happened;
  }
  EXPECT_EQ(ledger.Presents, presents) << happened;
}
INSTANTIATE_TEST_SUITE_P(Games, AnyMoment, testing::Range(0, 4));

}  // namespace
}  // namespace Verdalis
