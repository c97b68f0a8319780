#include "game/events/BalanceEvents.h"
#include "game/events/FarmEvents.h"
#include "game/events/RobotEvents.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sound/AudioSettings.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sound/SoundManager.h"
#include "game/state/GameState.h"
#include "game/state/SettingsController.h"
#include "tests/game/GameDriver.h"
#include "tests/game/shell/LateBundles.h"

namespace Verdalis {
namespace {

using engine::Sound::TakePlayed;
using testing::AnyOf;
using testing::ElementsAre;
using testing::IsEmpty;

struct SoundTest : testing::Test {
  GameDriver play{"Farm_Earth"};

  SoundTest() {
    play.Run(1);
    TakePlayed();
  }
  static bool IsMuted(const char* group) { return engine::Packages::Find<engine::SoundGroup>(group)->IsMuted(); }
};

TEST_F(SoundTest, EventsAreHeard) {
  for (int field = 0; field < 5; ++field) VQ::EventManager::Fire(Events::FieldUpgraded{});  // all at once
  VQ::EventManager::Fire(Events::BoosterActivated{});
  EXPECT_THAT(TakePlayed(), ElementsAre(testing::StartsWith("upgrade"), "boost_activate"));
  VQ::EventManager::Fire(Events::TomatoHit{});
  EXPECT_THAT(TakePlayed(), ElementsAre(AnyOf("tomatoe_hit", "tomatoe_2_hit", "tomatoe_3_hit")));
}

TEST_F(SoundTest, NothingIsHeardOfWhatCantBeSeen) {
  engine::Object& source = *engine::Object::Make("Bird");
  const auto begin = [&] {
    play.Run(0.1F);
    VQ::EventManager::Fire(Events::BalanceSoftAdded{});
    VQ::EventManager::Fire(Events::FieldUpgraded{});
    SoundHelper::PlaySound({"harvest"}, source);
  };
  SoundHelper::OnRobotFairStart();
  TakePlayed();
  begin();
  EXPECT_THAT(TakePlayed(), IsEmpty());
  VQ::EventManager::Fire(Events::BalanceHardAdded{});  // won there
  EXPECT_THAT(TakePlayed(), ElementsAre("crystals"));

  SoundHelper::OnRobotFairClose();
  TakePlayed();
  begin();
  EXPECT_THAT(TakePlayed(), ElementsAre(testing::StartsWith("coins"), testing::StartsWith("upgrade"), "harvest"));
  source.SetPosition({0, 9999, 0});
  begin();
  EXPECT_THAT(TakePlayed(), ElementsAre(testing::StartsWith("coins"), testing::StartsWith("upgrade")));
}

TEST_F(SoundTest, TheMusicThatWasAskedForLastPlaysAndGoesOn) {
  SoundHelper::PlayMusic(SoundHelper::FairBackgroundMusicId);
  SoundHelper::PlayMusic(SoundHelper::FarmBackgroundMusicId);
  TakePlayed();
  play.Load("Farm_Earth");
  SoundHelper::PlayMusic(SoundHelper::FarmBackgroundMusicId);
  EXPECT_THAT(TakePlayed(), IsEmpty());
}

TEST_F(SoundTest, TheSwitchesHoldAndAnAdSilencesAll) {
  Player<SettingsController>().SetMusicEnabled(false);
  EXPECT_TRUE(IsMuted("Music"));
  EXPECT_FALSE(IsMuted("Effects"));

  auto& settings = *SoundManager::Instance().Get<AudioSettings>();
  settings.UpdateVideoAdMute(true);
  EXPECT_TRUE(IsMuted("Effects"));
  settings.UpdateVideoAdMute(false);
  EXPECT_FALSE(IsMuted("Effects"));
  EXPECT_TRUE(IsMuted("Music"));
}

TEST_F(SoundTest, WhoAsksForASourceOfItsOwnStopsItAgain) {
  SoundManager& sounds = SoundManager::Instance();
  sounds.PlayInPool(SoundHelper::ClickSoundId, "truck", true);
  sounds.PlayInPool(SoundHelper::CoinsSoundId, "barn", true);
  sounds.StopInPool("truck");
  const auto sources = sounds.Owner().GetAllBelow<engine::SoundSource>();
  EXPECT_EQ(std::ranges::count_if(sources, [](auto* each) { return !each->IsMusic && each->IsPlaying(); }), 1);
  TakePlayed();
  sounds.PlayAll(SoundHelper::CoinsSoundId);
  EXPECT_THAT(TakePlayed(), ElementsAre("coins_1", "coins_2", "coins_3"));
}

struct LateSoundTest : SoundTest {
  LateBundles Bundles{*VerdalisContext::Instance().Content.BundlesLoader};
  SoundManager& Sounds = *engine::Object::Make("Sounds")->Add<SoundManager>();

  LateSoundTest() { Sounds.Begin(Bundles); }
};

TEST_F(LateSoundTest, OnlyTheMusicThatWasAskedForLastBegins) {
  Sounds.PlayMusic(SoundHelper::FairBackgroundMusicId);
  Sounds.PlayMusic(SoundHelper::FarmBackgroundMusicId);
  Sounds.Play(SoundHelper::ClickSoundId);
  Bundles.Arrive("sound_common");
  play.Run(0.2f);
  EXPECT_THAT(TakePlayed(), ElementsAre("farm_main_theme"));
}

TEST_F(LateSoundTest, APackageThatNeverComesIsGivenUpAndAskedForAgain) {
  play.Run(SoundManager::WaitTimeout + 0.1f);
  EXPECT_FALSE(TakeErrors().empty());
  const size_t before = Bundles.Requests("sound_common");
  Sounds.Play(SoundHelper::ClickSoundId);
  EXPECT_EQ(Bundles.Requests("sound_common"), before + 1);
  Bundles.Arrive("sound_common");
  play.Run(0.2f);
  Sounds.Play(SoundHelper::ClickSoundId);
  EXPECT_THAT(TakePlayed(), ElementsAre("click"));
}

TEST_F(SoundTest, WhatNobodyKnowsIsReportedAndSilent) {
  SoundHelper::PlaySound({"hum"});
  SoundHelper::PlaySound({"hum", -1, false});
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("(Common, hum)"), testing::HasSubstr("invalid")));
  EXPECT_THAT(TakePlayed(), IsEmpty());
}

}  // namespace
}  // namespace Verdalis
