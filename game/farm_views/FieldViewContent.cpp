#include "game/farm_views/FieldViewContent.h"

#include "framework/log/Log.h"
#include "game/values/LogTags.h"

namespace Verdalis {

void FieldBlockView::CheckDescription() {
  if (States.empty())
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, this, "Field's block doesn't have entries to show");
}

void FieldBlockView::Refresh(int fieldLevel, int startLevel) {
  const bool isShown = fieldLevel >= startLevel;
  const size_t stage = fieldLevel >= Stage3MinLevel ? 2 : fieldLevel >= Stage2MinLevel ? 1 : 0;
  const float size = !isShown ? 0 : Sizes.empty() ? 1 : Sizes[std::min(stage, Sizes.size() - 1)];
  Owner().SetActive(isShown);
  const float before = std::exchange(_size, size);
  if (size == before) return;
  if (before <= 0) Owner().SetLocalScale({size, before < 0 ? size : 0, 1});
  if (before >= 0) ScaleTo(Owner(), {size, size, 1}, 0.4F).SetEase(engine::Ease::OutBack);  // an upgrade lets it grow
}

// Plants have a picture for each step of their growth. A new one springs up.
void FieldBlockView::ShowGrowth(float progress) {
  if (States.empty()) return;
  const float steps = std::clamp(progress, 0.0F, 1.0F) * static_cast<float>(States.size());
  const size_t shown = std::min(static_cast<size_t>(steps), States.size() - 1);
  for (size_t i = 0; i < States.size(); ++i) States[i]->SetActive(i == shown);
  const float rise = Eased(engine::Ease::OutBack, std::min(1.0F, (steps - static_cast<float>(shown)) * 3));
  // In steps that nobody sees: most frames then have nothing new to draw here, and the fields are half of the screen.
  constexpr float Steps = 8;
  const auto wind =
      static_cast<float>(std::sin(engine::Clock::SinceStart() * 2 + static_cast<double>(Owner().Position().Y)));
  States[shown]->SetLocalScale({1, 0.7F + 0.3F * rise + 0.02F * std::round(wind * Steps) / Steps, 1});
}

void FieldViewContent::CheckDescription() {
  if (Stops.empty()) VQ::Log::TraceError(VerdalisLogTag::Behaviour, this, "FieldViewContent: wrong description");
}

void FieldViewContent::Refresh(int fieldLevel) {
  for (size_t i = 0; i < Blocks.size(); ++i) Blocks[i]->Refresh(fieldLevel, static_cast<int>(i));
  const int last = std::max(static_cast<int>(Stops.size()) - 1, 0);
  _curFarmerEndPointIndex = static_cast<size_t>(std::clamp(fieldLevel / 2, 0, last));
}

void FieldViewContent::ShowGrowth(float progress) {
  for (const auto& block : Blocks) block->ShowGrowth(progress);
}

}  // namespace Verdalis
