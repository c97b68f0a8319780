#include "game/ui/tutorial/HoleScreen.h"

#include "engine/base/Lists.h"
#include "engine/controls/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/frames/Ease.h"
#include "game/values/LogTags.h"

namespace Verdalis {

engine::Rect HoleScreen::Hole::Area() const {
  const engine::Vector2 half =
      IsSquare ? engine::Vector2{RadiusX, RadiusY} / 2 : engine::Vector2{RadiusX, RadiusY == 0 ? RadiusX : RadiusY};
  return {Center.X - half.X, Center.Y - half.Y, half.X * 2, half.Y * 2};
}

bool HoleScreen::Hole::Contains(engine::Vector2 worldPoint) const {
  const engine::Rect area = Area();
  if (!IsActive || area.Width <= 0 || area.Height <= 0) return false;
  const float x = (worldPoint.X - Center.X) / (area.Width / 2), y = (worldPoint.Y - Center.Y) / (area.Height / 2);
  return IsSquare ? std::abs(x) <= 1 && std::abs(y) <= 1 : x * x + y * y <= 1;
}

int HoleScreen::ShowHole(const Hole& hole) {
  const auto free = std::ranges::find(_holes, false, &Hole::IsActive);
  if (free == _holes.end()) {
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, this, "HoleScreen is at its full capacity");
    return -1;
  }
  *free = hole;
  free->IsActive = true;
  Get<HoleScreenGraphic>()->SetEnabled(true);
  return static_cast<int>(free - _holes.begin());
}

void HoleScreen::MoveHole(int index, const Hole& hole) {
  Hole& moved = _holes[static_cast<size_t>(index)];
  moved = hole;
  moved.IsActive = true;
}

void HoleScreen::HideHole(int index) {
  if (Hole* hole = engine::ItemAt(_holes, index)) {
    hole->IsActive = false;
    Get<HoleScreenGraphic>()->SetEnabled(IsActive());
  } else {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, this, "Invalid hole index '{0}'", index);
  }
}

void HoleScreen::HideAllHoles() {
  Reset();
  Get<HoleScreenGraphic>()->SetEnabled(false);
}

void HoleScreen::Reset() {
  for (Hole& each : _holes) each.IsActive = false;
  _alpha = CustomAlpha;
}

bool HoleScreen::IsActive() const { return std::ranges::any_of(_holes, &Hole::IsActive); }

// Only the touch itself is reported: a drag that leads out of a hole is none.
bool HoleScreen::Catches(engine::Vector2 screenPoint) {
  const engine::Vector2 point = engine::Camera::Main()->ToWorld(screenPoint);
  if (std::ranges::any_of(_holes, [&](const Hole& each) { return each.Contains(point); })) return false;
  if (engine::Input::IsPointerPressed()) OnTap.Fire(point);
  return true;
}

void HoleScreenGraphic::Describe(engine::Fields& f) {
  Graphic::Describe(f);
  FIELDS(f, RimColor)
}

void HoleScreenGraphic::WhenEnabled() {
  Graphic::WhenEnabled();
  _appearedAt = engine::Clock::SinceStart();
}

void HoleScreenGraphic::Draw(engine::Painter& painter) {
  constexpr double Seconds = 0.3;
  const HoleScreen& screen = *Get<HoleScreen>();
  if (screen.Alpha() <= 0) return;
  const float share =
      engine::Eased(engine::Ease::OutQuad, static_cast<float>((engine::Clock::SinceStart() - _appearedAt) / Seconds));
  std::vector<engine::Hole> holes;
  for (HoleScreen::Hole each : screen.Holes()) {
    if (!each.IsActive || each.RadiusX <= 0) continue;
    each.RadiusX *= 2 - share;
    each.RadiusY *= 2 - share;
    holes.push_back({each.Area(), !each.IsSquare});
  }
  engine::Color tint = Color;
  tint.A *= screen.Alpha() * share;
  engine::DrawTint(painter, Owner().ToWorld(), Bounds().LocalRect(), tint, holes);
  for (const engine::Hole& each : holes) DrawRim(painter, each);
}

// Bright at the edge of the hole, fading outwards.
void HoleScreenGraphic::DrawRim(engine::Painter& painter, const engine::Hole& hole) const {
  const float width = 34 + 12 * static_cast<float>(std::sin(engine::Clock::SinceStart() * 4));
  engine::Color faded = RimColor;
  faded.A = 0;
  std::vector<engine::Vertex> corners;
  std::vector<int> triangles;
  for (int i = 0; i < engine::Hole::Steps; ++i) {
    corners.push_back({hole.EdgeAt(i, 0), {}, RimColor});
    corners.push_back({hole.EdgeAt(i, width), {}, faded});
    const int inner = 2 * i, next = 2 * ((i + 1) % engine::Hole::Steps);
    triangles.insert(triangles.end(), {inner, inner + 1, next, next, inner + 1, next + 1});
  }
  painter.Draw(nullptr, corners, triangles);
}

}  // namespace Verdalis
