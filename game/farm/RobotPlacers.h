// What happens to a worker that the player drops somewhere on the farm. One class for each kind of place.
#pragma once

#include "game/values/Kinds.h"
#include "game/values/WorkerName.h"

namespace Verdalis {

class FarmInfoProvider;
class IFarmWindows;
class RobotsManager;

// A drag: who is carried, and from where.
struct DragSourceInfo {
  WorkerName RobotName;
  AreaType Source = AreaType::Unknown;
  int FieldIndex = 0;  // when he comes from a field
};

class IPlacer {
 public:
  virtual ~IPlacer() = default;
  virtual AreaType SupportedType() const = 0;                                     // where it places
  virtual void PlaceObject(const DragSourceInfo& source, int endFieldIndex) = 0;  // -1 unless it ends on a field
};

template <AreaType Type>
class RobotPlacer : public IPlacer {
 public:
  explicit RobotPlacer(RobotsManager& robotsManager) : _robotsManager(robotsManager) {}
  AreaType SupportedType() const final { return Type; }

 protected:
  RobotsManager& _robotsManager;
};

// A robot takes the farmer's place at once, that of another robot when the player agrees.
class FieldPlacer final : public RobotPlacer<AreaType::Field> {
 public:
  FieldPlacer(RobotsManager& robotsManager, IFarmWindows& windows, const FarmInfoProvider& farmInfoProvider)
      : RobotPlacer(robotsManager), _windows(windows), _farmInfoProvider(farmInfoProvider) {}
  void PlaceObject(const DragSourceInfo& source, int endFieldIndex) override;

 private:
  IFarmWindows& _windows;
  const FarmInfoProvider& _farmInfoProvider;
};

class PaddockPlacer final : public RobotPlacer<AreaType::Paddock> {
 public:
  using RobotPlacer::RobotPlacer;
  void PlaceObject(const DragSourceInfo& source, int endFieldIndex) override;
};

// The farmer may rest as long as no other field waits for him. He is carried back to his work.
class FarmerChairPlacer final : public RobotPlacer<AreaType::FarmerRestPlace> {
 public:
  FarmerChairPlacer(RobotsManager& robotsManager, const FarmInfoProvider& farmInfoProvider)
      : RobotPlacer(robotsManager), _farmInfoProvider(farmInfoProvider) {}
  void PlaceObject(const DragSourceInfo& source, int endFieldIndex) override;

 private:
  const FarmInfoProvider& _farmInfoProvider;
};

class ConveyorPlacer final : public RobotPlacer<AreaType::Conveyor> {
 public:
  using RobotPlacer::RobotPlacer;
  void PlaceObject(const DragSourceInfo& source, int endFieldIndex) override;
};

class TruckPlacer final : public RobotPlacer<AreaType::Truck> {
 public:
  using RobotPlacer::RobotPlacer;
  void PlaceObject(const DragSourceInfo& source, int endFieldIndex) override;
};

}  // namespace Verdalis
