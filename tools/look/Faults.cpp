#include "tools/look/Faults.h"

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/ScrollArea.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/ui/windows/BaseWindow.h"

using namespace engine;

namespace {

constexpr float SmallestLetters = 17;  // in pixels of a screen 540 wide: still read at arm's length
constexpr float Hair = 2;              // pixels by which nobody sees a difference

Rect Common(const Rect& a, const Rect& b) {
  const Vector2 min = {std::max(a.X, b.X), std::max(a.Y, b.Y)};
  const Vector2 max = {std::min(a.Max().X, b.Max().X), std::min(a.Max().Y, b.Max().Y)};
  return {min.X, min.Y, std::max(0.0F, max.X - min.X), std::max(0.0F, max.Y - min.Y)};
}
float Area(const Rect& rect) { return rect.Width * rect.Height; }

// The upright rectangle around one that may be turned, in pixels of the screen.
Rect OnScreen(const Matrix& toWorld, const Rect& rect) {
  Vector2 min = {1e9F, 1e9F}, max = -min;
  for (const Vector2 corner : {rect.Min(), rect.Max(), Vector2{rect.X, rect.Max().Y}, Vector2{rect.Max().X, rect.Y}}) {
    const Vector2 point = Camera::Main()->ToScreen(toWorld.Apply(corner));
    min = {std::min(min.X, point.X), std::min(min.Y, point.Y)};
    max = {std::max(max.X, point.X), std::max(max.Y, point.Y)};
  }
  return {min.X, min.Y, max.X - min.X, max.Y - min.Y};
}

// What scroll areas leave of it.
Rect Uncut(const Object* object, Rect rect) {
  for (; object; object = object->Parent())
    if (const auto* clipper = object->Get<Clipper>())
      rect = Common(rect, OnScreen(clipper->ClipToWorld(), clipper->ClipRect()));
  return rect;
}

bool IsSeen(const Graphic& graphic) {
  float alpha = graphic.Color.A;
  for (const Object* object = &graphic.Owner(); object; object = object->Parent())
    if (const auto* fade = object->Get<FadeScope>()) alpha *= fade->Alpha();
  return graphic.IsActiveAndEnabled() && alpha > 0.05F;
}

// What is hidden at a screen's edge or below a bar can be moved to where it is seen, as all that stands in the world.
bool Scrolls(const Object& object) {
  for (const Object* each = &object; each; each = each->Parent()) {
    if (each->Get<ScrollArea>()) return true;
    if (const auto* canvas = each->Get<Canvas>(); canvas && canvas->Kind() == CanvasKind::Screen) return false;
  }
  return true;
}

class Search {
 public:
  explicit Search(std::vector<const Object*> places) : _places(std::move(places)) {}

  std::vector<std::string> Run() {
    CheckTexts();
    CheckControls();
    CheckFaces();
    return std::move(_faults);
  }

 private:
  struct Text {
    const Label* Of;
    Rect Lines;
  };

  void Report(const Object& object, const std::string& what) {
    std::string path = object.Path();
    if (const size_t start = path.find(_places.front()->Name()); start != path.npos) path.erase(0, start);
    _faults.push_back(path + ": " + what);
  }

  template <class T>
  std::vector<T*> All() const {
    std::vector<T*> found;
    for (const Object* place : _places) std::ranges::move(place->GetAllBelow<T>(false), std::back_inserter(found));
    return found;
  }

  void CheckTexts() {
    std::vector<Text> texts;
    for (const Label* label : All<Label>()) {
      if (label->Text().empty() || !IsSeen(*label)) continue;
      const TextBlock::Fit fit = label->Fit();
      const Rect box = label->Bounds().LocalRect();
      const Rect lines = OnScreen(label->Owner().ToWorld(), fit.Lines), seen = Uncut(&label->Owner(), lines);
      if (Area(seen) < Area(lines) / 2) continue;  // scrolled away
      const float pixels = lines.Height / fit.Lines.Height;
      const std::string name = "\"" + label->Text() + "\" ";
      if (label->Text().find("---") != std::string::npos) Report(label->Owner(), name + "lacks a text");
      if (fit.FontSize * pixels < SmallestLetters)
        Report(label->Owner(), name + "is small: " + Print(fit.FontSize * pixels));
      // Above and below its letters a line has some air.
      if ((fit.Lines.Width - box.Width) * pixels > Hair ||
          (fit.Lines.Height - box.Height - fit.FontSize * 0.2F) * pixels > Hair)
        Report(label->Owner(), name + "doesn't fit");
      else if (fit.CutsWord)
        Report(label->Owner(), name + "cuts a word");
      if (!Scrolls(label->Owner()) && Area(Common(lines, _screen)) < Area(lines) * 0.98F)
        Report(label->Owner(), name + "leaves the screen");
      if (const Object* cover = CoverOf(*label, seen)) Report(label->Owner(), name + "lies under " + cover->Path());
      for (const Text& other : texts) {
        const Rect both = Common(seen, other.Lines);
        const float air = 0.15F * std::min(seen.Height, other.Lines.Height);
        if (both.Width > Hair && both.Height > Hair + air && label->Key() == other.Of->Key() &&
            !StandsBefore(*label, other))
          Report(label->Owner(), name + "lies over \"" + other.Of->Text() + "\"");
      }
      texts.push_back({label, seen});
    }
  }

  // A picture of its own hides the other text from sight.
  static bool StandsBefore(const Label& label, const Text& other) {
    for (const Object* each = &label.Owner(); each && !other.Of->Owner().IsBelow(*each); each = each->Parent())
      if (const auto* image = each->Get<Image>(); image && image->Sprite)
        if (Area(Common(OnScreen(each->ToWorld(), image->Bounds().LocalRect()), other.Lines)) >
            Area(other.Lines) * 0.98F)
          return true;
    return false;
  }

  // A picture of the same screen that hides a part of a text.
  const Object* CoverOf(const Label& label, const Rect& lines) const {
    for (const float share : {-0.4F, 0.0F, 0.4F})
      for (const Graphic* hit : Graphic::AllAt(lines.Center() + Vector2{share * lines.Width, 0})) {
        const auto* image = dynamic_cast<const Image*>(hit);
        if (hit->Key() == label.Key() && hit->Owner().Order() > label.Owner().Order() && image && image->Sprite &&
            IsSeen(*image))
          return &hit->Owner();
      }
    return nullptr;
  }

  void CheckControls() {
    for (const Control* control : All<Control>()) {
      const Graphic* graphic = control->Get<Graphic>();
      if (!control->IsActiveAndEnabled() || !control->IsInteractable() || !graphic || !graphic->CatchesPointer)
        continue;
      const Rect whole = OnScreen(graphic->Owner().ToWorld(), graphic->Bounds().LocalRect());
      const Rect uncut = Uncut(&control->Owner(), whole), seen = Common(uncut, _screen);
      if (Area(uncut) < Area(whole) / 2) continue;  // scrolled away
      if (!Scrolls(control->Owner()) && Area(seen) < Area(_screen) * 0.99F && Area(seen) < Area(uncut) * 0.98F)
        Report(control->Owner(), "leaves the screen");
      if (Area(seen) > Area(_screen) * 0.99F) continue;  // it serves where nothing else is
      // A finger is thick: around the middle too it has to hit this one.
      for (const Vector2 share : {Vector2{0, 0}, {-0.3F, 0}, {0.3F, 0}, {0, -0.3F}, {0, 0.3F}}) {
        const std::vector<Graphic*> hit = Graphic::AllAt(seen.Center() + share * seen.Size());
        const Control* reached = hit.empty() ? nullptr : hit.front()->Owner().GetAbove<Control>();
        if (hit.empty() || hit.front()->Owner().IsBelow(control->Owner())) continue;
        if (hit.front()->Key() != graphic->Key()) continue;  // on a canvas that is meant to cover this one
        const Rect cover = OnScreen(hit.front()->Owner().ToWorld(), hit.front()->Bounds().LocalRect());
        if (Area(cover) < Area(seen) / 4) continue;  // there is enough room beside it
        Report(control->Owner(), "lies under " + (reached ? reached->Owner() : hit.front()->Owner()).Path());
        break;
      }
    }
  }

  // What is drawn as a button reacts all over: a tap on it never reaches what lies beneath.
  void CheckFaces() {
    const auto place = [](const Graphic& graphic) { return std::pair(graphic.Key(), graphic.Owner().Order()); };
    for (const Image* face : All<Image>()) {
      if (!face->Sprite || !face->Sprite->Name().starts_with("button") || !IsSeen(*face)) continue;
      const Rect whole = OnScreen(face->Owner().ToWorld(), face->Bounds().LocalRect());
      const Rect seen = Common(Uncut(&face->Owner(), whole), _screen);
      if (Area(seen) < Area(whole) / 2) continue;  // scrolled away
      for (const Vector2 share : {Vector2{0, 0}, {-0.45F, 0}, {0.45F, 0}, {0, -0.45F}, {0, 0.45F}}) {
        const std::vector<Graphic*> hit = Graphic::AllAt(seen.Center() + share * seen.Size());
        if (!hit.empty() && hit.front() != face && place(*hit.front()) > place(*face)) continue;  // lies over it
        const Object* reached = hit.empty() ? nullptr : Pointer::HandlerOf<ClickHandler>(&hit.front()->Owner());
        if (reached && face->Owner().IsBelow(*reached)) continue;
        Report(face->Owner(),
               "looks like a button, and a tap on it reaches " + (reached ? reached->Path() : "nothing"));
        break;
      }
    }
  }

  const std::vector<const Object*> _places;
  const Rect _screen = {0, 0, Screen::Size().X, Screen::Size().Y};
  std::vector<std::string> _faults;
};

}  // namespace

std::vector<std::string> VisibleFaults() {
  const Verdalis::WindowController* window = Verdalis::VerdalisContext::Instance().WindowManager.CurrentWindow();
  if (window) return Search({&window->Owner()}).Run();
  const auto& scene = Scenes::Active()->Roots();
  return Search({scene.begin(), scene.end()}).Run();
}
