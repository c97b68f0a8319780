/*
 * Converts between a document's file name and the class and variant behind it: Parse splits at the
 * first underscore, Make joins with one.
 */
#include "framework/content/ConfigsUtils.h"

#include "engine/base/Text.h"

namespace VQ {

constexpr std::string_view ending = ".xml";

std::optional<ConfigFileName> ConfigFileName::Parse(std::string_view fileName) {
  std::vector<std::string_view> parts = engine::Split(fileName, '.');
  std::erase(parts, "");
  if (parts.size() != 2 || parts[1] != ending.substr(1)) {
    engine::Console::Write(engine::LogType::Error, {}, engine::Format("Can't parse config file name '{0}'", fileName));
    return {};
  }
  // Only the first underscore separates: "ShopConfig_b_2.xml" gives "ShopConfig" and "b_2", and
  // without one the variant is empty.
  size_t end = parts[0].find('_');
  if (end == std::string_view::npos) return ConfigFileName{std::string(parts[0]), {}};
  return ConfigFileName{std::string(parts[0].substr(0, end)), std::string(parts[0].substr(end + 1))};
}

std::string ConfigFileName::Make(std::string_view configName, std::string_view variant) {
  // The explicit length of 3 keeps the null character in the set; without it the view would end
  // before it.
  if (variant.find_first_of(std::string_view("/\\\0", 3)) != std::string_view::npos) return {};
  std::string name(configName);
  if (!variant.empty()) name.append("_").append(variant);
  return name.append(ending);
}

}  // namespace VQ
