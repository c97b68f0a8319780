#pragma once

#include "game/ads/AdPlaces.h"
#include "game/events/BalanceEvents.h"
#include "game/events/FarmEvents.h"
#include "game/events/RobotEvents.h"
#include "game/events/WindowEvents.h"
#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "game/state/ShopController.h"
#include "game/windows/rewards/RewardWindow.h"
#include "game/windows/shop/PurchaseWindows.h"
#include "tests/game/Possessions.h"

namespace Verdalis {

// What the player should own by what he has been shown and what he has spent since it was opened. It can be asked as
// long as no window is open.
class Ledger : public engine::Living {
 public:
  int Presents = 0;  // that came by link and were shown

  Ledger() {
    VQ::Hear<Events::Window_Hide>(this, &Ledger::OnWindowHidden);
    VQ::Hear<Events::BalanceHardChanged>(this, &Ledger::OnGemsChanged);
    VQ::Hear<Events::BoosterActivated>(this, &Ledger::OnBoosterUsed);
    VQ::Hear<Events::RobotDecompiled>(this, &Ledger::OnRobotDismantled);
    VQ::Hear<Events::Meta::MetaSoftSpent>(this, &Ledger::OnTokensSpent);
    VQ::Hear<Events::Meta::MetaSoftChanged>(this, &Ledger::OnTokensChanged);
    VQ::Hear<Events::SparrowTapped>(this, &Ledger::OnSparrowTapped);
  }

  // What he has too much; below zero what he lacks.
  Possessions Surplus() {
    Possessions surplus = Possessions::OfPlayer() - _shown - EarnedByPlay();
    // Nothing tells how many tokens the map's buildings and the sparrow have brought. All others are counted exactly.
    if (std::exchange(_hasOtherTokens, false) && surplus.Tokens > 0) _shown.Tokens += std::exchange(surplus.Tokens, 0);
    return surplus;
  }

  // The game ends with its windows as they are.
  void CountOpenWindows() {
    for (const engine::Object* root : engine::Scenes::Roots())
      for (const BaseWindow* each : root->GetAllBelow<BaseWindow>()) Count(*each);
    for (const PurchaseResult& each : Player<ShopController>().UntoldResults())
      if (each.Goods) _shown += Possessions::In(*each.Goods);
  }

 private:
  // The rewards of quests that have ended, of tiers that machines have reached, and of land.
  static Possessions EarnedByPlay() {
    auto& play = Player<GameplayController>();
    const auto& farm = Player<FarmController>();
    const auto& map = Player<MetaController>();
    Possessions all;
    const auto addTiers = [&](const auto& machine, int level) {
      for (const auto& tier : machine.Boosts)
        if (tier.UpgradeLevel <= level) all.Gems += tier.Hard;
    };
    for (LevelId id = play.CurLevelId(); id.IsValid(); id = play.GetPrevLevelId(id)) {
      const GameplayLevelState& level = *play.GetLevelState(id);
      for (const auto& quest : level.AllQuestStates)
        if (quest->RewardCollected) all += Possessions::In(*farm.GetQuestInfo(id, quest->QuestIndex)->RewardInfo);
      for (size_t field = 0; field < level.FieldStates.size(); ++field)
        addTiers(*farm.GetFieldInfo(static_cast<int>(field)), level.FieldStates[field]->UpgradeLevel);
      addTiers(farm.GetTruckInfo(), level.TruckState->UpgradeLevel);
      addTiers(farm.GetConveyorsInfo(), level.ConveyorsState->UpgradeLevel);
    }
    for (const ZoneState& zone : map.ZoneStates())
      if (const auto reward = map.GetZoneReward(zone.ZoneCoords); reward && zone.CurStatus == ZoneStatus::Opened)
        all += Possessions::In(*reward);
    return all;
  }

  void Count(const BaseWindow& window) {
    if (const auto* reward = dynamic_cast<const BaseRewardWindow*>(&window)) {
      _shown += Possessions::In(reward->Reward);
      if (reward->Source == AdPlaces::DeepLink) ++Presents;
    } else if (const auto* bought = dynamic_cast<const SuccessfulPurchaseWindow*>(&window)) {
      _shown += Possessions::In(bought->BoughtMoney);
      if (bought->BoughtRobot)
        ++_shown.Robots;
      else if (bought->BoughtMoney.IsEmpty())
        _shown.Boosters += AmountIn(bought->Text);
    }
  }
  // "Now yours: Rich harvest x3"
  static int AmountIn(const std::string& text) {
    const size_t sign = text.rfind(" x");
    return sign == std::string::npos ? 1 : std::stoi(text.substr(sign + 2));
  }

  void OnWindowHidden(const Events::Window_Hide& event) { Count(event.WindowController->Window()); }
  void OnGemsChanged(const Events::BalanceHardChanged& event) {
    _shown.Gems -= std::max(0, _gems - event.Hard);
    _gems = event.Hard;
  }
  void OnBoosterUsed() { --_shown.Boosters; }
  void OnRobotDismantled(const Events::RobotDecompiled& event) {
    --_shown.Robots;
    _shown.Tokens += event.Cash;
  }
  void OnTokensSpent(const Events::Meta::MetaSoftSpent& event) { _shown.Tokens -= event.SpentMetaSoft; }
  void OnTokensChanged() { _hasOtherTokens |= Player<GameplayController>().IsOnMeta(); }
  void OnSparrowTapped() { _hasOtherTokens = true; }

  Possessions _shown = Possessions::OfPlayer() - EarnedByPlay();  // and not spent yet
  int _gems = Possessions::OfPlayer().Gems;
  bool _hasOtherTokens = false;
};

}  // namespace Verdalis
