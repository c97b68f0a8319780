#include "ads/Ads.h"

#include "ads/common/AdWindow.h"
#include "engine/objects/Types.h"

namespace Tovarel {

void RegisterAds() { engine::Types::Add<AdCommon::AdVideoPlayer, AdCommon::AdWindow, AdCommon::AdWindowPopup>(); }

}  // namespace Tovarel
