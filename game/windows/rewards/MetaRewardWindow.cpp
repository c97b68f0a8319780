#include "game/windows/rewards/MetaRewardWindow.h"

#include "engine/frames/ObjectTweens.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/starters/SceneScope.h"
#include "game/ui/Texts.h"
#include "game/values/LogTags.h"

namespace Verdalis {

int MetaRewardWindow::MaxAds() const { return Scope->AdIntegrationsManager.GetMetaRewardWindowAdMaxViews(); }

void MetaRewardWindow::WhenOpened() {
  // First: whoever hears of the new buildings counts none that is still to come.
  if (WhenPaid) std::exchange(WhenPaid, {})(Reward);
  BaseRewardWindow::WhenOpened();
  CollectButton->Clicked.Add({this, &MetaRewardWindow::Hide});
  SoundHelper::PlaySound(SoundHelper::GetRewardSoundId);
  ShowCards();
}

void MetaRewardWindow::ShowCards() {
  const size_t count = Reward.MetaBuildings.size();
  if (count > MetaRewardCards.size())
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, "Not all reward fitted to screen. Some rewards were hided");
  const size_t shown = std::min(count, MetaRewardCards.size());
  const size_t ad =
      CanOfferAd() && shown > 0 ? static_cast<size_t>(engine::Random::Int(0, static_cast<int>(shown))) : shown;
  for (size_t i = 0; i < MetaRewardCards.size(); ++i) {
    RewardCard& card = *MetaRewardCards[i];
    card.Owner().SetActive(i < shown);
    if (i >= shown) continue;
    const RewardPart part{RewardType::MetaBuilding, i};
    card.Show(Reward, part);
    if (i == ad)
      card.OfferAd(
          Source, TransFormat("Gameplay.RewardWindow.AdButtonText", AdMultiplier()),
          [this, part] { MultiplyAfterAd(part); },
          [this, &card] {
            ShowCards();
            PunchScale(card.Owner(), {0.12F, 0.12F, 0}, 0.6F, {.Count = 4});
          });
  }
}

}  // namespace Verdalis
