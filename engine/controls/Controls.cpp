#include "engine/controls/Controls.h"

#include <SDL.h>

#include "engine/controls/Canvas.h"
#include "engine/controls/Collider.h"
#include "engine/controls/Control.h"
#include "engine/controls/Group.h"
#include "engine/controls/Image.h"
#include "engine/controls/Input.h"
#include "engine/controls/Label.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/Loose.h"
#include "engine/controls/Performers.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/ScrollArea.h"
#include "engine/drawing/Gui.h"
#include "engine/frames/Application.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Types.h"

namespace engine {
namespace {

// The developers' menus lie above the game: a press on them doesn't reach it.
void Take(const SDL_Event& event) {
  Gui::Take(event);
  bool isTouch = event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_MOUSEWHEEL || event.type == SDL_FINGERDOWN;
  if (!isTouch || !Gui::WantsPointer()) Input::Take(event);
}

// The hand is no longer ours: what it holds is let go before the game pauses.
void LoseHand(bool inFocus) {
  if (inFocus) return;
  Pointer::Cancel();
  Input::ReleaseAll();
}

}  // namespace

void StartControls() {
  Application::Events().Add(&Take);
  Frames::Each().Input.Add(&Input::BeginFrame);
  Frames::Each().Pointer.Add(&Pointer::Step);
  Frames::FocusChanged().Add(&LoseHand);
}

void StopControls() {
  Pointer::Reset();
  Input::Reset();
}

void RegisterControls() {
  Types::Add<Button, Canvas, ClipGraphic, Collider, FigureGraphic, GridGroup, Group, HorizontalGroup, Image, Label,
             Layout, Loose, ParticleGraphic, ScrollArea, SizeFitter, Slider, Toggle, ToggleGroup, VerticalGroup>();
}

}  // namespace engine
