#include "engine/base/Living.h"

#include "engine/base/Exception.h"

namespace engine {

void ThrowDeadHandle(std::string_view typeName, bool wasGiven) {
  throw DeadHandleException(std::string(typeName) +
                            (wasGiven ? " has been destroyed but is still used" : " is used but was never set"));
}

}  // namespace engine
