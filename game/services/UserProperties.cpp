#include "game/services/UserProperties.h"

namespace Verdalis::UserProperties {

void SetStoredBoosters(const BoostersInfoProvider& boosters) {
  for (const auto& each : engine::EnumOf<BoosterType>().Members)
    if (const auto type = static_cast<BoosterType>(each.Value); type != BoosterType::Unknown)
      Set(engine::Format("boost_{0}_in_storage", boosters.GetBoosterName(type)), boosters.GetBoosterAmount(type));
}

}  // namespace Verdalis::UserProperties
