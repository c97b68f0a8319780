#include "game/shell/sprites/RobotCatalogues.h"

namespace Verdalis {

SpritePtr RobotAvatarsContainer::GetRobotAvatar(const std::string& robotName, int regionIndex) const {
  const Entry* robot = Avatars.Find(robotName);
  if (!robot) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, "Can't find avatar for the robot name: {0}", robotName);
    return Avatars.IsEmpty() ? nullptr : Avatars.At(0).second.Avatar;
  }
  const SpritePtr* here = robot->Overrides.Find(regionIndex);
  return here ? *here : robot->Avatar;
}

}  // namespace Verdalis
