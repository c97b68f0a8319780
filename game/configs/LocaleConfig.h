// The texts of one language.
#pragma once

#include <string>
#include <unordered_map>

#include "framework/content/IConfig.h"

namespace Verdalis {

// The key of a text is made of the names on the way to it: "Common.TimeHours".
struct LocaleConfig : VQ::IConfig {
  std::unordered_map<std::string, std::string> Translations;
  bool Load(VQ::XmlNode root) override;

 private:
  void LoadTexts(VQ::XmlNode node, const std::string& parentKey);
};

}  // namespace Verdalis
