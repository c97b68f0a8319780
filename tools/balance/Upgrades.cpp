// What somebody spends his coins on.
#include "game/values/FarmQuestKind.h"
#include "tools/balance/Somebody.h"

namespace Verdalis {
namespace {

using Place = RobotInstalledPlaceType;

struct Offer {
  SoftCurrency Price;
  Machine What;
};

bool IsMaxed(const FarmInfoProvider& info, const Machine& machine) {
  return info.GetUpgradeLevel(machine, false) + 1 >= info.GetMaxUpgradeLevel(machine);
}

std::vector<Offer> Offers(const FarmInfoProvider& info) {  // the cheapest one first
  std::vector<Machine> machines = {{Place::Truck}, {Place::Conveyor}};
  for (int field = 0; field < info.GetOpenFieldsNum(); ++field) machines.push_back({Place::Field, field});
  std::vector<Offer> offers;
  for (const Machine& each : machines)
    if (!IsMaxed(info, each)) offers.push_back({info.GetUpgradePrice(each, UpgradeSwitchState::X1).Price, each});
  std::ranges::stable_sort(offers, std::less(), &Offer::Price);
  return offers;
}

std::optional<Machine> CheapestField(const FarmInfoProvider& info) {
  for (const Offer& each : Offers(info))
    if (each.What.PlaceType == Place::Field) return each.What;
  return {};
}

bool Buy(Somebody& who, const Machine& machine) {
  if (IsMaxed(*who.Info, machine)) return false;
  const UpgradePriceInfo next = who.Info->GetUpgradePrice(machine, UpgradeSwitchState::X1);
  if (next.Level < 0 || who.Info->CurSoft() < next.Price) return false;
  if (!who.Scene->TryUpgradeSoft(machine, next.Level, next.Price)) return false;
  who.Busy(TapSeconds);
  return true;
}

std::optional<Machine> WantedByQuest(const Somebody& who) {
  for (const GlobalQuestIndex& index : who.Quests()) {
    if (who.Info->IsQuestCompleted(index)) return {};
    const auto quest = who.Info->GetQuestState(index);
    const Place machine = FarmQuestKind::Of(quest->QuestType).Upgrades;
    if (machine == Place::Truck || machine == Place::Conveyor || quest->QuestType == QuestType::UpgradeField)
      return Machine{machine, quest->FieldIndex};
    if (quest->QuestType == QuestType::SpendSoft && who.Who.What != Buys::Fields) return Offers(*who.Info).front().What;
    if (quest->QuestType == QuestType::UpgradeAnyField) return CheapestField(*who.Info);
  }
  return {};
}

// What another level of the field adds for its price
float Gain(const FarmInfoProvider& info, int field) {
  return static_cast<float>(info.GetCurFieldProductivityAtLevel(field, false)) /
         static_cast<float>(info.GetCurFieldUpgradeLevel(field, false) + 1) / info.GetCurFieldTime(field).Sec() /
         static_cast<float>(info.GetFieldUpgradePrice(field, UpgradeSwitchState::X1).Price);
}

// For what holds the farm up. Of the fields, the one that gives most for its price.
bool BuySensibly(Somebody& who) {
  const FarmInfoProvider& info = *who.Info;
  const auto minute = VQ::TimeDelta::FromMin(1);
  const SoftCurrency truck = info.GetTruckTimeWarpMoney(minute, 1, true),
                     conveyors = info.GetConveyorsTimeWarpMoney(minute, 1);
  SoftCurrency fields;
  for (int field = 0; field < info.GetOpenFieldsNum(); ++field)
    fields += info.GetFieldIncome(minute, field, info.GetCurFieldUpgradeLevel(field, true), false);
  if (truck <= fields && truck <= conveyors && !IsMaxed(info, {Place::Truck})) return Buy(who, {Place::Truck});
  if (conveyors <= fields && !IsMaxed(info, {Place::Conveyor})) return Buy(who, {Place::Conveyor});
  std::optional<int> best;
  for (int field = 0; field < info.GetOpenFieldsNum(); ++field)
    if (!IsMaxed(info, {Place::Field, field}) && (!best || Gain(info, field) > Gain(info, *best))) best = field;
  return best && Buy(who, {Place::Field, *best});
}

// Once at each look, whatever it brings
bool BuyOneOfEach(Somebody& who) {
  if (const auto wanted = WantedByQuest(who)) Buy(who, *wanted);
  for (const Offer& each : Offers(*who.Info)) Buy(who, each.What);
  return false;
}

bool BuyAtRandom(Somebody& who) {
  const std::vector<Offer> offers = Offers(*who.Info);
  return !offers.empty() && engine::Random::Int(0, 3) > 0 &&
         Buy(who, offers[static_cast<size_t>(engine::Random::Int(0, static_cast<int>(std::ssize(offers))))].What);
}

bool BuyDearest(Somebody& who) {
  std::vector<Offer> offers = Offers(*who.Info);
  std::ranges::reverse(offers);
  return std::ranges::any_of(offers, [&](const Offer& each) { return Buy(who, each.What); });
}

}  // namespace

bool CanUpgrade(const Somebody& who) {
  const std::vector<Offer> offers = Offers(*who.Info);
  return !offers.empty() && offers.front().Price <= who.Info->CurSoft();
}

bool Upgrade(Somebody& who) {
  const Buys what = who.Who.What;
  if (what == Buys::Dearest) return BuyDearest(who);
  if (what == Buys::AtRandom) return BuyAtRandom(who);
  if (what == Buys::Cheapest) return CanUpgrade(who) && Buy(who, Offers(*who.Info).front().What);
  if (what == Buys::OneOfEach) return BuyOneOfEach(who);
  if (const auto wanted = WantedByQuest(who); wanted && Buy(who, *wanted)) return true;
  if (what == Buys::Fields) {
    const auto field = CheapestField(*who.Info);
    return field && Buy(who, *field);
  }
  switch (what) {
    case Buys::Sensibly: return BuySensibly(who);
    case Buys::Field: return Buy(who, {Place::Field, 0});
    case Buys::Truck: return Buy(who, {Place::Truck});
    case Buys::Conveyors: return Buy(who, {Place::Conveyor});
    default: return false;
  }
}

}  // namespace Verdalis
