/*
 * Reads the bundles and converts their tags from and to text.
 */
#include "game/configs/BundleConfig.h"

#include "framework/xml/XmlNodeExtensions.h"

namespace Verdalis {

// Every text is accepted; an empty one gives a tag that IsValid rejects.
bool Parse(std::string_view text, BundleTag& tag) {
  tag.Value = text;
  return true;
}
std::string Print(const BundleTag& tag) { return tag.Value; }

void BundleInfo::Describe(engine::Fields& f) {
  f("name", Name);
  f("tag", Tag);
  f("scene", Scenes, {.Attribute = "name"});
}

void BundleConfig::Describe(engine::Fields& f) { f("bundle", Bundles); }

// There is no Validate step here, so false is never returned; failure shows only as an exception.
bool BundleConfig::Load(VQ::XmlNode root) {
  VQ::LoadFields(root, *this);
  return true;
}

}  // namespace Verdalis
