#include "game/shell/sound/SoundHelper.h"

#include "engine/drawing/Camera.h"
#include "game/events/BalanceEvents.h"
#include "game/events/FarmEvents.h"
#include "game/events/MetaEvents.h"
#include "game/shell/sound/SoundManager.h"
#include "game/ui/windows/BaseWindow.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

std::string WindowName(const WindowController& window) { return engine::TypeName(typeid(window.Window())); }

}  // namespace

void SoundHelper::PlaySound(const SoundId& id) {
  if (SoundManager* sounds = SoundManager::SafeInstance()) sounds->Play(id);
}

void SoundHelper::PlaySound(const SoundId& id, const engine::Object& source) {
  const engine::Camera* camera = engine::Camera::Main();
  if (camera && camera->WorldRect().Contains(source.Position().Flat()) && !Instance()._isAtFair) PlaySound(id);
}

void SoundHelper::PlayMusic(const SoundId& id) {
  SoundManager* sounds = SoundManager::SafeInstance();
  if (!sounds) return;
  Instance()._isAtFair = id.Value == FairBackgroundMusicId.Value;
  sounds->PlayMusic(id);
}

void SoundHelper::OnRobotFairStart() {
  PlaySound(FairStartLightsId);
  PlayMusic(FairBackgroundMusicId);
}

// The farm goes on behind the fair, where only gems are won.
template <const SoundId& Id, class Event>
void SoundHelper::PlayFor(const Event&) {
  if (!_isAtFair || std::is_same_v<Event, Events::BalanceHardAdded>) PlaySound(Id);
}

template <const SoundId& Id, class... Events>
void SoundHelper::PlayAt() {
  (VQ::Hear<Events>(this, &SoundHelper::PlayFor<Id, Events>), ...);
}

void SoundHelper::Init() {
  using namespace Events;
  SoundManager::Instance();
  PlayAt<UpgradeSoundId, FieldUpgraded, ConveyorsUpgraded, TruckUpgraded, RobotUpgraded>();
  PlayAt<CoinsSoundId, BalanceSoftAdded>();
  PlayAt<CrystalsSoundId, BalanceHardAdded>();
  PlayAt<ActivateBoostSoundId, BoosterActivated, BoosterDurationAdded>();
  PlayAt<ZoneUnlockSoundId, Meta::ZoneUnlocked>();
  VQ::Hear<RobotDropped>(this, &SoundHelper::OnRobotDropped);
  VQ::Hear<TomatoThrow>(this, &SoundHelper::OnTomatoThrow);
  VQ::Hear<TomatoHit>(this, &SoundHelper::OnTomatoHit);
  VQ::Hear<Window_Appear>(this, &SoundHelper::OnWindowAppear);
  VQ::Hear<Window_Disappear>(this, &SoundHelper::OnWindowDisappear);
}

void SoundHelper::OnRobotDropped(const Events::RobotDropped& event) {
  if (event.AreaType != AreaType::Unknown) PlaySound({"robot_placed"});
}

void SoundHelper::OnTomatoThrow(const Events::TomatoThrow&) {
  PlaySound(RandUtils::GetRandomItem<SoundId>({{"whoosh"}, {"whoosh_2"}, {"whoosh_3"}}));
}

void SoundHelper::OnTomatoHit(const Events::TomatoHit&) {
  PlaySound(RandUtils::GetRandomItem<SoundId>({{"tomatoe_hit"}, {"tomatoe_2_hit"}, {"tomatoe_3_hit"}}));
}

void SoundHelper::OnWindowAppear(const Events::Window_Appear& event) {
  const std::string window = WindowName(*event.WindowController);
  PlayWindowSound(window == "NewOpenedFieldWindow"  ? NewOpenedFieldWindowSoundId
                  : window == "LevelCompleteWindow" ? SoundId{"level_complete"}
                                                    : OpenBaseWindowSoundId);
}

// What these two do has a sound of its own.
void SoundHelper::OnWindowDisappear(const Events::Window_Disappear& event) {
  const std::string window = WindowName(*event.WindowController);
  if (window != "UnlockZoneWindow" && window != "MergeWindow") PlayWindowSound(CloseWindowSoundId);
}

// A window that closes while another one opens makes one sound, not two.
void SoundHelper::PlayWindowSound(const SoundId& id) {
  const double now = engine::Clock::SinceStart();
  if (now - _lastSoundTime <= 0.3) return;
  _lastSoundTime = now;
  PlaySound(id);
}

}  // namespace Verdalis
