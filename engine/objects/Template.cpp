/*
 * Builds templates and data assets from their content file: one original to be read, and a new
 * tree for each copy.
 */
#include "engine/objects/Template.h"

#include "engine/objects/ContentFile.h"
#include "engine/objects/Life.h"

namespace engine {

Template::Template(std::shared_ptr<const ContentFile> file) : _file(std::move(file)) {}
Template::~Template() = default;

void Template::WhenLoaded() { _original = _file->Build(true); }

Object* Template::Copy(Object* parent, CopyPlace place) const {
  // With a parent no scene is asked for, since Active would bring up an empty one when there is
  // none.
  Object* copy = Life::Join(_file->Build(false), parent, parent ? nullptr : Scenes::Active());
  if (place == CopyPlace::Zero) {
    copy->SetLocalPosition({});
    copy->SetLocalRotation({});
  }
  return Life::Start(*copy);
}

void DataAsset::WhenLoaded() {
  if (std::shared_ptr<const ContentFile> file = std::exchange(_file, nullptr)) file->Read(*this);
  Guarded([this] { CheckDescription(); }, Name());
}

}  // namespace engine
