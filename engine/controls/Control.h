#pragma once

#include "engine/controls/Graphic.h"
#include "engine/controls/PointerEvents.h"

namespace engine {

// What a tap can do that was meant for something else. A harmless control hears it all the same; a costly one, which
// spends what is dear or decides for good, wants a finger that has rested or moved.
ENUM(Stakes, Harmless, Ordinary, Costly)

// What the player operates. It is selected by a press and shows its state in the colour of its face.
class Control : public Component, public PointerDownHandler, public PointerUpHandler, public PointerExitHandler {
 public:
  // Its own switch and that of the groups above it.
  bool IsInteractable() const;
  void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }

  Handle<Graphic> Face;  // without one, the graphic on its own object
  Color PressedDye{0.8f, 0.8f, 0.8f, 1};
  Color DisabledDye{0.8f, 0.8f, 0.8f, 0.5f};
  Color Dye() const;  // of its face in its present state
  engine::Stakes Stakes = engine::Stakes::Ordinary;

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void Describe(Fields& f) override;

 protected:
  void WhenCreated() override;
  void WhenDisabled() override { _isPressed = false; }

 private:
  bool _isInteractable = true, _isPressed = false;
};

// A component that content names in a button's `Listeners`.
class ClickListener {
 public:
  virtual void WhenClicked() = 0;

 protected:
  ~ClickListener() = default;
};

class Button : public Control, public ClickHandler {
 public:
  Signal<> Clicked;                          // listeners added by code; `Clear` leaves those of the content
  std::vector<Handle<Component>> Listeners;  // those of the content, told first

  void Click();  // as if the player had, while it is interactable
  void OnClick(PointerEvent& event) override;
  void Describe(Fields& f) override;
};

class ToggleGroup;

// Goes on and off with each click.
class Toggle : public Control, public ClickHandler {
 public:
  Handle<Graphic> Mark;  // seen while it is on
  Handle<ToggleGroup> Group;
  Signal<bool> Changed;  // only on a real change, before `SetOn` returns

  bool IsOn() const { return _isOn; }
  void SetOn(bool isOn);
  void OnClick(PointerEvent& event) override;
  void Describe(Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void Show();
  bool _isOn = false;
};

// At most one of the toggles that name it is on.
class ToggleGroup : public Component {
 public:
  Toggle* On() const { return _on.Get(); }

 private:
  friend class Toggle;
  Handle<Toggle> _on;
};

// A value between two ends; the player may drag it.
class Slider : public Control, public DragHandler {
 public:
  Handle<Layout> Bar;   // reaches from the left end to the value
  Handle<Layout> Knob;  // stands at the value
  Signal<float> Changed;

  void SetRange(float minimum, float maximum);
  float Value() const { return _value; }
  void SetValue(float value);
  float Share() const;  // of the way between the ends

  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void Describe(Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float _minimum = 0, _maximum = 1, _value = 0;
};

}  // namespace engine
