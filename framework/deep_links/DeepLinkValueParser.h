#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace VQ::DeepLinkSupport {

// Takes a parameter out of an address: "game://open?deep_link_value=abc&x=1". Empty when it isn't there.
class DeepLinkValueParser {
 public:
  static std::string GetValueFromUrl(std::string_view url, std::string_view parameterName);
  // The part behind the name, of an address that has been cut at every "?", "=" and "&".
  static std::string GetParameterByName(const std::vector<std::string_view>& parts, std::string_view parameterName);
};

}  // namespace VQ::DeepLinkSupport
