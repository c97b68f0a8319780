#include "game/world_map/PathMover.h"

namespace Verdalis {

void PathMover::WhenEnabled() {
  if (PlayOnEnable) PlayWithDelay();
}

void PathMover::WhenFirstFrame() {
  if (PlayOnStart) PlayWithDelay();
}

void PathMover::Reset() { _run.Kill(); }

void PathMover::PlayWithDelay() {
  if (StartDelay <= 0) return Play();
  Reset();
  _run = engine::Sequence(*this).AppendInterval(StartDelay).AppendCallback([this] { Play(); });
}

void PathMover::DisableFor(float seconds) {
  if (seconds <= 0) return;
  _run.AppendCallback([this] { Owner().SetActive(false); }).AppendInterval(seconds).AppendCallback([this] {
    Owner().SetActive(true);
  });
}

void PathMover::Play(std::function<void()> whenDone) {
  Reset();
  if (Path.empty()) return;
  if (TeleportToStart) Owner().SetPosition(Path.front()->Position());
  const auto space = Local ? engine::Space::Local : engine::Space::World;
  const engine::Vector3 scale = Owner().LocalScale(), flipped{-scale.X, scale.Y, scale.Z};
  std::vector<engine::Vector3> way;
  for (const auto& each : Path) way.push_back(Local ? each->LocalPosition() : each->Position());

  _run = engine::Sequence(*this);
  DisableFor(Delay);
  _run.AppendCallback([this, scale] {
    if (Flip) Owner().SetLocalScale(scale);
    OnReplay.Fire();
  });
  _run.Append(MoveAlong(Owner(), way, Duration, PathType, space).SetEase(engine::Ease::Linear));
  const float turn = way.size() == 2 ? Duration : Duration / static_cast<float>(way.size());
  for (size_t i = 1; ApplyRotation && i < way.size(); ++i) {
    const engine::Vector3 degrees = Local ? Path[i]->LocalRotation() : Path[i]->Rotation();
    _run.Insert(static_cast<float>(i - 1) * turn, RotateTo(Owner(), degrees, turn, engine::Turn::ShortestWay, space));
  }
  if (Flip) _run.AppendCallback([this, flipped] { Owner().SetLocalScale(flipped); });
  if (MakeBackMove) {
    std::ranges::reverse(way);
    _run.Append(MoveAlong(Owner(), way, Duration, PathType, space).SetEase(engine::Ease::Linear));
  }
  DisableFor(Sleep);
  if (whenDone) _run.AppendCallback(std::move(whenDone));
  if (Looped) _run.SetLoops(-1);
}

}  // namespace Verdalis
