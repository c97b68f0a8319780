#include <random>

#include "framework/xml/EncodingUtils.h"
#include "game/events/BalanceEvents.h"
#include "game/ui/Attention.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/ui/windows/BaseWindow.h"
#include "tests/game/PlayerOnScreen.h"

namespace Verdalis {
namespace {

// Somebody plays a new game by the screen, while at any moment a link brings him a present, he presses the key for
// going back, leaves the game for an hour, or ends it and starts it again. GTEST_RANDOM_SEED=N gives other moments,
// MOMENTS=1000 more of them.
struct AnyMoment : testing::TestWithParam<int>, engine::Living {
  GameDriver play;
  PlayerOnScreen player{play};
  std::mt19937 chance{static_cast<unsigned>(GetParam() + 1000 * testing::UnitTest::GetInstance()->random_seed())};
  std::vector<int> promised, received;  // gems, never twice as many
  std::string happened;

  AnyMoment() {
    VQ::Hear<Events::BalanceHardAdded>(this, &AnyMoment::OnGems);
    play.Load("EntryPoint");
  }
  void OnGems(const Events::BalanceHardAdded& event) {
    if (event.AddHard > 1000) received.push_back(event.AddHard);
  }
  int Upto(int most) { return std::uniform_int_distribution(0, most)(chance); }

  void Happen() {
    happened += Now();
    switch (Upto(3)) {
      case 0: return BringPresent();
      case 1: happened += " back\n"; return play.PressBack();
      case 2: happened += " an hour away\n"; return play.BeAway(3600);
      default: happened += " restart\n"; return play.Restart();
    }
  }
  void BringPresent() {
    const int gems = 1001 + static_cast<int>(promised.size());
    promised.push_back(gems);
    happened += engine::Format(" present {0}\n", gems);
    FollowLink(VQ::EncodingUtils::StringToBase64(
        engine::Format(R"({"Type":1,"Id":"present{0}","Hard":{0},"Boosters":{})", gems) + "}"));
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
  }
  std::ranges::sort(received);
  EXPECT_EQ(received, promised) << happened;
}
INSTANTIATE_TEST_SUITE_P(Games, AnyMoment, testing::Range(0, 4));

}  // namespace
}  // namespace Verdalis
