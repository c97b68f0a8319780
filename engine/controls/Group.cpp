#include "engine/controls/Group.h"

namespace engine {

void Group::Describe(Fields& f) {
  f("Alpha", _alpha);
  f("Interactable", _isInteractable);
}

}  // namespace engine
