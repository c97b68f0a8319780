#include "engine/controls/ScrollArea.h"

#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"

namespace engine {
namespace {

constexpr float SpringRate = 20;     // a second: how fast the content comes back
constexpr float SpeedKept = 0.135f;  // of its inertia after a second
constexpr float SpeedMemory = 10;    // a second: how much the hand's last movement counts
constexpr float Rest = 1;            // units a second that nobody sees

struct Motion {
  float Place = 0, Speed = 0;
};

// From a place beyond the edge back to it, as a spring that doesn't swing: the same in one long frame as in many.
Motion SpringBack(Motion from, float seconds) {
  float pull = from.Speed + SpringRate * from.Place, left = std::exp(-SpringRate * seconds);
  Motion to{(from.Place + pull * seconds) * left, (from.Speed - pull * SpringRate * seconds) * left};
  return std::abs(to.Place) < 0.1f && std::abs(to.Speed) < Rest ? Motion() : to;
}

Motion Glide(float speed, float seconds) {
  float kept = std::pow(SpeedKept, seconds);
  return {speed * (kept - 1) / std::log(SpeedKept), std::abs(speed * kept) < Rest ? 0 : speed * kept};
}

// Beyond the edge the content follows the finger less and less, at most by the length of the view.
float Stretch(float excess, float length) {
  return length <= 0 ? 0 : std::copysign((1 - 1 / (std::abs(excess) * 0.55f / length + 1)) * length, excess);
}

constexpr float Vector2::*Axes[] = {&Vector2::X, &Vector2::Y};

}  // namespace

Vector2 ScrollArea::Sizes::Excess() const {
  Vector2 excess;
  for (auto axis : Axes) {
    float before = Content.Min().*axis - View.Min().*axis, behind = Content.Max().*axis - View.Max().*axis;
    excess.*axis = before > 0 ? before : std::min(behind, 0.0f);
  }
  return excess;
}

Matrix ScrollArea::FromContentParent() const {
  Matrix toView;
  for (const Object* each = Content->Owner().Parent(); each && each != &Owner(); each = each->Parent())
    toView = each->ToParent() * toView;
  return toView;
}

ScrollArea::Sizes ScrollArea::Measure() const {
  Rect view = Layout::Of(&Owner())->LocalRect();
  if (!Content) return {view, view};  // destroyed: there is nothing to scroll
  Rect rect = Content->LocalRect();
  Matrix toView = FromContentParent() * Content->Owner().ToParent();
  auto [left, right] = std::minmax({toView.Apply(rect.Min()).X, toView.Apply(rect.Max()).X});
  auto [bottom, top] = std::minmax({toView.Apply(rect.Min()).Y, toView.Apply(rect.Max()).Y});
  // A smaller content takes the whole view, in which its pivot says where it rests.
  float spareWidth = std::max(0.0f, view.Width - (right - left)),
        spareHeight = std::max(0.0f, view.Height - (top - bottom));
  return {view,
          {left - spareWidth * Content->Pivot().X, bottom - spareHeight * Content->Pivot().Y, right - left + spareWidth,
           top - bottom + spareHeight}};
}

void ScrollArea::MoveBy(Vector2 way) {
  if (way == Vector2() || !Content) return;
  Content->SetAnchoredPosition(Content->AnchoredPosition() + FromContentParent().Inverse().ApplyToDirection(way));
}

Vector2 ScrollArea::Position() const {
  Sizes sizes = Measure();
  Vector2 position, hidden = sizes.Content.Size() - sizes.View.Size(), way = sizes.View.Min() - sizes.Content.Min();
  for (auto axis : Axes) position.*axis = hidden.*axis > 0 ? way.*axis / (hidden.*axis) : way.*axis > 0 ? 1.0f : 0.0f;
  return position;
}

void ScrollArea::SetPosition(Vector2 position) {
  Sizes sizes = Measure();
  Vector2 hidden = sizes.Content.Size() - sizes.View.Size();
  Vector2 way = sizes.View.Min() - position * hidden - sizes.Content.Min();
  for (auto axis : Axes)
    if (std::abs(way.*axis) > 0.01f)
      _speed.*axis = 0;  // else its inertia would carry it on from there
    else
      way.*axis = 0;
  MoveBy(way);
}

Vector2 ScrollArea::ToView(Vector2 screenPoint) const {
  const Camera* camera = Canvas::CameraOf(Owner());
  return camera ? Layout::Of(&Owner())->ToLocal(camera->ToWorld(screenPoint)) : Vector2();
}

void ScrollArea::OnBeginDrag(PointerEvent& event) {
  StopMoving();
  _isDragged = true;
  _grip = ToView(event.Position);
  _gripped = Measure().Content.Min();
}

void ScrollArea::OnDrag(PointerEvent& event) {
  if (!_isDragged) return;
  Sizes sizes = Measure();
  Vector2 way = _gripped + ToView(event.Position) - _grip - sizes.Content.Min();
  way = {Horizontal ? way.X : 0, Vertical ? way.Y : 0};
  sizes.Content.X += way.X;
  sizes.Content.Y += way.Y;
  Vector2 excess = sizes.Excess();
  for (auto axis : Axes)
    if (way.*axis != 0) way.*axis += Stretch(excess.*axis, sizes.View.Size().*axis) - excess.*axis;
  MoveBy(way);
}

void ScrollArea::OnEndDrag(PointerEvent&) { _isDragged = false; }

// Nobody can aim at what rolls by.
bool ScrollArea::OnHold() {
  constexpr float Slow = 300;  // units a second
  const bool wasRolling = _speed.Length() > Slow;
  StopMoving();
  return wasRolling;
}

void ScrollArea::OnWheel(float notches) {
  constexpr float Notch = 0.12f;  // of the view
  if (_isDragged || (!Horizontal && !Vertical)) return;
  StopMoving();
  const Sizes sizes = Measure();
  const auto axis = Vertical ? &Vector2::Y : &Vector2::X;  // turned away from the hand, it shows what is above or left
  Vector2 way;
  way.*axis = std::clamp((Vertical ? -notches : notches) * Notch * sizes.View.Size().*axis,
                         std::min(sizes.View.Max().*axis - sizes.Content.Max().*axis, 0.0f),
                         std::max(sizes.View.Min().*axis - sizes.Content.Min().*axis, 0.0f));
  MoveBy(way);
}

void ScrollArea::WhenCreated() { Layout::MakeFor(Owner()); }

void ScrollArea::WhenDisabled() {
  StopMoving();
  _isDragged = false;
}

void ScrollArea::WhenFirstFrame() { _last = Measure(); }

void ScrollArea::WhenLateUpdated() {
  float seconds = Clock::UnscaledFrameSeconds();
  if (seconds <= 0) return;
  Sizes sizes = Measure();
  if (_isDragged) {
    Vector2 speed = (sizes.Content.Min() - _last.Content.Min()) / seconds;
    _speed = HasInertia ? Lerp(_speed, speed, std::min(1.0f, SpeedMemory * seconds)) : Vector2();
  } else {
    MoveBy(Coast(sizes.Excess(), seconds));
  }
  if (!Stretches) StopAtEnds();
  sizes = Measure();
  if (!(std::exchange(_last, sizes) == sizes)) Changed.Fire(Position());
}

void ScrollArea::StopAtEnds() {
  const Vector2 excess = Measure().Excess();
  for (auto axis : Axes)
    if (excess.*axis != 0) _speed.*axis = 0;
  MoveBy(-excess);
}

Vector2 ScrollArea::Coast(Vector2 excess, float seconds) {
  Vector2 way;
  for (auto axis : Axes) {
    Motion motion;
    if (!(axis == &Vector2::X ? Horizontal : Vertical))
      excess.*axis = 0;
    else if (excess.*axis != 0)
      motion = SpringBack({excess.*axis, _speed.*axis}, seconds);
    else if (HasInertia && _speed.*axis != 0)
      motion = Glide(_speed.*axis, seconds);
    way.*axis = motion.Place - excess.*axis;
    _speed.*axis = motion.Speed;
  }
  return way;
}

Rect ScrollArea::ClipRect() const {
  constexpr float everything = 1e6f;
  return Clips ? Layout::Of(&Owner())->LocalRect() : Rect{-everything, -everything, 2 * everything, 2 * everything};
}

void ScrollArea::Describe(Fields& f) { FIELDS(f, Content, Horizontal, Vertical, HasInertia, Clips, Stretches) }

}  // namespace engine
