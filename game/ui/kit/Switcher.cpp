#include "game/ui/kit/Switcher.h"

namespace Verdalis {

void Switcher::Describe(engine::Fields& f) {
  FIELDS(f, Image, SwitchButton, OnSprite, OffSprite, SetNativeSize)
  f("OnText", OnText, {.Optional = true});
  f("OffText", OffText, {.Optional = true});
}

void Switcher::Init(bool startState) {
  ClearActions();
  SwitchButton->Clicked.Set({this, &Switcher::Switch});
  SetState(startState);
}

void Switcher::SetState(bool newState) {
  _isOn = newState;
  Image->Sprite = newState ? OnSprite : OffSprite;
  if (SetNativeSize) Image->UseNativeSize();
  if (OnText) OnText->SetActive(newState);
  if (OffText) OffText->SetActive(!newState);
}

void Switcher::Switch() {
  SetState(!_isOn);
  _changed.Fire(_isOn);
}

}  // namespace Verdalis
