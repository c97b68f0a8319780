#pragma once

#include <memory>

#include "engine/base/Base.h"
#include "engine/objects/Object.h"

namespace engine {

// A tree of objects with components and authored values, to be copied into a scene. References inside it point into
// each copy.
class Template : public Asset {
 public:
  // Below the parent at its local zero; at the top of the active scene at the origin without one. Created and enabled
  // run before it returns.
  Object* Copy(Object* parent = nullptr) const;
  Object* CopyAtOwnPlace(Object* parent) const;  // at the place that the template itself has
  Object* CopyAt(Vector3 position, Object* parent) const;

  template <class T>
  T* Copy(Object* parent = nullptr) const {
    Object* copy = Copy(parent);
    return copy ? copy->Get<T>() : nullptr;
  }

  // A use in the content: `std::shared_ptr<Template>` fields name the file.
};

// A component's template: the content names a file whose first object has a T.
template <class T>
struct TemplateOf {
  std::shared_ptr<Template> Source;
  explicit operator bool() const { return Source != nullptr; }
  T* Copy(Object* parent = nullptr) const { return Source->Copy<T>(parent); }
  T* CopyAtOwnPlace(Object* parent) const {
    Object* copy = Source->CopyAtOwnPlace(parent);
    return copy ? copy->Get<T>() : nullptr;
  }
};

// Authored values without a place in a scene. `CheckDescription` runs once after loading.
class DataAsset : public Asset {
 public:
  virtual void Describe(Fields&) {}
  virtual void CheckDescription() {}
};

}  // namespace engine
