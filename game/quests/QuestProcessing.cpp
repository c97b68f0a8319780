/*
 * Builds the exception's message from the quest's type and the three values that can hold its
 * goal.
 */
#include "game/quests/QuestProcessing.h"

namespace Verdalis {

QuestValidateException::QuestValidateException(const FarmQuestState& state)
    : ExceptionOf(engine::Format("Failed to validate: '{0}' with Target '{1}' | RobotLevel:'{2}' | BalanceTarget:'{3}'",
                                 state.QuestType, state.Target, state.RobotLevel, state.BalanceTarget.ToString())) {}

}  // namespace Verdalis
