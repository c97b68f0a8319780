#include "engine/objects/Component.h"

#include "engine/objects/Life.h"

namespace engine {

Object& Component::Owner() const {
  if (!_owner) throw Exception(engine::TypeName(typeid(*this)) + " has no object yet");
  return *_owner;
}

void Component::SetEnabled(bool isEnabled) {
  if (_isEnabled == isEnabled) return;
  _isEnabled = isEnabled;
  Life::Attend(*this);
}

bool Component::IsActiveAndEnabled() const { return _isEnabled && _owner && _owner->IsActive(); }

}  // namespace engine
