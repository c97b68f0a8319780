#include "game/shell/sprites/RobotLook.h"

#include "game/records/RobotState.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"

namespace Verdalis {

void Dress(engine::FigurePlayer& figure, const RobotState& robot) {
  std::vector<std::string> skins = {"tin"};  // for parts that are no longer made
  for (const auto& [type, part] : robot.RobotParts)
    if (figure.Figure->Skins.Has(part)) skins.push_back(part);
  if (robot.FairWins >= Player<RobotsController>().MaxRobotWins()) skins.push_back("champion");
  if (skins != figure.Skins()) figure.SetSkins(std::move(skins));
}

}  // namespace Verdalis
