/*
 * Cuts an address at "?", "=" and "&" and returns the piece right behind the wanted name. Escapes
 * in the value are left as they are.
 */
#include "framework/deep_links/DeepLinkValueParser.h"

#include <algorithm>

namespace VQ::DeepLinkSupport {

std::string DeepLinkValueParser::GetValueFromUrl(std::string_view url, std::string_view parameterName) {
  std::vector<std::string_view> parts;
  for (size_t from = 0, to = 0; to != std::string_view::npos; from = to + 1) {
    to = url.find_first_of("?=&", from);
    parts.push_back(url.substr(from, to - from));
  }
  return GetParameterByName(parts, parameterName);
}

std::string DeepLinkValueParser::GetParameterByName(const std::vector<std::string_view>& parts,
                                                    std::string_view parameterName) {
  auto name = std::ranges::find(parts, parameterName);
  // A missing name leaves a distance of 0, a name that is the last piece a distance of 1; both
  // give an empty string.
  return parts.end() - name > 1 ? std::string(*(name + 1)) : std::string();
}

}  // namespace VQ::DeepLinkSupport
