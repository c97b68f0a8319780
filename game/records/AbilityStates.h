// What a robot's abilities save: one record for each ability, with the values that it had at its star level.
#pragma once

#include <memory>

#include "framework/xml/XmlNode.h"
#include "game/configs/RobotsConfig.h"
#include "game/records/AbilityKinds.h"

namespace Verdalis {

// Where a robot works.
struct RobotInstalledPlace {
  RobotInstalledPlaceType PlaceType = RobotInstalledPlaceType::Unknown;
  int FieldIndex = 0;
  bool operator==(const RobotInstalledPlace&) const = default;
  void Describe(engine::Fields& f);
};
// A field, the truck or the conveyors: told by the place that a robot has there.
using Machine = RobotInstalledPlace;

// A configured ability at one star level. A list that is too short gives its last value.
class AbilityInfo {
 public:
  AbilityInfo(const AbilityRangesInfo& ranges, int abilityLevel, int abilityTier);

  std::string Name;
  int Level = 0;
  int Tier = 0;
  std::vector<AbilityType> AbilityTypes;

  // Zero, and an error in the log, for what is not configured.
  int GetIntValue(const std::string& valueKey) const { return Get(_intParams, valueKey); }
  float GetFloatValue(const std::string& valueKey) const { return Get(_floatParams, valueKey); }
  VQ::TimeDelta GetTimeDeltaValue(const std::string& valueKey) const { return Get(_timeDeltaParams, valueKey); }

 private:
  template <class T>
  static T Get(const engine::OrderedMap<std::string, T>& values, const std::string& key);

  engine::OrderedMap<std::string, int> _intParams;
  engine::OrderedMap<std::string, float> _floatParams;
  engine::OrderedMap<std::string, VQ::TimeDelta> _timeDeltaParams;
};

// Shared by the robot and its living ability, which reads its values here and writes its progress.
struct BaseAbilityState {
  std::string Name;
  int Tier = 0;   // how many abilities the robot had before this one
  int Level = 0;  // from 0; the player sees one star more
  std::vector<Verdalis::AbilityType> AbilityTypes;

  virtual ~BaseAbilityState() = default;
  // The values that the configuration gives for each level, under the names that they have there.
  virtual void DescribeParameters(engine::Fields&) {}
  virtual void Describe(engine::Fields& f);
  void Load(const AbilityInfo& info);
  std::string ToString() const;  // the name and the parameters, each on its line
};

struct FloatOneParameterState : BaseAbilityState {
  float Parameter = 1;
  void DescribeParameters(engine::Fields& f) override;
};

struct IntOneParameterState : BaseAbilityState {
  int Parameter = 0;
  void DescribeParameters(engine::Fields& f) override;
};

struct TimedUpgradeState : BaseAbilityState {
  int Parameter = 0;                                                 // levels
  VQ::TimeDelta Period = VQ::TimeDelta::FromMsLong(2147483648'000);  // for ever
  float NormalizedProgress = 0;
  RobotInstalledPlace Place;
  void DescribeParameters(engine::Fields& f) override;
  void Describe(engine::Fields& f) override;
};

struct UpgradeOnPlaceState : BaseAbilityState {
  int Parameter = 0;  // levels
  bool IsUsed = false;
  void DescribeParameters(engine::Fields& f) override;
  void Describe(engine::Fields& f) override;
};

// Both boosts take the ability's one value.
struct SpeedAndIncomeBoostState : BaseAbilityState {
  FloatOneParameterState SpeedState, IncomeState;
  void DescribeParameters(engine::Fields& f) override;
};

// Makes the state that an ability needs. Null, and an error in the log, for an ability that the game doesn't have.
class AbilityStateFactory {
 public:
  static std::shared_ptr<BaseAbilityState> CreateState(const AbilityInfo& abilityInfo);
  static std::shared_ptr<BaseAbilityState> CreateState(VQ::XmlNode root);  // only with its name: load it from the node
  template <class T>
  static std::shared_ptr<T> CreateState(const AbilityInfo& abilityInfo) {
    return std::dynamic_pointer_cast<T>(CreateState(abilityInfo));
  }
};

}  // namespace Verdalis
