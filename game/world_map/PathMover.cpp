#include "game/world_map/PathMover.h"

namespace Verdalis {

void PathMover::WhenFirstFrame() {
  std::vector<engine::Vector3> way;
  for (const auto& each : Path) way.push_back(each->Position());
  if (way.size() < 2) return;
  const engine::Vector3 scale = Owner().LocalScale(), flipped{Flip ? -scale.X : scale.X, scale.Y, scale.Z};
  Owner().SetPosition(way.front());
  engine::Sequence round(*this);
  round.AppendCallback([this, scale] { Owner().SetLocalScale(scale); })
      .Append(MoveAlong(Owner(), way, Duration, PathType).SetEase(engine::Ease::Linear));
  if (MakeBackMove) {
    std::ranges::reverse(way);
    round.AppendCallback([this, flipped] { Owner().SetLocalScale(flipped); })
        .Append(MoveAlong(Owner(), way, Duration, PathType).SetEase(engine::Ease::Linear));
  }
  if (Sleep > 0)
    round.AppendCallback([this] { Owner().SetActive(false); }).AppendInterval(Sleep).AppendCallback([this] {
      Owner().SetActive(true);
    });
  round.SetDelay(StartDelay).SetLoops(-1);
}

}  // namespace Verdalis
