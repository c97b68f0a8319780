#include "game/ui/kit/DevInfo.h"

#include "game/shell/context/Configs.h"

namespace Verdalis {

void DevInfoHider::Refresh() {
  const bool isForDevelopers = Configs::Current().EnableDevInfo;
  for (const auto& each : ObjectsToHide) each->SetActive(isForDevelopers);
}

}  // namespace Verdalis
