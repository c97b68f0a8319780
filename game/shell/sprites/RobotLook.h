#pragma once

namespace engine {
class FigurePlayer;
}

namespace Verdalis {

struct RobotState;

// Dresses the figure "Robot" as that robot. Champions wear a crown and a cape over their own parts.
void Dress(engine::FigurePlayer& figure, const RobotState& robot);

}  // namespace Verdalis
