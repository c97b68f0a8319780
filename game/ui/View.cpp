#include "game/ui/View.h"

#include "engine/frames/Frames.h"
#include "game/ui/Ui.h"

namespace Verdalis {

class Views {
 public:
  static void Add(View& view) { _all.push_back(&view); }
  static void Remove(View& view) { std::erase(_all, &view); }

  static void RefreshAll() { Refresh(nullptr); }

  // A view may switch others on: it goes on until none is new.
  static void Refresh(const engine::Object* top) {
    const uint64_t now = engine::Changes::Count();
    for (;;) {
      std::vector<engine::Handle<View>> due;
      for (View* each : _all)
        if (each->_seen != now && (!top || each->Owner().IsBelow(*top)) && !each->IsResting()) due.emplace_back(each);
      if (due.empty()) return;
      std::ranges::stable_sort(due, {}, [](const auto& each) { return each->Owner().Order(); });
      for (const auto& each : due) {
        if (!each || !each->IsActiveAndEnabled()) continue;
        each->_seen = now;
        engine::Guarded([&] { each->Refresh(); }, each->Owner().Path());
      }
    }
  }

 private:
  static inline std::vector<View*> _all;
};

void View::RefreshBelow(const engine::Object& top) { Views::Refresh(&top); }

bool View::IsResting() const { return _hostComponent && !_host->AreViewsLive(); }

void View::WhenEnabled() {
  _seen = 0;
  _host = Owner().GetAbove<ViewHost>();
  _hostComponent = dynamic_cast<engine::Component*>(const_cast<ViewHost*>(_host));
  Views::Add(*this);
}

void View::WhenDisabled() { Views::Remove(*this); }

void StartViews() { engine::Frames::Each().LateUpdate.Add(&Views::RefreshAll); }

}  // namespace Verdalis
