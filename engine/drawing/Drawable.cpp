#include "engine/drawing/Drawable.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/DisplayList.h"
#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Screen.h"

namespace engine {
namespace {

// The components above a drawable that cut or fade it. Drawables that share them share the object.
struct Surroundings {
  template <class T>
  struct Scope {
    const Component* Switch;
    const T* Effect;
  };
  std::vector<Scope<Clipper>> Clippers;
  std::vector<Scope<FadeScope>> Fades;

  void Clip(Painter& painter) const {
    painter.PopAllClips();
    for (const auto& each : Clippers)
      if (each.Switch->IsEnabled()) painter.PushClip(each.Effect->ClipToWorld(), each.Effect->ClipRect());
  }
};

// Whatever fades has a sheet of its own while it is being drawn, so that its parts don't show through each other.
class FadingSheets {
 public:
  explicit FadingSheets(Painter& painter) : _painter(painter) {}
  ~FadingSheets() { Close(0); }

  // Opens and closes sheets for what is drawn next; false when nothing of that can be seen.
  bool Enter(const Surroundings& around) {
    size_t depth = 0;
    for (const auto& each : around.Fades) {
      const float alpha = each.Switch->IsEnabled() ? each.Effect->Alpha() : 1;
      if (alpha <= 0) return false;
      if (alpha >= 1) continue;
      if (depth == _open.size() || _open[depth].first != each.Effect) {
        Close(depth);
        _painter.BeginSheet();
        _open.emplace_back(each.Effect, alpha);
      }
      ++depth;
    }
    Close(depth);
    return true;
  }

 private:
  void Close(size_t depth) {
    for (; _open.size() > depth; _open.pop_back()) _painter.EndSheet(_open.back().second);
  }

  Painter& _painter;
  std::vector<std::pair<const FadeScope*, float>> _open;  // the outermost first
};

struct Entry {
  Drawable* Target;
  SortKey Key;
  int Order;  // in the hierarchy
  const Surroundings* Around;
};

struct State {
  std::vector<std::string> Layers = {"Default", "UI"};
  std::vector<Entry> Entries;  // in drawing order, but for what changed since the last frame
  std::unordered_map<const Object*, std::shared_ptr<const Surroundings>> Around;
  int HierarchyVersion = 0;
};

State& Now() {
  static State state;
  return state;
}

const std::shared_ptr<const Surroundings>& FindAround(const Object* object) {
  static const std::shared_ptr<const Surroundings> nothing = std::make_shared<Surroundings>();
  if (!object) return nothing;
  auto& known = Now().Around;
  if (auto found = known.find(object); found != known.end()) return found->second;
  std::shared_ptr<const Surroundings> around = FindAround(object->Parent());
  Surroundings own = *around;
  for (const auto& each : object->Components()) {
    if (auto* clipper = dynamic_cast<const Clipper*>(each.get())) own.Clippers.push_back({each.get(), clipper});
    if (auto* fade = dynamic_cast<const FadeScope*>(each.get())) own.Fades.push_back({each.get(), fade});
  }
  if (own.Clippers.size() + own.Fades.size() > around->Clippers.size() + around->Fades.size())
    around = std::make_shared<Surroundings>(std::move(own));
  return known[object] = std::move(around);
}

void Arrange() {
  State& now = Now();
  if (std::exchange(now.HierarchyVersion, Object::HierarchyVersion()) != Object::HierarchyVersion()) {
    now.Around.clear();
    for (Entry& each : now.Entries) each.Around = nullptr;
  }
  for (Entry& each : now.Entries) {
    const Object& owner = each.Target->Owner();
    each.Key = each.Target->Key();
    each.Order = owner.Order();
    if (!each.Around) each.Around = FindAround(&owner).get();
  }
  auto comesBefore = [](const Entry& a, const Entry& b) { return std::tie(a.Key, a.Order) < std::tie(b.Key, b.Order); };
  if (!std::ranges::is_sorted(now.Entries, comesBefore)) std::ranges::stable_sort(now.Entries, comesBefore);
}

}  // namespace

void SortingLayers::Set(std::vector<std::string> names) { Now().Layers = std::move(names); }

int SortingLayers::Id(std::string_view name) {
  const std::vector<std::string>& layers = Now().Layers;
  auto found = std::ranges::find(layers, name);
  return found == layers.end() ? 0 : static_cast<int>(found - layers.begin());
}

std::string SortingLayers::Name(int id) {
  const std::vector<std::string>& layers = Now().Layers;
  return id >= 0 && id < static_cast<int>(layers.size()) ? layers[static_cast<size_t>(id)] : std::string();
}

bool Parse(std::string_view text, SortingLayer& value) {
  int id = SortingLayers::Id(text);
  if (SortingLayers::Name(id) != text) return false;
  value.Id = id;
  return true;
}
std::string Print(SortingLayer value) { return SortingLayers::Name(value.Id); }

void Drawable::WhenEnabled() { Now().Entries.push_back({this, {}, 0, nullptr}); }

void Drawable::WhenDisabled() {
  // From the back, since a scene's last objects go first.
  std::vector<Entry>& entries = Now().Entries;
  auto own = std::find_if(entries.rbegin(), entries.rend(), [&](const Entry& each) { return each.Target == this; });
  if (own != entries.rend()) entries.erase(std::next(own).base());
}

DisplayList DrawWorld() {
  const Camera* camera = Camera::Main();
  DisplayList picture(Screen::Width(), Screen::Height(), camera ? camera->Background : Color{0, 0, 0, 1});
  if (!camera) return picture;
  Painter painter(picture, camera->ToPixels(), Screen::Size());
  Arrange();
  FadingSheets sheets(painter);
  const Surroundings* around = nullptr;
  for (const Entry& each : Now().Entries) {
    try {
      if (!sheets.Enter(*each.Around)) continue;
      if (around != each.Around) each.Around->Clip(painter);
      around = each.Around;
      each.Target->Draw(painter);
    } catch (...) {
      Console::Report(Capture(), TypeName(typeid(*each.Target)));
      around = nullptr;  // it may have left clips behind
    }
  }
  return picture;
}

void ForgetWorld() { Now() = {}; }

}  // namespace engine
