#include "game/farm_views/Hiders.h"

#include "engine/controls/ControlTweens.h"
#include "game/events/FarmEvents.h"
#include "game/farm_views/FieldView.h"

namespace Verdalis {
namespace {

constexpr float FadeSeconds = 0.3F;

}  // namespace

bool BaseHider::IsComplete() const {
  if (!_isComplete) _isComplete = Test();
  return _isComplete;
}

bool BaseHider::IsDue() const {
  if (!_above) return IsComplete();
  for (const BaseHider* each = _above.Get(); each; each = each->_above.Get())
    if (!each->IsComplete()) return false;
  return true;
}

// What was in play before the scene began is there at once; what comes later fades in.
void BaseHider::Refresh() {
  const bool isFirst = std::exchange(_isFirst, false);
  if (_isShown || !Element) return;
  _isShown = IsDue();
  Element->Owner().SetActive(_isShown);
  if (isFirst || !_isShown) return;
  Element->SetAlpha(0);
  Element->SetInteractable(false);
  engine::Sequence(*this)
      .AppendInterval(Delay())
      .AppendCallback([this] {
        Element->SetInteractable(true);
        VQ::EventManager::Fire(Events::HiderDisabled{{}, &Element->Owner()});
      })
      .Append(FadeTo(*Element, 1, FadeSeconds));
}

void JoiningHider::Describe(engine::Fields& f) {
  BaseHider::Describe(f);
  FIELDS(f, First, Second)
}

void JoiningHider::Init() {
  Join(*First);
  Join(*Second);
}

float JoiningHider::Delay() const {
  const auto delayOf = [](const BaseHider& each) { return each.IsComplete() ? each.Delay() : 0; };
  return std::max(delayOf(*First), delayOf(*Second));
}

void LevelBasedHider::Describe(engine::Fields& f) {
  BaseHider::Describe(f);
  FIELDS(f, Check, MinShowLevel)
}

bool LevelBasedHider::Test() const {
  const int level = Info().LevelId().GlobalIndex() + 1;
  switch (Check) {
    case LevelCheck::Less: return level < MinShowLevel;
    case LevelCheck::More: return level > MinShowLevel;
    case LevelCheck::Equal: return level == MinShowLevel;
    case LevelCheck::MoreOrEqual: return level >= MinShowLevel;
  }
  return false;
}

void FieldBasedHider::Describe(engine::Fields& f) {
  BaseHider::Describe(f);
  FIELDS(f, FieldTypeToHide)
}

bool FieldBasedHider::Test() const {
  const auto* field = Owner().GetAbove<FieldView>();
  return !field || Info().GetFieldType(field->FieldIndex) != FieldTypeToHide;
}

void ActiveQuestBasedHider::Describe(engine::Fields& f) {
  BaseHider::Describe(f);
  FIELDS(f, Type, FieldType)
}

// Of all quests up to the one that is active.
bool ActiveQuestBasedHider::Test() const {
  const int last = std::min(Info().GetEndedQuestsNum(), Info().GetQuestsNum() - 1);
  for (int i = 0; i <= last; ++i) {
    const auto quest = Info().GetQuestState(i);
    if (quest && quest->QuestType == Type &&
        (FieldType.empty() || quest->FieldIndex == Info().GetFieldIndex(FieldType)))
      return true;
  }
  return false;
}

void AnyFieldUpgradeBasedHider::Describe(engine::Fields& f) {
  BaseHider::Describe(f);
  FIELDS(f, MinUpgradeStep)
}

bool AnyFieldUpgradeBasedHider::Test() const {
  for (int field = 0; field < Info().GetOpenFieldsNum(); ++field) {
    const int level = Info().GetCurFieldUpgradeLevel(field, false);
    const int wanted = std::min(level + MinUpgradeStep, Info().GetMaxFieldUpgradeLevel(field) - 1);
    if (Info().CurSoft() >= Info().GetFieldUpgradePrice(field, level, wanted)) return true;
  }
  return false;
}

void UpgradeFieldHider::Describe(engine::Fields& f) {
  BaseHider::Describe(f);
  FIELDS(f, FieldIndex, FieldDestLevel)
}

bool UpgradeFieldHider::Test() const {
  if (!Info().HasField(FieldIndex)) return false;
  const int level = std::min(FieldDestLevel, Info().GetMaxFieldUpgradeLevel(FieldIndex) - 1);
  return Info().CurSoft() >= Info().GetFieldUpgradePrice(FieldIndex, level);
}

}  // namespace Verdalis
