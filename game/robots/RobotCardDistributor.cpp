/*
 * Turns a number of cards into counts by kind. One allowed kind takes all cards, a single card is
 * drawn from a list of types, and several cards are spread over random selectable robots, with
 * regard to what each still needs.
 */
#include "game/robots/RobotCardDistributor.h"

#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/values/RandUtils.h"

namespace Verdalis {

RobotCardDistributor::Cards RobotCardDistributor::DistributeCards(int cardCount) const {
  return DistributeCards(cardCount, static_cast<int>(LevelTypes().size()), {});
}

RobotCardDistributor::Cards RobotCardDistributor::DistributeCards(
    int cardCount, int maxTypeCount, const std::vector<std::string>& alreadyUsedTypes) const {
  if (cardCount <= 0 || maxTypeCount <= 0) return {};
  if (maxTypeCount == 1) {
    auto robot = RandUtils::GetRandomItem(_robotsController.GetSelectableRobotStates());
    return robot ? Cards{{robot->Name, cardCount}} : Cards();
  }
  if (cardCount > 1) return DistributeEvenly(cardCount, maxTypeCount);
  // Once the allowed number of kinds is reached, the card goes to one of those, so that no further
  // kind is added. The list can't be empty then, as maxTypeCount is at least 2 here.
  bool isFull = static_cast<int>(alreadyUsedTypes.size()) >= maxTypeCount;
  return {{RandUtils::GetRandomItem(isFull ? alreadyUsedTypes : LevelTypes()), 1}};
}

std::vector<std::string> RobotCardDistributor::LevelTypes() const {
  return _farmController.GetFieldTypes(_gameplayController.CurLevelId());
}

// The same for all, a part by chance, and for none more than it needs. What is left goes to the first.
RobotCardDistributor::Cards RobotCardDistributor::DistributeEvenly(int cardCount, int maxTypeCount) const {
  auto robots = RandUtils::GetRandomUniqueItems(_robotsController.GetSelectableRobotStates(), maxTypeCount);
  int kinds = static_cast<int>(robots.size());
  if (kinds == 0) return {};
  // Dividing by 1.2 holds some cards back for chance: 10 cards for 3 kinds give a share of 2 and a
  // rest of 4.
  int share = static_cast<int>(static_cast<float>(cardCount) / (static_cast<float>(kinds) * 1.2F));
  int rest = cardCount - kinds * share;
  Cards cards;
  for (const auto& robot : robots) {
    int wanted = share + RandUtils::GetRandValue(0, static_cast<int>(static_cast<float>(rest) / 1.5F));
    int given = std::min(wanted, _robotsController.GetNeededMeta(_robotsController.GetRobotLevelsNum(robot->Name)));
    if (given > 0) cards.Set(robot->Name, given);
    // The rest pays for what goes beyond the share and gets back what a robot couldn't use: with
    // share 2 and rest 4, giving 3 leaves 3, giving 1 leaves 5.
    rest += share - std::max(given, 0);
  }
  // Restores the full total, even beyond the need of the first robot. If no robot needs a card,
  // the result stays empty.
  if (rest > 0 && !cards.IsEmpty()) cards.At(0).second += rest;
  return cards;
}

}  // namespace Verdalis
