#pragma once

#include "engine/base/Enum.h"

namespace Verdalis {

ENUM(SceneType, Unknown = -1, EntryPoint, Loading, Common, Farm, WorldMap)

// A scene and its kind, which its name tells. None by default.
struct SceneName {
  SceneType Type = SceneType::Unknown;
  std::string Value;

  bool IsValid() const { return !Value.empty() && Type != SceneType::Unknown; }
  std::string ToString() const { return IsValid() ? Value : "none"; }
  bool operator==(const SceneName&) const = default;

  static SceneType GetSceneType(std::string_view name);  // throws for a name that tells none
  static bool IsScenePresentInBundles(std::string_view name);
  // None for a scene that no package has.
  static SceneName GetScene(const std::string& name);
  SceneName GetLoading() const;   // what is seen while it loads
  SceneName GetCommon() const;    // what stands beside it, if anything does
  std::string GetBundle() const;  // the package that has it; empty for none
};

}  // namespace Verdalis
