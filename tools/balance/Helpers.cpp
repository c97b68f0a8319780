// What helps somebody on the farm: boosters, which he uses as soon as they help most, and what flies by.
#include "game/farm/BoostersManager.h"
#include "game/farm/DroneManager.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/state/SparrowController.h"
#include "tools/balance/Somebody.h"

namespace Verdalis {
namespace {

using enum BoosterType;

BoostersController& Owned() { return Player<BoostersController>(); }

void SkipQuest(Somebody& who) {
  for (const GlobalQuestIndex& quest : who.Quests())
    if (Owned().GetBoosterAmount(QuestSkip) > 0 &&
        who.Info->GetQuestState(quest)->QuestType == QuestType::CollectSoft && !who.Info->IsQuestCompleted(quest))
      who.Scene->BoostersManager().TrySkipQuest(quest);
}

}  // namespace

void StartBoosters(Somebody& who) {
  for (const BoosterType each : {Income, Delivery, Price}) {
    const bool isGiven = std::ranges::count(who.Who.Always, each) > 0;
    if (isGiven) Owned().TryAddBooster(each, 1);
    if (who.Who.Starts == Boosters::Bought && Owned().GetBoosterAmount(each) <= 0) who.Shop.TryBuyBooster(each, 1);
    if ((isGiven || who.Who.Starts != Boosters::Kept) && Owned().GetBoosterAmount(each) > 0)
      Owned().TryActivateBooster(each);
  }
}

void UseBoosters(Somebody& who) {
  if (who.Seconds < who.Info->GetLevelTime() / 4) return;
  for (const BoosterType each : BoosterTypeGroups::TimedBoosts)
    if (Owned().GetBoosterAmount(each) > 0 && !Owned().IsBoosterActive(each)) Owned().TryActivateBooster(each);
  auto& boosters = who.Scene->BoostersManager();
  if (Owned().GetBoosterAmount(TimeSkip) > 0)
    boosters.TrySkipTime(who.Info->GetTimeWarpMoney(Player<DefsController>().GetTimeSkipBoosterTime(), false, true));
  SkipQuest(who);
  if (Owned().GetBoosterAmount(LevelSkip) > 0) boosters.TrySkipLevel();
}

Flyers::Flyers(const Somebody& who)
    : _droneAt(who.Seconds + Player<DefsController>().DroneInfo().StartTime.Sec()),
      _sparrowAt(who.Seconds + Player<SparrowController>().GenerateDelayTime()) {}

// Who looks too late has missed them.
void Flyers::Catch(Somebody& who) {
  const int level = who.Info->LevelId().GlobalIndex() + 1;
  const DroneConfig& drone = Player<DefsController>().DroneInfo();
  if (level >= drone.StartLevelDrone && who.Seconds >= _droneAt) {
    if (who.Seconds < _droneAt + drone.DroneDuration) {
      who.Scene->AddMoney(DroneManager(*who.Info, Player<DefsController>()).GetDroneWorkSoftRaw());
      who.Busy(FlyerSeconds);
    }
    _droneAt = who.Seconds + drone.RepeatFlyNoAd.Sec();
  }
  const auto& sparrow = Player<SparrowController>();
  if (level >= sparrow.GetMinLevel() && who.Seconds >= _sparrowAt) {
    if (who.Seconds < _sparrowAt + sparrow.GetSittingTime().Sec()) who.Take(sparrow.GenerateReward(), "sparrow");
    _sparrowAt = who.Seconds + sparrow.GenerateDelayTime();
  }
}

}  // namespace Verdalis
