/*
 * Maps the A/B test document to its fields, then numbers the tests by position.
 */
#include "game/configs/AbTestConfig.h"

namespace Verdalis {

void Segment::Describe(engine::Fields& f) {
  f("name", Name);
  f("probability", Probability);
}

void AbTestInfo::Describe(engine::Fields& f) {
  f("name", Name);
  f("min_client_version", MinClientVersion);
  f("segment", Segments);
  f("config", AffectedConfigs, {.In = "affected_configs"});
}

void AbTestConfig::Describe(engine::Fields& f) { f("test", AbTestInfos); }

// The third test gets 2, for example; inserting or moving a test in the document renumbers those
// after it.
void AbTestConfig::OnAfterParsing() {
  int position = 0;
  for (AbTestInfo& test : AbTestInfos) test.DistributionId = position++;
}

}  // namespace Verdalis
