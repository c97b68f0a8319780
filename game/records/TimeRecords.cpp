/*
 * Names the two values of a time counter that are saved.
 */
#include "game/records/TimeRecords.h"

#include "engine/base/Fields.h"

namespace Verdalis {

void TimeBlockState::Describe(engine::Fields& f) {
  f("start_time", StartTime);
  f("spend_in_app_time", SpendInApp);
}

}  // namespace Verdalis
