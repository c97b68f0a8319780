#include <random>

#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "framework/xml/EncodingUtils.h"
#include "game/events/BalanceEvents.h"
#include "game/events/WindowEvents.h"
#include "game/ui/Attention.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/windows/rewards/RewardWindow.h"
#include "tests/game/PlayerOnScreen.h"
#include "tests/game/QuickFingers.h"
#include "tools/look/Samples.h"

namespace Verdalis {
namespace {

// Somebody plays by the screen, a new game or one that has come some way. At any moment a link brings him a present, he
// presses the key for going back, leaves the game for an hour, or it ends and starts again; the store and the
// network come and go; and mostly his fingers are too quick. GTEST_RANDOM_SEED=N gives other moments, MOMENTS=1000 more
// of them.
struct AnyMoment : testing::TestWithParam<int>, engine::Living {
  const std::unique_ptr<GameDriver> game = GetParam() % 2 == 0
                                               ? std::make_unique<GameDriver>()
                                               : std::make_unique<Stage>("Farm_Earth", engine::Vector2{540, 960});
  GameDriver& play = *game;
  PlayerOnScreen player{play};
  QuickFingers fingers{play};
  std::mt19937 chance{static_cast<unsigned>(GetParam() + 1000 * testing::UnitTest::GetInstance()->random_seed())};
  struct Present {
    int Gems;                     // never twice as many
    int Shown = 1, Received = 0;  // so many times: a film may double it
  };
  std::vector<Present> presents;
  std::string happened;

  AnyMoment() {
    VQ::Hear<Events::BalanceHardAdded>(this, &AnyMoment::OnGems);
    VQ::Hear<Events::Window_Hide>(this, &AnyMoment::OnWindowHidden);
    if (GetParam() % 2 == 0) play.Load("EntryPoint");
  }
  void OnGems(const Events::BalanceHardAdded& event) {
    for (Present& each : presents)
      if (event.AddHard % each.Gems == 0) each.Received += event.AddHard / each.Gems;
  }
  void OnWindowHidden(const Events::Window_Hide& event) { NoteShown(&*event.WindowController); }
  void NoteShown(const WindowController* window) {
    const auto* reward = window ? dynamic_cast<const BaseRewardWindow*>(&window->Window()) : nullptr;
    for (Present& each : presents)
      if (reward && reward->Reward.Hard > 0 && reward->Reward.Hard % each.Gems == 0)
        each.Shown = reward->Reward.Hard / each.Gems;
  }
  int Upto(int most) { return std::uniform_int_distribution(0, most)(chance); }
  float Between(float least, float most) { return std::uniform_real_distribution(least, most)(chance); }

  void Happen() {
    happened += Now();
    switch (Upto(9)) {
      case 0: return BringPresent();
      case 1: happened += " back\n"; return play.PressBack();
      case 2: happened += " an hour away\n"; return play.BeAway(3600);
      case 3: return Restart();
      case 4: return SwitchNetwork();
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
  void BringPresent() {
    const int gems = 10'001 + static_cast<int>(presents.size());
    presents.push_back({gems});
    happened += engine::Format(" present {0}\n", gems);
    FollowLink(VQ::EncodingUtils::StringToBase64(
        engine::Format(R"({"Type":1,"Id":"present{0}","Hard":{0},"Boosters":{})", gems) + "}"));
  }
  void Restart() {
    const bool isCrash = Upto(1) == 1;
    happened += isCrash ? " crash\n" : " restart\n";
    NoteShown(VerdalisContext::Instance().WindowManager.CurrentWindow());
    const Possessions before;
    isCrash ? play.Crash() : play.Restart();
    const Possessions now;
    EXPECT_TRUE(now.HasAllOf(before) && before.HasAllOf(now)) << "a new start brings " << now.Since(before);
  }

  // The scene may go while he looks at it.
  void Act() {
    try {
      player.Act();
    } catch (const engine::Exception&) {
    }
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
    play.Run(static_cast<float>(Upto(60)) / 60);
    if (moment > 0) Happen();
    for (const std::string& each : TakeErrors())
      EXPECT_THAT(each, testing::HasSubstr("ntp")) << "only the time can't be had";
    ASSERT_FALSE(HasFailure()) << happened;
  }
  for (const Present& each : presents) EXPECT_EQ(each.Received, each.Shown) << each.Gems << happened;
}
INSTANTIATE_TEST_SUITE_P(Games, AnyMoment, testing::Range(0, 4));

}  // namespace
}  // namespace Verdalis
