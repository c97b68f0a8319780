#include "game/ui/kit/ScrollMoveConstraint.h"

#include "engine/controls/ScrollArea.h"

namespace Verdalis {

void ScrollMoveConstraint::Describe(engine::Fields& f) {
  FIELDS(f, TopElasticLimit, BottomElasticLimit, LeftElasticLimit, RightElasticLimit)
}

void ScrollMoveConstraint::WhenFirstFrame() {
  Get<engine::ScrollArea>()->Changed.Add({this, &ScrollMoveConstraint::Hold});
}

void ScrollMoveConstraint::Hold() {
  auto& area = *Get<engine::ScrollArea>();
  const engine::Vector2 size = area.Content->Size(), position = area.Position();
  area.SetPosition({std::clamp(position.X, -LeftElasticLimit / size.X, 1 + RightElasticLimit / size.X),
                    std::clamp(position.Y, -BottomElasticLimit / size.Y, 1 + TopElasticLimit / size.Y)});
}

}  // namespace Verdalis
