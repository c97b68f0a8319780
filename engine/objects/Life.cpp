#include "engine/objects/Life.h"

namespace engine {
namespace {

template <class... A>
void Tell(Component& component, void (Component::*moment)(A...), std::type_identity_t<A>... arguments) {
  try {
    (component.*moment)(arguments...);
  } catch (...) {
    Console::Report(Capture(), component.Owner().Path() + ", " + TypeName(typeid(component)));
  }
}

void VisitObjects(const std::vector<Object*>& tops, const auto& visit) {
  for (Object* top : tops) {
    visit(*top);
    VisitObjects(top->Children(), visit);
  }
}

std::vector<Component*> ComponentsOf(const std::vector<Object*>& tops) {
  std::vector<Component*> all;
  VisitObjects(tops, [&](Object& object) {
    for (const auto& each : object.Components()) all.push_back(each.get());
  });
  return all;
}

// Destroyed, but still on the call stack perhaps.
std::vector<std::unique_ptr<Object>> goneObjects;
std::vector<std::unique_ptr<Scene>> goneScenes;

}  // namespace

// The components that have a turn in one pass of each frame. Who asked for none, or was switched off, drops out when
// the pass runs next.
class Pass {
 public:
  using Turn = Component::Turn;

  Pass(void (Component::*moment)(), Turn Component::*turn) : _moment(moment), _turn(turn) {}

  void Add(Component& component) {
    if (component.*_turn != Turn::Wanted) return;
    component.*_turn = Turn::Listed;
    _members.push_back(&component);
    _hasNewFirst |= component.UpdatesFirst();
  }

  // What comes during a frame's updates has its first frame, and so its turns, in the next one.
  void GiveFirstFrames(void (Component::*firstFrame)()) {
    if (std::exchange(_hasNewFirst, false))
      std::stable_partition(_members.begin(), _members.end(), [](Component* each) { return each->UpdatesFirst(); });
    for (size_t i = 0, count = _members.size(); i < count; ++i)
      if (Component& each = *_members[i]; each._isOn && !each._hadFirstFrame) {
        each._hadFirstFrame = true;
        Tell(each, firstFrame);
      }
  }

  void Run() {
    bool hasIdle = false;
    for (size_t i = 0, count = _members.size(); i < count; ++i) {
      Component& each = *_members[i];
      if (each._isOn && each._hadFirstFrame) Tell(each, _moment);
      hasIdle |= !each._isOn || each.*_turn == Turn::None;
    }
    if (hasIdle)
      std::erase_if(_members, [this](Component* each) {
        if (each->_isOn && each->*_turn != Turn::None) return false;
        if (each->*_turn == Turn::Listed) each->*_turn = Turn::Wanted;
        return true;
      });
  }

  void Forget() {
    std::erase_if(_members, [](Component* each) { return each->IsDestroyed(); });
  }

 private:
  void (Component::*_moment)();
  Turn Component::*_turn;
  std::vector<Component*> _members;
  bool _hasNewFirst = false;
};

struct FramePasses {
  Pass Updates, LateUpdates, Gui;
};

FramePasses& Life::Passes() {
  static FramePasses passes{{&Component::WhenUpdated, &Component::_updates},
                            {&Component::WhenLateUpdated, &Component::_lateUpdates},
                            {&Component::WhenGui, &Component::_gui}};
  return passes;
}

void Life::Attend(const std::vector<Object*>& tops) {
  for (Component* each : ComponentsOf(tops)) Attend(*each);
}

void Life::Attend(Component& component) {
  using Stage = Component::Stage;
  const auto isAttended = [&] {
    return component._owner && !component._owner->_isDying && component._stage != Stage::BeingCreated;
  };
  if (isAttended() && component._stage == Stage::New && component._owner->IsActive()) {
    component._stage = Stage::BeingCreated;
    Tell(component, &Component::WhenCreated);
    if (component._stage == Stage::BeingCreated) component._stage = Stage::Created;
  }
  if (!isAttended() || component._stage != Stage::Created) return;
  if (bool shouldBeOn = component.IsActiveAndEnabled(); shouldBeOn != component._isOn) {
    component._isOn = shouldBeOn;
    if (shouldBeOn) {
      Passes().Updates.Add(component);
      Passes().LateUpdates.Add(component);
      Passes().Gui.Add(component);
    }
    Tell(component, shouldBeOn ? &Component::WhenEnabled : &Component::WhenDisabled);
  }
}

void Life::End(const std::vector<Object*>& tops) {
  VisitObjects(tops, [](Object& each) { each._isDying = true; });
  std::vector<Component*> components = ComponentsOf(tops);
  std::reverse(components.begin(), components.end());
  for (Component* each : components)
    if (std::exchange(each->_isOn, false)) Tell(*each, &Component::WhenDisabled);
  for (Component* each : components) {
    Component::Stage stage = std::exchange(each->_stage, Component::Stage::Gone);
    if (stage == Component::Stage::Created || stage == Component::Stage::BeingCreated)
      Tell(*each, &Component::WhenDestroyed);
  }
  VisitObjects(tops, [](Object& object) {
    object.EndLife();
    for (const auto& each : object._components) each->EndLife();
  });
}

void Life::End(Object& top) {
  if (top._isDying) return;
  End({&top});
  // Its last moments may have destroyed what is above it, which then frees it too.
  if (top._parent ? top._parent->IsDestroyed() : top._scene->IsDestroyed()) return;
  top.Leave();
  goneObjects.emplace_back(&top);
}

void Life::End(std::unique_ptr<Scene>& scene) {
  scene->_isDying = true;
  End(scene->_roots);
  scene->EndLife();
  goneScenes.push_back(std::move(scene));
}

void Life::Update() {
  Passes().Updates.GiveFirstFrames(&Component::WhenFirstFrame);
  Passes().Updates.Run();
}
void Life::LateUpdate() { Passes().LateUpdates.Run(); }
void Life::Gui() { Passes().Gui.Run(); }

void Life::Free() {
  while (!goneObjects.empty() || !goneScenes.empty()) {  // a destructor may destroy more
    Scenes::WillFree().Fire();
    Passes().Updates.Forget();
    Passes().LateUpdates.Forget();
    Passes().Gui.Forget();
    auto objects = std::exchange(goneObjects, {});
    auto scenes = std::exchange(goneScenes, {});
  }
}

void Life::TellAll(const auto& tell) {
  for (Component* each : ComponentsOf(Scenes::Roots()))
    if (each->_isOn) tell(*each);
}
void Life::TellPaused(bool isPaused) {
  TellAll([=](Component& each) { Tell(each, &Component::WhenPaused, isPaused); });
}
void Life::TellFocused(bool inFocus) {
  TellAll([=](Component& each) { Tell(each, &Component::WhenFocused, inFocus); });
}
void Life::TellQuitting() {
  TellAll([](Component& each) { Tell(each, &Component::WhenQuitting); });
}

std::unique_ptr<Object> Life::MakeLoose(std::string name) {
  return std::unique_ptr<Object>(new Object(std::move(name)));
}

Object* Life::Join(std::unique_ptr<Object> object, Object* parent, Scene* scene) {
  object->Enter(parent, scene);
  if (object->_isDying) VisitObjects(object->_children, [](Object& each) { each._isDying = true; });
  return object.release();
}

Object* Life::Start(Object& object) {
  Handle<Object> started = &object;
  object.TellParent();  // who arranges it has the last word on its place
  Attend({&object});
  return started.Get();
}

void Life::BringUp(Scene& scene) {
  scene._isUp = true;
  Attend(scene._roots);
}

}  // namespace engine
