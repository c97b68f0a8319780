// What a reward grants. Configured, made by code, and saved while it waits to be collected.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/TimeDelta.h"
#include "framework/xml/XmlNode.h"
#include "game/values/Kinds.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct RobotState;

struct BoosterRewardInfo {
  BoosterType Type = BoosterType::Unknown;
  int Amount = 0;
  void Describe(engine::Fields& f);
};

// A building of the world map for the player's storage.
struct MetaBuildingInfo {
  std::string Type;
  int Level = 1;  // from 0; files count from 1, which is what a new one has until it is read
  int Amount = 1;

  void Describe(engine::Fields& f);
  void OnAfterParsing() { Level = std::max(Level, 0) - 1; }
  void Load(VQ::XmlNode node);
  void Save(VQ::XmlElement element) const;
};

// Robots that are made when the reward is collected.
struct RandomRobotInfo {
  int Amount = 0;
  int Level = 0;
  float BonusChance = 0;  // of better abilities
  void Describe(engine::Fields& f);
};

// Copies share the ready robots. One that comes from a configuration is constant: change a copy.
struct RewardInfo {
  SoftCurrency Soft;
  SoftCurrency MetaSoft;
  int Hard = 0;
  VQ::TimeDelta TimeSoft;  // shown, not granted
  std::vector<BoosterRewardInfo> Boosters;
  std::vector<MetaBuildingInfo> MetaBuildings;
  std::vector<std::shared_ptr<RobotState>> RobotStates;  // ready ones; never configured or saved
  std::vector<RandomRobotInfo> RandomRobotInfos;
  bool SuperBarn = false;

  bool IsEmpty() const;  // it grants nothing
  // Money, boosters and buildings so many times; the robots, the span of income and the super barn once.
  RewardInfo MultiplyAllItems(int multiplier) const;
  static void Accumulate(RewardInfo& reward, const RewardInfo& other);
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
