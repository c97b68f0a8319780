/*
 * Reads the small pieces that several configurations share.
 */
#include "game/configs/BaseConfig.h"

namespace Verdalis {

void ConfigVersionInfo::Describe(engine::Fields& f) { f("value", Value); }

void WeightedObject::Describe(engine::Fields& f) { f("chance", Chance); }

void BaseQuestInfo::Describe(engine::Fields& f) { f("type", QuestType); }

template <class T>
void BaseLevelList<T>::Describe(engine::Fields& f) {
  f("level", Levels, {.Format = std::is_same_v<T, VQ::TimeDelta> ? "cmplx" : ""});
}
// The template's body is visible only in this source file, so a list of another type needs its own
// line here or it won't link.
template struct BaseLevelList<int>;
template struct BaseLevelList<float>;
template struct BaseLevelList<VQ::TimeDelta>;

void FloatRange::Describe(engine::Fields& f) {
  f("min_bonus", MinBonus);
  f("max_bonus", MaxBonus);
}

}  // namespace Verdalis
