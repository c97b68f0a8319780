#pragma once

#include "game/robots/RobotStateGenerator.h"
#include "game/values/GamePlaces.h"
#include "tests/game/farm/FarmWorld.h"
#include "tests/game/state/ShippedConfigs.h"

namespace Verdalis {

// The game as it is shipped, and somebody who plays it: every now and then he taps whatever can be tapped, and buys
// what a quest asks for or what holds the farm up. He is never away, and sees no windows.
struct PlayedLevel : FarmWorld, IRobotParts {
  ShippedConfigs Configs;
  float Seconds = 0;               // played since the level began
  std::vector<float> LevelsEnded;  // when
  std::vector<float> Sales;

  PlayedLevel() { Start(); }
  ~PlayedLevel() override { Stop(); }

  void Start() {
    FarmWorld::Start({Configs, VQ::EngineContext::Instance(), [this](const RobotsController& robots) {
                        return std::make_unique<RobotStateGenerator>(robots, *this);
                      }});
    Enter();
  }

  // Until so many levels have ended, or the time is up.
  void Play(size_t levels, float atMostSeconds, float pause = 1.5F) {
    constexpr float FrameSeconds = 0.05F;
    int framesToTap = static_cast<int>(pause / FrameSeconds);
    for (int frame = 1; LevelsEnded.size() < levels && static_cast<float>(frame) * FrameSeconds < atMostSeconds;
         ++frame) {
      Frame(FrameSeconds);
      Seconds += FrameSeconds;
      if (frame % framesToTap == 0) Act();
    }
  }

  void Act() {
    int openFields = Info->GetOpenFieldsNum();
    for (const GlobalQuestIndex& quest : Scene->FarmQuestsManager().GetActiveQuestsIndexes())
      if (Info->IsQuestCompleted(quest)) Scene->FarmQuestsManager().TryEndQuest(quest, false, nullptr);
    if (openFields < Info->GetFieldsNum() && Info->GetRemainingQuestsCountOnField({QuestGroup::Field, openFields}) == 0)
      Scene->TryOpenFieldSoft(openFields);
    for (const auto& robot : Info->GetAvailableToSelectRobots())
      for (int field = 0; field < Info->GetOpenFieldsNum(); ++field)
        if (!Info->IsFieldAutomated(field)) {
          Scene->RobotsManager().TryAutomateField(robot->Name, field);
          break;
        }
    for (int field = 0; field < Info->GetOpenFieldsNum(); ++field)
      if (Info->IsFarmerOnField(field)) Scene->GetField(field)->TryStart();
    while (BuyForQuest() || BuyForBottleneck()) {
    }
    if (Info->CanEndLevel()) EndLevel();
  }

  bool BuyField(int field) {
    UpgradePriceInfo next = Info->GetFieldUpgradePrice(field, UpgradeSwitchState::X1);
    return next.Level >= 0 && Scene->TryUpgradeFieldSoft(field, next.Level, next.Price);
  }
  bool BuyTruck() {
    UpgradePriceInfo next = Info->GetTruckUpgradePrice(UpgradeSwitchState::X1);
    return next.Level >= 0 && Scene->TryUpgradeTruckSoft(next.Level, next.Price);
  }
  bool BuyConveyors() {
    UpgradePriceInfo next = Info->GetConveyorsUpgradePrice(UpgradeSwitchState::X1);
    return next.Level >= 0 && Scene->TryUpgradeConveyorSoft(next.Level, next.Price);
  }
  bool BuyForQuest() {
    for (const GlobalQuestIndex& quest : Scene->FarmQuestsManager().GetActiveQuestsIndexes()) {
      auto info = Info->GetQuestInfo(quest);
      if (Info->IsQuestCompleted(quest)) return false;
      if (info->QuestType == QuestType::UpgradeField) return BuyField(Info->GetFieldIndex(info->FieldType));
      if (info->QuestType == QuestType::UpgradeTruck) return BuyTruck();
      if (info->QuestType == QuestType::UpgradeConveyor) return BuyConveyors();
    }
    return false;
  }
  bool BuyForBottleneck() {
    auto minute = VQ::TimeDelta::FromMin(1);
    SoftCurrency fields = Info->GetTotalFieldProductivity(minute);
    SoftCurrency truck = Info->GetTruckTimeWarpMoney(minute, 1, true);
    SoftCurrency conveyors = Info->GetConveyorsTimeWarpMoney(minute, 1);
    if (truck <= fields && truck <= conveyors) return BuyTruck();
    if (conveyors <= fields) return BuyConveyors();
    // The field that gives most for its price
    int best = 0;
    float bestValue = 0;
    for (int field = 0; field < Info->GetOpenFieldsNum(); ++field) {
      float price = static_cast<float>(Info->GetFieldUpgradePrice(field, UpgradeSwitchState::X1).Price);
      float level = static_cast<float>(Info->GetCurFieldUpgradeLevel(field, false) + 1);
      float value = static_cast<float>(Info->GetCurFieldProductivityAtLevel(field, false)) / level /
                    Info->GetCurFieldTime(field).Sec() / price;
      if (price > 0 && value > bestValue) {
        best = field;
        bestValue = value;
      }
    }
    return BuyField(best);
  }
  void EndLevel() {
    std::shared_ptr<const RewardInfo> reward = Info->GetCurLevelCompleteReward();
    Scene->CollectReward(*reward, GamePlaces::LevelComplete);
    Scene->TryEndLevel(reward.get());
    LevelsEnded.push_back(std::exchange(Seconds, 0));
    for (int frame = 0; frame < 40; ++frame) Frame(0.05F);  // the next scene takes a while
    Enter();
  }

  void SendSoftAddedEvent(const LevelId&, const SoftCurrency&) override { Sales.push_back(Seconds); }
  bool IsLoaded() const override { return true; }
  std::string GetRobotViewPartByType(RobotPartType) const override { return "part"; }
};

}  // namespace Verdalis
