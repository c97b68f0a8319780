#include "game/farm_views/QuestGuide.h"

#include "game/farm/FarmQuestsManager.h"

namespace Verdalis {

void QuestGuide::Refresh() {
  _goals.clear();
  const auto quest = Farm().FarmManager.FarmQuestsManager().GetActiveQuestsIndexes();
  if (quest.empty()) {
    if (Info().CanEndLevel()) _goals.emplace_back(&*NextLevelButton);
    IconBlock->Init(Info(), QuestType::CompleteFarmLevel, -1);
    return;
  }
  Quest->ShowIcon(*IconBlock);
  if (Info().IsQuestCompleted(quest.front())) _goals.emplace_back(&Quest->Owner());
  for (const auto& field : Quest->Fields->Fields())
    if (field->FieldUpgradeButton->IsWanted()) _goals.emplace_back(&field->FieldUpgradeButton->Owner());
}

const engine::Object* QuestGuide::FindGoal() const {
  const engine::Object* goal = nullptr;
  for (const auto& each : _goals) {
    if (!each || !each->IsActive()) continue;
    if (WayTo(*each) == 0) return nullptr;
    if (!goal) goal = each.Get();
  }
  return goal;
}

void QuestGuide::WhenUpdated() {
  if (IsResting()) return;
  const engine::Object* goal = Quest->Pages->Page() == 0 ? FindGoal() : nullptr;
  Button->Owner().SetActive(goal != nullptr);
  if (!goal) return;
  const bool isAbove = WayTo(*goal) > 0;
  auto& place = *engine::Layout::Of(&Button->Owner());
  const engine::Vector2 edge{0.5F, isAbove ? 1.0F : 0.0F};
  place.SetAnchor(edge);
  place.SetPivot(edge);
  place.SetAnchoredPosition({0, isAbove ? -Quest->Pages->Above : Quest->Pages->Below});
  Arrow->SetLocalRotation({0, 0, isAbove ? 0.0F : 180.0F});
}

void QuestGuide::Lead() {
  const engine::Object* goal = FindGoal();
  if (!goal) return;
  if (auto* machine = goal->Get<MachineUpgradeButton>()) return machine->Open();
  const engine::Rect view = Quest->Pages->Get<engine::Layout>()->WorldRect();
  Quest->Pages->ScrollBy(goal->Position().Y - view.Center().Y, 0.5F);
}

}  // namespace Verdalis
