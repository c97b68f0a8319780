#include "game/ui/kit/WorkerLook.h"

#include "game/state/GameState.h"
#include "game/state/RobotsController.h"

namespace Verdalis {

void DressAs(engine::FigurePlayer& figure, const RobotState& robot) {
  std::vector<std::string> skins;
  for (const auto& [type, part] : robot.RobotParts)
    if (figure.Figure && figure.Figure->Skins.Has(part)) skins.push_back(part);
  if (figure.Skins() != skins) figure.SetSkins(std::move(skins));
}

void DressAs(engine::FigurePlayer& figure, const std::string& workerName) {
  if (auto robot = Player<RobotsController>().GetRobotState(workerName))
    DressAs(figure, *robot);
  else if (figure.Skins() != std::vector<std::string>{"farmer"})
    figure.SetSkins({"farmer"});
}

}  // namespace Verdalis
