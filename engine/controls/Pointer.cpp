#include "engine/controls/Pointer.h"

#include "engine/controls/Control.h"
#include "engine/controls/Graphic.h"
#include "engine/controls/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"

namespace engine {

Vector2 PointerEvent::WorldPosition() const {
  const Camera* camera = Camera::Main();
  return camera ? camera->ToWorld(Position) : Position;
}

namespace Pointer {
namespace {

constexpr float DragThreshold = 10, SamePlace = 40;  // pixels of a screen of 540 x 960
// Seconds: nobody reacts sooner to what he sees; a quick tap was meant with the last one, for so long at most; and who
// has seen a price rests before he pays it.
constexpr double Reaction = 0.2, DoubleClick = 0.35, Surprise = 1, Rest = 1;
constexpr double Never = -1e9;
constexpr Vector2 Nowhere{-1e9F, -1e9F};

struct State {
  PointerEvent Event;
  Handle<Object> Clicked;            // gets the click if the finger lifts above it
  Handle<Object> Entered, Exitable;  // who was told of the enter, and who hears of the exit
  bool IsDown = false, IsDragging = false;
  Handle<Object> Selected;
  // The last tap that counted: where, and on what; and when the last one of all ended, in seconds since the start
  Vector2 Place = Nowhere;
  Handle<Object> Target;
  bool HadTarget = false;  // it may be destroyed since
  double AimedAt = Never, LiftedAt = Never, NewsAt = Never;
  bool WasBlind = false;
};

State& Now() {
  static State state;
  return state;
}

// On a sharp screen a finger passes more pixels of the same picture.
float Sharpness() {
  const Vector2 screen = Screen::Size();
  return std::min(screen.X / 540, screen.Y / 960);
}

template <class H>
void SendTo(const Handle<Object>& to, void (H::*handle)(PointerEvent&)) {
  if (to) Send(*to, handle, Now().Event);
}

void Hover(Object* hit) {
  State& now = Now();
  Handle<Object> entered = HandlerOf<PointerEnterHandler>(hit), exitable = HandlerOf<PointerExitHandler>(hit);
  if (Handle<Object> left = std::exchange(now.Exitable, exitable); !(left == exitable))
    SendTo(left, &PointerExitHandler::OnPointerExit);
  if (!(std::exchange(now.Entered, entered) == entered)) SendTo(entered, &PointerEnterHandler::OnPointerEnter);
}

Object* TopmostAt(Vector2 screenPoint) {
  const std::vector<Graphic*> hits = Graphic::AllAt(screenPoint);
  return hits.empty() ? nullptr : &hits.front()->Owner();
}

// Who hears a tap there, or what lies there and hears of the finger in its own way, as the map does.
Object* HearerOf(Object* hit) {
  Object* handler = HandlerOf<ClickHandler>(hit);
  return handler ? handler : hit;
}

// Something else is now where he has tapped last.
bool IsAfterWhatIsGone() {
  const State& now = Now();
  const bool isDestroyed = now.HadTarget && !now.Target;
  const auto isGoneFrom = [&](Object* hit) { return isDestroyed || HearerOf(hit) != now.Target.Get(); };
  return (now.Event.Position - now.Place).Length() < SamePlace * Sharpness() && isGoneFrom(now.Event.Hit.Get()) &&
         isGoneFrom(TopmostAt(now.Place));  // else he has tapped beside it
}

double Pause() { return Clock::SinceStart() - Now().LiftedAt; }

// Who taps now has aimed at what was there before: what he has tapped there is gone, or something has come over it.
bool IsBlind() {
  const State& now = Now();
  const Object* clicked = HandlerOf<ClickHandler>(now.Event.Hit.Get());
  const Control* control = clicked ? clicked->Get<Control>() : nullptr;
  const Stakes stakes = control ? control->Stakes : Stakes::Ordinary;
  if (stakes == Stakes::Harmless) return false;
  const double time = Clock::SinceStart(), pause = Pause(), age = time - now.NewsAt;
  const bool isOther = IsAfterWhatIsGone();
  if (isOther && stakes == Stakes::Costly && pause < Rest) return true;
  return age < Reaction || (pause < DoubleClick && (age < Surprise || (isOther && time - now.AimedAt < Surprise)));
}

void Press() {
  State& now = Now();
  PointerEvent& event = now.Event;
  event.PressPosition = event.Position;
  event.Movement = {};
  now.IsDown = true;
  event.Dragged = HandlerOf<DragHandler>(event.Hit.Get());
  now.WasBlind = IsBlind();
  if (const Object* held = HandlerOf<HoldHandler>(event.Hit.Get()); held && held->Get<HoldHandler>()->OnHold()) return;
  if (now.WasBlind) return;
  now.NewsAt = Never;
  if (now.Selected && !(event.Hit && event.Hit->IsBelow(*now.Selected))) Select(nullptr);
  now.Clicked = HandlerOf<ClickHandler>(event.Hit.Get());
  // As long as he hammers there, one tap beside a price doesn't mean that he has seen it.
  if (Pause() >= Rest || !IsAfterWhatIsGone()) {
    now.Place = event.Position;
    now.AimedAt = Clock::SinceStart();
    now.Target = HearerOf(event.Hit.Get());
    now.HadTarget = now.Target.Get();
  }
  event.Pressed = HandlerOf<PointerDownHandler>(event.Hit.Get());
  SendTo(event.Pressed, &PointerDownHandler::OnPointerDown);
  if (!event.Pressed) event.Pressed = now.Clicked;
}

void Drag() {
  State& now = Now();
  PointerEvent& event = now.Event;
  if (!event.Dragged || event.Movement == Vector2()) return;
  if (!now.IsDragging) {
    const float slip = DragThreshold * std::max(1.0f, Sharpness());  // a small window makes no hand steadier
    if ((event.Position - event.PressPosition).Length() <= slip) return;
    now.IsDragging = true;
    Vector2 position = std::exchange(event.Position, event.PressPosition);
    SendTo(event.Dragged, &BeginDragHandler::OnBeginDrag);
    event.Position = position;
    event.Movement = position - event.PressPosition;
  }
  if (!(event.Pressed == event.Dragged)) {
    SendTo(event.Pressed, &PointerUpHandler::OnPointerUp);
    event.Pressed = nullptr;
  }
  if (!(now.Clicked == event.Dragged)) now.Clicked = nullptr;
  if (!now.WasBlind) now.Place = Nowhere;  // that was no tap, and the next one isn't its second
  SendTo(event.Dragged, &DragHandler::OnDrag);
}

void Release(bool withClick) {
  State& now = Now();
  now.IsDown = false;
  now.LiftedAt = Clock::SinceStart();
  SendTo(now.Event.Pressed, &PointerUpHandler::OnPointerUp);
  if (withClick && now.Clicked && HandlerOf<ClickHandler>(now.Event.Hit.Get()) == now.Clicked.Get())
    SendTo(now.Clicked, &ClickHandler::OnClick);
  if (std::exchange(now.IsDragging, false)) SendTo(now.Event.Dragged, &EndDragHandler::OnEndDrag);
  now.Clicked = now.Event.Pressed = now.Event.Dragged = now.Event.Hit = nullptr;
  Hover(nullptr);
}

// The mouse wheel goes to what lies under the pointer, or nearest to it when that has left the screen.
void TurnWheel() {
  const Vector2 screen = Screen::Size(), pointer = Input::PointerPosition();
  const Vector2 nearest{std::clamp(pointer.X, 1.0f, screen.X - 1), std::clamp(pointer.Y, 1.0f, screen.Y - 1)};
  if (const Object* taker = Input::IsWheelTurning() ? HandlerOf<WheelHandler>(TopmostAt(nearest)) : nullptr)
    taker->Get<WheelHandler>()->OnWheel(Input::TakeWheel());
  else
    Input::Pinch();
}

}  // namespace

std::vector<Contact> AllAt(Vector2 screenPoint) {
  std::vector<Contact> contacts;
  for (const Graphic* each : Graphic::AllAt(screenPoint))
    contacts.push_back({&each->Owner(), Canvas::CameraOf(each->Owner())->ToWorld(screenPoint)});
  return contacts;
}

Object* Selected() { return Now().Selected.Get(); }

void Select(Object* object) {
  State& now = Now();
  if (now.Selected == object) return;
  Handle<Object> before = std::exchange(now.Selected, object);
  SendTo(before, &DeselectHandler::OnDeselect);
}

void Step() {
  TurnWheel();
  State& now = Now();
  Vector2 position = Input::PointerPosition();
  now.Event.Movement = position - std::exchange(now.Event.Position, position);
  if (!now.IsDown && !Input::IsPointerPressed()) return;
  now.Event.Hit = TopmostAt(position);
  Hover(now.Event.Hit.Get());
  if (Input::IsPointerPressed()) Press();
  if (now.IsDown) Drag();
  if (now.IsDown && Input::IsPointerReleased()) Release(true);
  if (!now.IsDown) Changes::Note();
}

void TellOfNews() { Now().NewsAt = Clock::SinceStart(); }

void Cancel() {
  if (Now().IsDown) Release(false);
}

void Reset() { Now() = {}; }

}  // namespace Pointer
}  // namespace engine
