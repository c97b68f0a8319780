#pragma once

#include "game/records/QuestStates.h"

namespace Verdalis {

// How far a quest is, as an amount: of money, or of what it counts.
struct QuestAmounts {
  SoftCurrency Done, Wanted;  // never more done than wanted

  QuestAmounts(const BaseQuestState& quest, QuestType type)
      : Wanted(QuestGroups::IsBalanceType(type) ? quest.BalanceTarget : SoftCurrency(quest.Target)) {
    const SoftCurrency done = QuestGroups::IsBalanceType(type) ? quest.BalanceProgress : SoftCurrency(quest.Progress);
    Done = SoftCurrency::Clamp(done, SoftCurrency::Zero, Wanted);
  }
  float Share() const { return Wanted.IsZero() ? 1 : SoftCurrency::DivideFloat(Done, Wanted); }
};

}  // namespace Verdalis
