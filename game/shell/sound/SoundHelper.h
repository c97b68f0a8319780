#pragma once

#include "framework/core/Singleton.h"
#include "game/events/RobotEvents.h"
#include "game/events/WindowEvents.h"
#include "game/shell/sound/SoundId.h"

namespace Verdalis {

// The sounds of the game: SoundHelper::PlaySound(SoundHelper::ClickSoundId). Most of them play by themselves, at the
// events that they go with.
class SoundHelper final : public VQ::SingleBehaviour<SoundHelper> {
 public:
  static constexpr SoundId ClickSoundId{"click"}, UpgradeSoundId{"upgrade"}, CoinsSoundId{"coins"}, CashSoundId{"cash"},
      CrystalsSoundId{"crystals"}, BuyItemSoundId{"buy_item"}, GetRewardSoundId{"get_award"},
      CloseWindowSoundId{"window_close"}, OpenBaseWindowSoundId{"window_open"},
      NewOpenedFieldWindowSoundId{"new_opened_field"}, ActivateBoostSoundId{"boost_activate"}, MergeSoundId{"merge"},
      SelectSoundId{"select"}, PlaceChangedSoundId{"place_changed"}, ZoneUnlockSoundId{"zone_unlock"},
      FairWinId{"fair_win"}, FairBooId{"fair_crowd_boo"}, FairGongId{"fair_gongs"},
      FairStartSelectionId{"fair_power_machine"}, FairStartLightsId{"fair_lights"};
  static constexpr SoundId MetaBackgroundMusicId{"meta_main_theme"}, FarmBackgroundMusicId{"farm_main_theme"},
      FairBackgroundMusicId{"robot_fair_main_theme"};

  // Nothing is heard before the game has begun.
  static void PlaySound(const SoundId& id);
  // Of something in the scene, which is silent while it can't be seen.
  static void PlaySound(const SoundId& id, const engine::Object& source);
  static void PlayMusic(const SoundId& id);

  static void OnRobotFairStart();
  static void OnRobotFairStartMachine() { PlaySound(FairStartSelectionId); }
  static void OnRobotFairClose() { PlayMusic(FarmBackgroundMusicId); }

 private:
  void Init() override;
  template <const SoundId& Id, class... Events>
  void PlayAt();
  template <const SoundId& Id, class Event>
  void PlayFor(const Event&);
  void OnRobotDropped(const Events::RobotDropped& event);
  void OnTomatoThrow(const Events::TomatoThrow&);
  void OnTomatoHit(const Events::TomatoHit&);
  void OnWindowAppear(const Events::Window_Appear& event);
  void OnWindowDisappear(const Events::Window_Disappear& event);
  void PlayWindowSound(const SoundId& id);

  bool _isAtFair = false;     // which hides the farm
  double _lastSoundTime = 0;  // of a window
};

}  // namespace Verdalis
