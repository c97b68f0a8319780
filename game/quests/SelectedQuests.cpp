#include "game/quests/FarmQuestKinds.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

using enum QuestReplaceReason;

// What a type that only says what kind of quest is wanted can become.
struct Selection {
  QuestType Type;
  std::vector<QuestType> Choices;
  QuestType WhenNoneIsLeft;
};

const Selection& SelectionOf(QuestType type) {
  using enum QuestType;
  static const Selection all[] = {
      {SoftQuest, {CollectSoft, SpendSoft}, CollectSoft},
      {RegularQuest, {UpgradeField, UpgradeAnyField, StorageQuest}, FillerQuest},
      {FillerQuest, {CollectSoftFromField}, CollectSoft},
      {InstantQuest, {UpgradeRobot, HireManager}, FillerQuest},
  };
  return *std::ranges::find(all, type, &Selection::Type);
}

// Draws what the player didn't have lately. A type that was handed out and didn't suit the farm isn't tried again for
// the same quest, so that the search ends.
class SelectorQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  void ResetState() override { _handedOut.clear(); }
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState&) override {
    const Selection& selection = SelectionOf(Type);
    std::vector<QuestType> choices = selection.Choices;
    std::erase_if(choices, [this](QuestType type) { return std::ranges::count(_handedOut, type) || WasRecent(type); });
    _handedOut.push_back(RandUtils::GetRandomItem(choices, selection.WhenNoneIsLeft));
    return FormReplaceRequest(_handedOut.back(), Randomizer);
  }
  bool ProcessStaticQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    if (Type == QuestType::SoftQuest) {
      VQ::Log::TraceError(
          VerdalisLogTag::Gameplay,
          "Can't process soft  quest as static quest. This is only dynamic quest. Fallback to dynamic quest");
      return false;
    }
    LogStaticProcessorNotFound();
    questState.QuestType = QuestType::CollectSoft;
    if (Type == QuestType::RegularQuest)
      questState.Target = 1;
    else
      questState.BalanceProgress = 100;
    return true;
  }

 private:
  bool WasRecent(QuestType type) const {
    if (Type == QuestType::SoftQuest) return false;
    if (type != QuestType::StorageQuest) return HasInHistoryQuest(type);
    return HasInHistoryQuest(QuestType::UpgradeTruck) && HasInHistoryQuest(QuestType::UpgradeConveyor);
  }

  std::vector<QuestType> _handedOut;
};

constexpr FarmQuestKind Kinds[] = {
    {.Type = QuestType::SoftQuest, .MakeProcessor = Processor<SelectorQuestProcessor>},
    {.Type = QuestType::RegularQuest, .MakeProcessor = Processor<SelectorQuestProcessor>},
    {.Type = QuestType::FillerQuest, .MakeProcessor = Processor<SelectorQuestProcessor>},
    {.Type = QuestType::InstantQuest, .MakeProcessor = Processor<SelectorQuestProcessor>},
};

}  // namespace

std::span<const FarmQuestKind> SelectedQuests() { return Kinds; }

}  // namespace Verdalis
