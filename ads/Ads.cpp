#include "ads/Ads.h"

#include "ads/common/AdWindow.h"
#include "ads/examples/AdNetworkExampleSceneHandler.h"
#include "ads/examples/AdSystemExampleSceneHandler.h"
#include "engine/objects/Types.h"

namespace Tovarel {

void RegisterAds() {
  engine::Types::Add<AdCommon::AdVideoPlayer, AdCommon::AdWindow, AdCommon::AdWindowPopup>();
  engine::Types::Add<AdSystem::Examples::AdSystemExampleSceneHandler,
                     ZephrinAdNetwork::Examples::AdNetworkExampleSceneHandler>();
}

}  // namespace Tovarel
