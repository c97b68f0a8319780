// The asset packages of the game and the scenes in them.
#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/content/IConfig.h"

namespace engine {
class Fields;
}

namespace Verdalis {

// A group of packages that are needed together.
struct BundleTag {
  std::string Value;

  bool IsValid() const { return !Value.empty(); }
  std::string ToString() const { return IsValid() ? Value : "none"; }
  bool operator==(const BundleTag&) const = default;
};
bool Parse(std::string_view text, BundleTag& tag);
std::string Print(const BundleTag& tag);

struct BundleInfo {
  std::string Name;
  BundleTag Tag;
  std::vector<std::string> Scenes;
  void Describe(engine::Fields& f);
};

struct BundleConfig : VQ::IConfig {
  engine::OrderedMap<std::string, BundleInfo> Bundles;  // by name
  bool Load(VQ::XmlNode root) override;                 // throws for a package or scene without a name
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis

template <>
struct std::hash<Verdalis::BundleTag> {
  size_t operator()(const Verdalis::BundleTag& tag) const { return std::hash<std::string>()(tag.Value); }
};
