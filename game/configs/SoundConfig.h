// The sounds of the game and the packages that hold them: one document for all regions and one for each.
#pragma once

#include "game/configs/BaseConfig.h"

namespace Verdalis {

struct SoundInfo {
  std::string Id;  // several may have the same
  std::string BundleName;
  std::string AssetName;
  void Describe(engine::Fields& f);
};

struct SoundConfig : BaseConfig<SoundConfig> {
  std::vector<SoundInfo> Sounds;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
