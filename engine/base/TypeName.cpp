#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

std::string FullTypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                   &std::free);
  return name ? name.get() : type.name();
}

std::string TypeName(const std::type_info& type) { return std::string(ShortName(FullTypeName(type))); }

}  // namespace engine
