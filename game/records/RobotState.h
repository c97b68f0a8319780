#pragma once

#include "game/records/AbilityStates.h"

namespace Verdalis {

ENUM(RobotPartType, Unknown = -1, Head, Body, Decor, Back, Front)

// A robot of the player, of a shop or of the fair. Shared by the collection, rewards and whoever shows it.
struct RobotState {
  std::string Name;  // unique
  int Level = 0;     // from 1
  float Speed = 0;
  float Income = 0;
  float Productivity = 0;
  int FairWins = 0;
  int RobotPoints = 0;                                        // at the fair; not saved
  engine::OrderedMap<RobotPartType, std::string> RobotParts;  // the names of its pictures
  std::vector<std::shared_ptr<BaseAbilityState>> AbilityStates;
  std::vector<std::shared_ptr<BaseAbilityState>> AbilityStatesForSelection;  // offered, one of them to be taken

  RobotState() = default;
  explicit RobotState(std::string name) : Name(std::move(name)) {}

  std::shared_ptr<BaseAbilityState> GetAbilityState(std::string_view abilityName) const;  // null without it
  // An ability that the robot has already is refused.
  bool AddAbilityState(std::shared_ptr<BaseAbilityState> state);
  void AddAbilities(const std::vector<std::shared_ptr<BaseAbilityState>>& states);
  std::string GetRobotPartId(RobotPartType partType) const;  // empty without it

  void Describe(engine::Fields& f);
  void Load(VQ::XmlNode node);
  void Save(VQ::XmlElement element) const;
};

}  // namespace Verdalis
