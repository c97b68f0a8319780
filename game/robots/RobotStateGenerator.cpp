/*
 * Puts new robots together from random draws whose ranges, weights and ability steps come from the
 * controller. Both ways of making a robot meet in `Generate` and differ only in the function that
 * draws an ability's level: one weighs by the abilities taken in that tier, the other starts from
 * a fixed count and applies a bonus chance. The list of free names is the only state that changes
 * here, and `GenerateNamesList` fills it. The finished record goes to the caller; nothing here
 * adds it to the player's robots.
 */
#include "game/robots/RobotStateGenerator.h"

#include <cmath>

#include "framework/core/Guid.h"
#include "framework/log/Log.h"
#include "game/state/RobotsController.h"
#include "game/values/LogTags.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

// The result is an index into the weights, so the weight of 1 star yields level 0. An index past
// the end is capped at the last level.
int DrawAbilityLevel(const std::vector<float>& weights) {
  float drawn = RandUtils::GetRandValue(0.0F, RandUtils::GetTotalWeightOfCollection(weights));
  int highest = std::max(static_cast<int>(weights.size()) - 1, 0);
  return std::min(RandUtils::GetRandomWeightedElementIndex(weights, drawn), highest);
}

// Different ones out of the candidates. `atLevel` resolves the pick of that number.
template <class AtLevel>
IRobotStateGenerator::Abilities DrawAbilities(int amount, const std::vector<AbilityRangesInfo>& candidates,
                                              AtLevel atLevel) {
  IRobotStateGenerator::Abilities abilities;
  int pick = 0;
  // `pick` moves on even when no state could be created, so a failed first pick still leaves
  // number 1 to the second.
  for (const AbilityRangesInfo& ability : RandUtils::GetRandomUniqueItems(candidates, amount))
    if (auto state = AbilityStateFactory::CreateState(atLevel(ability, pick++))) abilities.push_back(std::move(state));
  return abilities;
}

}  // namespace

// Running it again is harmless: names that are listed or in use are refused.
void RobotStateGenerator::GenerateNamesList() {
  const RobotNameInfo& parts = _robotsController.NameParts();
  for (const std::string& prefix : parts.Prefixes)
    for (const std::string& body : parts.Bodies) ReturnNameToNameList(prefix + body);
}

// A robot must have left the controller before its name is returned, or `HasRobot` refuses it.
void RobotStateGenerator::ReturnNameToNameList(const std::string& name) {
  const auto has = [&name](const std::vector<std::string>& names) { return std::ranges::count(names, name) > 0; };
  // Robots of older games may have a name that is banned now.
  if (has(_namesList) || has(_robotsController.NameParts().BannedNames) || _robotsController.HasRobot(name)) return;
  _namesList.push_back(name);
}

std::shared_ptr<RobotState> RobotStateGenerator::GenerateRobotState(int level) {
  return Generate(level, [this](int tier) { return GetAbilityLevel(tier); });
}

std::shared_ptr<RobotState> RobotStateGenerator::GenerateRobotStateWithBonusChance(int level, float bonusChance) {
  return Generate(level, [=, this](int) { return GetAbilityLevelForShopRobot(bonusChance); });
}

IRobotStateGenerator::Abilities RobotStateGenerator::GenerateAbilityStatesForSelection(
    int abilitiesAmount, const std::vector<AbilityRangesInfo>& candidates, const RobotState& robotState) {
  // Tiers count from 0, so a robot with two abilities is offered candidates of tier 2, each with
  // its own draw of stars.
  int tier = static_cast<int>(robotState.AbilityStates.size());
  return DrawAbilities(abilitiesAmount, candidates, [&](const AbilityRangesInfo& ability, int) {
    return AbilityInfo(ability, GetAbilityLevel(tier), tier);
  });
}

std::shared_ptr<RobotState> RobotStateGenerator::Generate(int level,
                                                          const std::function<int(int tier)>& drawAbilityLevel) {
  // Checked before the name is drawn, so that a failure takes no name off the list.
  if (!_parts.IsLoaded()) {
    VQ::Log::TraceError(VerdalisLogTag::RobotStateGenerator, "Can't generate robot state - sprite setup not found");
    return nullptr;
  }
  auto robot = std::make_shared<RobotState>(FormRobotName());
  robot->Level = level;
  for (RobotPartType part :
       {RobotPartType::Head, RobotPartType::Body, RobotPartType::Decor, RobotPartType::Back, RobotPartType::Front})
    robot->RobotParts.Set(part, _parts.GetRobotViewPartByType(part));

  const RobotPropertiesInfo& properties = _robotsController.RobotProperties();
  auto draw = [](const FloatRange& range) { return RandUtils::GetRandValue(range.MinBonus, range.MaxBonus); };
  robot->Productivity = draw(properties.RobotProductivityPropertyInfo);
  robot->Speed = draw(properties.RobotSpeedPropertyInfo);
  // Productivity 6 at speed 2 gives income 3. The speed range must exclude 0.
  robot->Income = robot->Productivity / robot->Speed;

  // With steps at 1, 5 and 10, level 7 has reached two and gets abilities of tiers 0 and 1.
  auto abilities =
      std::ranges::count_if(_robotsController.RobotAbilityLevels(), [=](int each) { return each <= level; });
  robot->AddAbilities(DrawAbilities(
      static_cast<int>(abilities), _robotsController.RobotAbilitiesList(),
      [&](const AbilityRangesInfo& ability, int tier) { return AbilityInfo(ability, drawAbilityLevel(tier), tier); }));
  return robot;
}

std::string RobotStateGenerator::FormRobotName() {
  std::string name = RandUtils::GetRandomItem(_namesList);
  if (name.empty()) return VQ::NewGuid();
  TakeName(name);
  return name;
}

// The likeliest number of stars grows with what has been taken; the weights fall to 0 on both sides of it.
RobotStateGenerator::Weights RobotStateGenerator::CalculateWeightList(int takenAbilities) const {
  const AbilityChanceParametersInfo& chance = _robotsController.AbilityChanceParameters();
  int levels = _robotsController.MaxAbilityStarLevel();
  Weights weights;
  for (int stars = 1; stars <= levels; ++stars) {
    // The distance below comes down to |stars - taken / coefficient| / levels. With 5 levels,
    // coefficient 10 and 20 taken, 2 stars are at distance 0 and weigh 1; 5 stars are at 0.6 and
    // weigh 0.64 for a power of 2.
    float place = static_cast<float>(levels + stars) - static_cast<float>(takenAbilities) / chance.LengthCoefficient;
    float distance = std::fabs(1 - place / static_cast<float>(levels));
    weights.push_back(std::fmax(1 - std::pow(distance, chance.FormulaPower), 0.0F));
  }
  return weights;
}

int RobotStateGenerator::GetAbilityLevel(int tier) const {
  return DrawAbilityLevel(CalculateWeightList(_robotsController.GetTakenAbilitiesTiersAmount(tier)));
}

int RobotStateGenerator::GetAbilityLevelForShopRobot(float bonusChance) const {
  Weights weights = CalculateWeightList(_robotsController.AbilityChanceParameters().MaxAbilityWasTakenCounter);
  float total = RandUtils::GetTotalWeightOfCollection(weights);
  float cut = _robotsController.BonusChanceParameters().LengthCoefficient * bonusChance;
  // Shares of 0.25, 0.5 and 0.25 with a cut of 0.3 become 0, 0.2 and 0, so a higher bonus chance
  // favours the likeliest levels. The total is taken before the loop because the weights are
  // overwritten in it.
  for (float& weight : weights) weight = std::fmax(weight / total - cut, 0.0F);
  return DrawAbilityLevel(weights);
}

}  // namespace Verdalis
