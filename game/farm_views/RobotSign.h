#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

class WorkerGrip;

// Stands where no robot works while one in the paddock is free for it: a tap sends the best one there. Who hasn't
// been taught yet how to carry them doesn't see it.
class RobotSign final : public FarmView {
 public:
  engine::Handle<WorkerGrip> Grip;  // of that place
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Image> Mark;
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  std::string BestRobot() const;
  void Call();
};

}  // namespace Verdalis
