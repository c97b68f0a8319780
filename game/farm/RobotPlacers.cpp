#include "game/farm/RobotPlacers.h"

#include "game/farm/FarmInfoProvider.h"
#include "game/farm/FarmNeighbours.h"
#include "game/farm/RobotsManager.h"

namespace Verdalis {

void FieldPlacer::PlaceObject(const DragSourceInfo& source, int endFieldIndex) {
  const WorkerName robot = _farmInfoProvider.GetCurFieldRobotName(endFieldIndex, false);
  if (robot == source.RobotName) return;
  if (robot.IsNobody() || source.RobotName.IsFarmer())
    _robotsManager.TryAutomateField(source.RobotName, endFieldIndex);
  else
    _windows.AskRobotReplace(endFieldIndex, source.RobotName);
}

void PaddockPlacer::PlaceObject(const DragSourceInfo& source, int) {
  if (source.Source != SupportedType()) _robotsManager.TryRemoveFromOldPlace(source.RobotName);
}

void FarmerChairPlacer::PlaceObject(const DragSourceInfo&, int) {
  if (_farmInfoProvider.HasNonAutomatedField()) return;
  _robotsManager.TryRemoveRobotFromField(_farmInfoProvider.GetRobotCurFieldIndex(WorkerName::Farmer()));
}

void ConveyorPlacer::PlaceObject(const DragSourceInfo& source, int) {
  if (source.Source != SupportedType()) _robotsManager.TryAutomateConveyor(source.RobotName);
}

void TruckPlacer::PlaceObject(const DragSourceInfo& source, int) {
  if (source.Source != SupportedType()) _robotsManager.TryAutomateTruck(source.RobotName);
}

}  // namespace Verdalis
