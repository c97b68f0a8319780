#pragma once

#include <string>

#include "engine/drawing/Figure.h"

namespace Verdalis {

struct RobotState;

// Dresses a figure as one of the player's robots, or as the farmer.
void DressAs(engine::FigurePlayer& figure, const std::string& workerName);
void DressAs(engine::FigurePlayer& figure, const RobotState& robot);

}  // namespace Verdalis
