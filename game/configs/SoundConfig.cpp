#include "game/configs/SoundConfig.h"

namespace Verdalis {

void SoundInfo::Describe(engine::Fields& f) {
  f("id", Id);
  f("bundle_name", BundleName);
  f("asset_name", AssetName);
}

void SoundConfig::Describe(engine::Fields& f) { f("sound", Sounds); }

}  // namespace Verdalis
