#pragma once

#include <memory>

#include "engine/base/Base.h"
#include "engine/objects/Object.h"

namespace engine {

class ContentFile;

// Where a copy comes to stand below its parent: at the zero point, unturned; or at the place that the template has.
ENUM(CopyPlace, Zero, Own)

// A tree of objects with components and authored values, to be copied into a scene. References inside it point into
// each copy.
class Template : public Asset {
 public:
  explicit Template(std::shared_ptr<const ContentFile> file);
  ~Template() override;

  // Below the parent or at the top of the active scene. Created and enabled run before it returns; null when they
  // destroyed it.
  Object* Copy(Object* parent = nullptr, CopyPlace place = CopyPlace::Zero) const;
  template <class T>
  T* Copy(Object* parent = nullptr, CopyPlace place = CopyPlace::Zero) const {
    Object* copy = Copy(parent, place);
    return copy ? copy->Get<T>() : nullptr;
  }

  // What its first object has, with the authored values: to be read, not to be used.
  template <class T>
  const T* Get() const {
    return _original ? _original->Get<T>() : nullptr;
  }
  template <class T>
  bool MayHave() const {  // while it is being loaded nobody knows
    return !_original || _original->Get<T>();
  }

  const ContentFile& File() const { return *_file; }

 protected:
  void WhenLoaded() override;

 private:
  std::shared_ptr<const ContentFile> _file;
  std::unique_ptr<Object> _original;  // never active
};

// A component's template: the content names a file whose first object has a T.
template <class T>
struct TemplateOf {
  std::shared_ptr<Template> Source;

  explicit operator bool() const { return Source != nullptr; }
  const T* operator->() const { return Source->Get<T>(); }  // the authored values
  T* Copy(Object* parent = nullptr, CopyPlace place = CopyPlace::Zero) const { return Source->Copy<T>(parent, place); }
};

template <class T>
struct detail::Shape<TemplateOf<T>> {
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::SharedAsset;
    type.Target = &typeid(T);
    type.Pointee = [](const void* value) -> Living* { return As<TemplateOf<T>>(value).Source.get(); };
    type.BindAsset = [](void* value, const std::shared_ptr<Asset>& target) {
      auto source = std::dynamic_pointer_cast<Template>(target);
      bool fits = source && source->template MayHave<T>();
      As<TemplateOf<T>>(value).Source = fits ? source : nullptr;
      return fits;
    };
  }
};

// Authored values without a place in a scene. `CheckDescription` runs once after loading.
class DataAsset : public Asset {
 public:
  virtual void Describe(Fields&) {}
  virtual void CheckDescription() {}

 protected:
  void WhenLoaded() override;

 private:
  friend class ContentFile;
  std::shared_ptr<const ContentFile> _file;  // until it is read
};

}  // namespace engine
