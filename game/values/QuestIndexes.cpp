#include "game/values/QuestIndexes.h"

#include "engine/base/Fields.h"
#include "engine/base/Format.h"

namespace Verdalis {

void MetaQuestIndex::Describe(engine::Fields& f) {
  f("group_index", GroupIndex);
  f("quest_index", QuestIndex);
}

std::string Print(const MetaQuestIndex& index) {
  return engine::Format("({0},{1})", index.GroupIndex, index.QuestIndex);
}

}  // namespace Verdalis
