/*
 * Flattens a tree of named nodes into one map from dotted keys to texts, descending recursively
 * and handing each node's key to its children.
 */
#include "game/configs/LocaleConfig.h"

#include "framework/log/Log.h"
#include "framework/xml/XmlNodeExtensions.h"
#include "game/values/LogTags.h"

namespace Verdalis {

bool LocaleConfig::Load(VQ::XmlNode root) {
  for (VQ::XmlNode child : root.Children()) LoadTexts(child, {});
  return true;
}

void LocaleConfig::LoadTexts(VQ::XmlNode node, const std::string& parentKey) {
  std::string name = VQ::GetAttrValue(node, "name", "");
  std::string key = parentKey.empty() ? name : parentKey + "." + name;
  // A node without text adds no entry but still lends its name to the keys below. On a duplicate
  // key the later text wins and an error is logged.
  if (std::string text = VQ::GetAttrValue(node, "text", ""); !text.empty())
    if (!Translations.insert_or_assign(key, std::move(text)).second)
      VQ::Log::TraceErrorFormat(VerdalisLogTag::Locale, "Duplicate entries in loc file for '{0}'", key);
  for (VQ::XmlNode child : node.Children()) LoadTexts(child, key);
}

}  // namespace Verdalis
