#include "engine/controls/Control.h"

#include "engine/controls/Group.h"
#include "engine/controls/Pointer.h"
#include "engine/drawing/Camera.h"

namespace engine {

bool Control::IsInteractable() const {
  if (!_isInteractable || !IsActiveAndEnabled()) return false;
  for (const Object* each = &Owner(); each; each = each->Parent())
    if (const Group* group = each->Get<Group>(); group && group->IsEnabled() && !group->IsInteractable()) return false;
  return true;
}

// A group that is switched off, as that of a window on its way out, doesn't change the look.
Color Control::Dye() const { return !_isInteractable ? DisabledDye : _isPressed ? PressedDye : Color(); }

void Control::WhenCreated() {
  if (!Face) Face = Get<Graphic>();
  if (Face) Face->_control = this;
}

void Control::OnPointerDown(PointerEvent&) {
  if (!IsInteractable()) return;
  _isPressed = true;
  // One inside the selected object belongs to it and leaves it selected.
  if (Object* selected = Pointer::Selected(); !selected || !Owner().IsBelow(*selected)) Pointer::Select(&Owner());
}
void Control::OnPointerUp(PointerEvent&) { _isPressed = false; }
void Control::OnPointerExit(PointerEvent&) { _isPressed = false; }

void Control::Describe(Fields& f) {
  f("Interactable", _isInteractable);
  f("Face", Face, {.Optional = true});
  FIELDS(f, PressedDye, DisabledDye, Stakes)
}

void Button::Click() {
  if (!IsInteractable()) return;
  Changes::Note();
  Handle<Button> self = this;
  for (const Handle<Component>& each : std::vector(Listeners))
    if (each) Guarded([&] { dynamic_cast<ClickListener&>(*each).WhenClicked(); }, each->Owner().Path());
  if (!self) return;
  Signal<> present = Clicked;  // what a listener adds or clears counts from the next click on
  present.Fire();
}

void Button::OnClick(PointerEvent&) { Click(); }

void Button::Describe(Fields& f) {
  Control::Describe(f);
  f("Listeners", Listeners);
}

void Toggle::SetOn(bool isOn) {
  if (_isOn == isOn) return;
  _isOn = isOn;
  Show();
  if (Group) {
    Toggle* before = Group->On();
    if (isOn) {
      Group->_on = this;
      if (before) before->SetOn(false);
    } else if (before == this) {
      Group->_on = nullptr;
    }
  }
  Changes::Note();
  Changed.Fire(isOn);
}

void Toggle::OnClick(PointerEvent&) {
  if (IsInteractable()) SetOn(!_isOn);
}

void Toggle::WhenCreated() {
  Control::WhenCreated();
  if (Group && _isOn) {
    _isOn = !Group->_on;
    if (_isOn) Group->_on = this;
  }
  Show();
}

void Toggle::Show() {
  if (!Mark) return;
  if (&Mark->Owner() == &Owner())
    Mark->SetEnabled(_isOn);
  else
    Mark->Owner().SetActive(_isOn);  // with all that is in it
}

void Toggle::Describe(Fields& f) {
  Control::Describe(f);
  f("Mark", Mark, {.Optional = true});
  f("Group", Group, {.Optional = true});
  f("On", _isOn);
}

void Slider::SetRange(float minimum, float maximum) {
  _minimum = minimum;
  _maximum = maximum;
  SetValue(_value);
  Show();
}

void Slider::SetValue(float value) {
  value = std::clamp(value, _minimum, std::max(_minimum, _maximum));
  if (_value == value) return;
  _value = value;
  Show();
  Changes::Note();
  Changed.Fire(value);
}

float Slider::Share() const { return _maximum > _minimum ? (_value - _minimum) / (_maximum - _minimum) : 0; }

void Slider::Follow(const PointerEvent& event) {
  const Layout* bounds = Layout::Of(&Owner());
  const Camera* camera = Canvas::CameraOf(Owner());
  if (!IsInteractable() || !bounds || !camera) return;
  Rect rect = bounds->LocalRect();
  float along = bounds->ToLocal(camera->ToWorld(event.Position)).X - rect.X;
  if (rect.Width > 0) SetValue(Lerp(_minimum, _maximum, std::clamp(along / rect.Width, 0.0f, 1.0f)));
}

void Slider::OnPointerDown(PointerEvent& event) {
  Control::OnPointerDown(event);
  Follow(event);
}
void Slider::OnDrag(PointerEvent& event) { Follow(event); }

void Slider::WhenCreated() {
  Control::WhenCreated();
  Show();
}

void Slider::Show() {
  float share = Share();
  if (Bar) Bar->SetAnchor({Bar->Anchor().Min, {share, Bar->Anchor().Max.Y}});
  if (Knob) Knob->SetAnchor({{share, Knob->Anchor().Min.Y}, {share, Knob->Anchor().Max.Y}});
}

void Slider::Describe(Fields& f) {
  Control::Describe(f);
  f("Bar", Bar, {.Optional = true});
  f("Knob", Knob, {.Optional = true});
  f("Minimum", _minimum);
  f("Maximum", _maximum);
  f("Value", _value);
}

}  // namespace engine
