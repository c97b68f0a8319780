#include "game/ui/kit/FarmVersionText.h"

#include "framework/core/ProjectContext.h"
#include "game/ads/AdIntegrationsController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void FarmVersionText::Refresh() {
  std::string configs;
  if (ShowConfigVersion)
    configs =
        engine::Format("Balance version: {0}\nDrone config version: {1}\nAd config version: {2}\n",
                       Player<FarmController>().GetFarmVersion(), Player<DefsController>().GetDroneConfigVersion(),
                       Player<AdIntegrationsController>().ConfigVersion());
  Get<engine::Label>()->SetText(
      TransFormat("Gameplay.BuildVersion", VQ::ProjectContextResolver::Version().ClientVerString(), configs));
}

}  // namespace Verdalis
