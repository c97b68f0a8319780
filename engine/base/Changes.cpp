#include "engine/base/Changes.h"

namespace engine::Changes {
namespace {

uint64_t count = 1;  // nobody has seen the first one

}  // namespace

void Note() { ++count; }
uint64_t Count() { return count; }

}  // namespace engine::Changes
