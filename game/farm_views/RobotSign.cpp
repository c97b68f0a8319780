#include "game/farm_views/RobotSign.h"

#include "game/farm/BestRobot.h"
#include "game/farm_views/DraggableObjectManager.h"
#include "game/farm_views/WorkerGrip.h"
#include "game/records/RobotState.h"
#include "game/shell/sprites/RegionSpriteSetup.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

void RobotSign::Describe(engine::Fields& f) { FIELDS(f, Grip, Button, Mark) }

void RobotSign::Init() {
  Button->Clicked.Add({this, &RobotSign::Call});
  if (const auto region = RegionLook()) Mark->Sprite = region->MarkSprite;
}

void RobotSign::Refresh() {
  Button->Owner().SetActive(!Grip->Worker().IsRobot() && !BestRobot().empty() &&
                            !TutorialManager::IsScrollBlockerTutorialActive());
}

std::string RobotSign::BestRobot() const { return FindBestRobotFor({Grip->Place, Grip->FieldIndex}, Info()); }

void RobotSign::Call() {
  const std::string robot = BestRobot();
  if (!robot.empty()) Farm().Dragging->Place({robot, AreaType::Paddock}, Grip->Place, Grip->FieldIndex);
}

}  // namespace Verdalis
