#pragma once

#include "game/farm/Conveyors.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/farm/Field.h"
#include "game/farm/IFarm.h"
#include "game/farm/Truck.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/MetaController.h"
#include "tests/game/robots/RobotsOnFarm.h"

namespace Verdalis {

// A farm with all its rules and machines. Fields grow 10 a level in 4 s, the truck carries 60 a level, the conveyors
// together 40 a level.
struct FarmLevel : RobotsOnFarm, IFarm {
  MetaConfig& MetaRules = Configs.Edit<MetaConfig>();
  BoostersController Boosters{*this, Defs};
  BalanceController Balance{*this};
  MetaController Meta{*this, Gameplay, Farm, *this};
  std::optional<FarmInfoProvider> Info;

  std::vector<std::unique_ptr<Field>> Fields;
  std::optional<Verdalis::Conveyors> Conveyors;
  std::optional<Verdalis::Truck> Truck;

  static VQ::TimeDelta Sec(float seconds) { return VQ::TimeDelta::FromSec(seconds); }
  template <class Machine, class... Tier>
  static void SetUp(Machine& machine, int productivity, const Tier&... tiers) {
    machine.InitUpgradePrice = 100;
    machine.UpgradePriceCoef = 1.15F;
    machine.MaxUpgradeLevel = 50;
    machine.InitProductivity = productivity;
    machine.Boosts = {tiers...};
  }

  explicit FarmLevel(int fields = 3) {
    FarmInfo& farm = FarmRules.FarmInfo;
    FarmLevelInfo& level = farm.Regions[0].Levels[0];
    level.CommonInfo.IncomeMultiplier = 1;
    level.Fields.resize(static_cast<size_t>(fields));
    farm.Fields.resize(static_cast<size_t>(fields));
    for (FarmFieldInfo& field : farm.Fields)
      SetUp(field, 10, FieldBoostInfo{{0, 1, Sec(4), 0}}, FieldBoostInfo{{9, 2, Sec(2), 1}});
    SetUp(farm.TruckInfo, 60, TruckBoostInfo{{0, 1, Sec(2), 0}, 0, Sec(1.5F)},
          TruckBoostInfo{{9, 2, Sec(2), 1}, 2, Sec(1)});
    SetUp(farm.ConveyorsInfo, 40, ConveyorsBoostInfo{{0, 1, Sec(2), 0}, 2}, ConveyorsBoostInfo{{9, 2, Sec(2), 1}, 3});
    DefsRules.CommonInfo.ConveyorsMovingTime = Sec(2);
    DefsRules.PriceBooster.SalePercent = 20;
    DefsRules.DeliveryBooster.Multiplier = 2;
    DefsRules.IncomeBooster.Multiplier = 2;
    DefsRules.SuperBarnBoosterInfo.BoosterMult = 3;
    Meta.Init();
    Info.emplace(Gameplay, Farm, Defs, Boosters, Balance, Robots, Meta);
  }

  // A robot, the farmer or nobody for each open field. Machines are built as when the level is entered.
  void Open(const std::vector<std::string>& workers) {
    for (const std::string& worker : workers)
      if (!worker.empty() && worker != "farmer") Add(worker);
    PutOnFields(workers);
    Build();
  }
  void Build() {
    Truck.reset();
    Conveyors.reset();
    Fields.clear();
    for (int index = 0; index < Info->GetOpenFieldsNum(); ++index)
      Fields.push_back(std::make_unique<Field>(index, Gameplay.GetCurFieldState(index), *Info));
    Conveyors.emplace(Gameplay.GetConveyorsState(First), *this, *Info);
    Truck.emplace(Gameplay.GetTruckState(First), *Info, *this, *Conveyors);
  }

  void Tick(float seconds) {
    for (const auto& field : Fields) field->Tick(seconds);
    Truck->Tick(seconds);
    Conveyors->Tick(seconds);
  }
  void Play(float seconds, float frame = 0.02F) {
    for (int frames = static_cast<int>(seconds / frame); frames > 0; --frames) Tick(frame);
  }
  // The same time, credited when the player comes back.
  void CatchUp(float seconds, int boosters = 1) {
    const std::vector<BoostedTimeDelta> times = {{boosters, Sec(seconds)}};
    for (const auto& field : Fields) field->Advance(times);
    Truck->Advance(times);
    AddMoney(Conveyors->Advance(times));
  }

  SoftCurrency Earned() { return Balance.CoreSoftBalanceController.GetSoft(First); }
  // Everything that has grown and is still there, sold or not.
  SoftCurrency Total() {
    SoftCurrency total = Earned() + Truck->Storage() + Conveyors->Storage();
    for (const auto& field : Fields) total += field->Storage();
    for (const auto& line : Conveyors->ConveyorLines()) total += line->BoxStorage();
    return total;
  }

  Field* GetField(int index) override {
    return index >= 0 && index < static_cast<int>(Fields.size()) ? Fields[static_cast<size_t>(index)].get() : nullptr;
  }
  void AddMoney(const SoftCurrency& money) override { Balance.CoreSoftBalanceController.AddSoft(First, money); }
};

}  // namespace Verdalis
