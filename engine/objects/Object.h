#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Base.h"
#include "engine/objects/Component.h"

namespace engine {

class Scene;

// Decides an object's local place from outside, as a rectangle's layout does: the object asks it before its place is
// read and tells it when somebody set one.
class Placer {
 public:
  virtual void EnsurePlaced() = 0;
  virtual void WasPlaced(Vector2 localPosition) = 0;
  // One came, went, took another place among them or changed its activity.
  virtual void ChildrenChanged() = 0;

 protected:
  ~Placer() = default;
  // How it sets what it decided on, without hearing of it. The depth stays.
  static void Place(Object& object, Vector2 localPosition);
  static void Place(Object& object, Vector2 localPosition, Vector3 localScale);
};

ENUM(KeepPlace, Local, World)

// A node of the scene: a name, a place, components and ordered children. Its scene or its parent owns it.
class Object final : public Living {
 public:
  // At the top of the active scene, or below `parent` at its local zero.
  static Object* Make(std::string name, Object* parent = nullptr);
  ~Object() override;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  int64_t Id() const { return _id; }  // never reused
  std::string Path() const;           // "Farm/Fields/Place 1", for reports

  bool IsActiveSelf() const { return _isActive; }
  bool IsActive() const;  // and everything above it
  void SetActive(bool isActive);

  // Runs the last moments below it, makes every handle to them read null and returns; the memory goes at the end of
  // the frame. A second call does nothing.
  void Destroy();
  bool IsDying() const { return _isDying; }
  // It and what is below it stay when a scene replaces the others. For objects at the top.
  void SurviveSceneLoads();

  // --- Hierarchy
  Object* Parent() const { return _parent; }
  Scene* OwnScene() const;
  const std::vector<Object*>& Children() const { return _children; }
  void SetParent(Object* parent, KeepPlace keep = KeepPlace::World);  // null: to the top of its scene
  int Place() const;                                                  // among its siblings
  void SetPlace(int place);
  void SetFirst() { SetPlace(0); }
  void SetLast();
  bool IsBelow(const Object& other) const;    // or that object itself
  Object* Find(std::string_view path) const;  // "Body/Head" among its children, also inactive ones
  int Order() const;                          // counts in hierarchy order over everything that is up
  static int HierarchyVersion();              // another number after a change of parents, order or components

  // --- Place. Rotation in degrees about each axis.
  Vector3 LocalPosition() const;
  Vector3 LocalRotation() const { return _rotation; }
  Vector3 LocalScale() const;
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Vector3 degrees);
  void SetLocalScale(Vector3 scale);
  Vector3 Position() const;  // in the world
  void SetPosition(Vector3 position);
  Vector3 Rotation() const;
  void SetRotation(Vector3 degrees);
  Vector3 Scale() const;  // together with everything above it
  void SetScale(Vector3 scale);
  const Matrix& ToWorld() const;
  Matrix ToParent() const;
  Placer* OwnPlacer() const { return _placer; }  // the component that is one

  // --- Components. Adding runs created and enabled before it returns; it may return null when they destroyed it.
  template <class T>
  T* Add() {
    return static_cast<T*>(Attach(std::make_unique<T>()));
  }
  Component* Attach(std::unique_ptr<Component> component);
  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  // The first one of a class or an interface. Lookups skip what is being destroyed, unless it asks for its own.
  template <class T>
  T* Get() const {
    for (const auto& each : _components)
      if (T* fitting = dynamic_cast<T*>(each.get()); fitting && !each->IsDestroyed()) return fitting;
    return nullptr;
  }
  template <class T>
  T* GetBelow(bool withInactive = true) const;  // itself included, in hierarchy order
  template <class T>
  std::vector<T*> GetAllBelow(bool withInactive = true) const;
  template <class T>
  T* GetAbove() const;  // itself included, the nearest

 private:
  friend class Life;
  friend class Placer;
  friend class Scene;

  explicit Object(std::string name);
  std::vector<Object*>& Siblings() const;  // of one that has a parent or a scene
  void Leave();
  void Enter(Object* parent, Scene* scene);  // one of them
  void TellParent() const;
  void EnsurePlaced() const;
  const Matrix& CurrentToWorld() const;
  void WasMoved();  // everything below it moves along
  template <class T, class F>
  bool VisitBelow(bool withInactive, F&& visit) const;

  std::string _name;
  int64_t _id = 0;
  bool _isActive = true, _isDying = false;
  Object* _parent = nullptr;
  Scene* _scene = nullptr;  // of an object at the top
  std::vector<Object*> _children;
  std::vector<std::unique_ptr<Component>> _components;
  int _order = 0;
  Placer* _placer = nullptr;
  Vector3 _position, _rotation, _scale{1, 1, 1};
  mutable Matrix _toWorld;
  mutable bool _isPlaceStale = true;
};

template <class T, class F>
bool Object::VisitBelow(bool withInactive, F&& visit) const {
  if (!withInactive && !_isActive) return false;
  for (size_t i = 0; i < _components.size(); ++i)
    if (T* fitting = dynamic_cast<T*>(_components[i].get()); fitting && !_components[i]->IsDestroyed())
      if (visit(fitting)) return true;
  for (size_t i = 0; i < _children.size(); ++i)
    if ((_isDying || !_children[i]->_isDying) && _children[i]->VisitBelow<T>(withInactive, visit)) return true;
  return false;
}

template <class T>
T* Object::GetBelow(bool withInactive) const {
  T* found = nullptr;
  VisitBelow<T>(withInactive, [&](T* each) { return (found = each) != nullptr; });
  return found;
}

template <class T>
std::vector<T*> Object::GetAllBelow(bool withInactive) const {
  std::vector<T*> all;
  VisitBelow<T>(withInactive, [&](T* each) {
    all.push_back(each);
    return false;
  });
  return all;
}

template <class T>
T* Object::GetAbove() const {
  for (const Object* object = this; object; object = object->_parent)
    if (T* fitting = object->Get<T>()) return fitting;
  return nullptr;
}

template <class T>
T* Component::Get() const {
  return Owner().Get<T>();
}
template <class T>
T* Component::GetBelow() const {
  return Owner().GetBelow<T>();
}

}  // namespace engine
