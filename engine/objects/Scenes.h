#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Base.h"
#include "engine/objects/Object.h"

namespace engine {

// Owns its objects. The first one in the file is the scene's starter and is destroyed last.
class Scene : public Living {
 public:
  explicit Scene(std::string name) : _name(std::move(name)) {}
  ~Scene() override;
  const std::string& Name() const { return _name; }
  const std::vector<Object*>& Roots() const { return _roots; }

 private:
  friend class Object;
  friend class Life;
  std::string _name;
  std::vector<Object*> _roots;
  bool _isUp = false;  // its objects get no moments before
  bool _isDying = false;
};

ENUM(SceneMode, Replace, Beside)

// A scene on its way: 0…0.9 while it loads, 1 when it is active.
struct SceneLoading {
  std::string Name;
  float Progress = 0;
  bool IsDone = false;
  bool Failed = false;
};

// The scenes that are up. Loads are carried out at the end of a frame, in the order of asking, one a frame, so that the
// caller may live in a scene that goes.
namespace Scenes {

void Load(std::string name);  // replaces all others
std::shared_ptr<const SceneLoading> LoadAsync(std::string name, SceneMode mode);

Scene* Active();  // an empty one when none was loaded

// After the new objects were enabled and before their first frame.
Signal<Scene&, SceneMode>& WasLoaded();
Signal<Scene&>& ActiveChanged();

// Before the memory of what was destroyed goes: the last moment for what still points to it.
Signal<>& WillFree();

std::vector<Object*> Roots();  // of all loaded scenes, then the lasting ones; none that is being destroyed

// The first live component of a class on an active object, lasting ones included.
template <class T>
T* Find() {
  for (Object* root : Roots())
    if (T* found = root->GetBelow<T>(false)) return found;
  return nullptr;
}

// The program's end: the scenes go first, then the lasting objects, the newest first, then all listeners.
void DestroyAll();

}  // namespace Scenes

// Gives objects and scenes their turns in every frame.
void StartObjects();

}  // namespace engine
