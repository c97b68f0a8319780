/*
 * Cuts the text of a field list into trimmed names, one per call.
 */
#include "engine/base/Fields.h"

#include "engine/base/Text.h"

namespace engine {

std::string_view Fields::NextName(std::string_view names, size_t& from) {
  size_t to = names.find(',', from);
  std::string_view name = Trim(names.substr(from, to - from));
  // For "A, B", `from` goes 0, 2, 4.
  from = to == std::string_view::npos ? names.size() : to + 1;
  return name;
}

}  // namespace engine
