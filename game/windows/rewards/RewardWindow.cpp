#include "game/windows/rewards/RewardWindow.h"

#include "engine/controls/Pointer.h"
#include "engine/drawing/Screen.h"
#include "engine/frames/Routines.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/GameState.h"
#include "game/state/RewardCollector.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/CollectManager.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

constexpr float WideScreen = 0.745F;  // from here on there is no room for a button below the cards
constexpr float FallHeight = 1900, JumpHeight = 160, FallingTime = 0.5F, SquashTime = 0.2F, DelayBetweenJumps = 3;

}  // namespace

// --- What all reward windows do

void BaseRewardWindow::WhenOpened() {
  if (Reward.IsEmpty()) VQ::Log::TraceError(VerdalisLogTag::Behaviour, "Reward is empty");
  if (!IsViewOnly) {
    _adMultiplier = Scope->AdIntegrationsManager.GetAdMultiplier(Source);
    Scope->RewardCollector().CollectReward(Reward, Source);
    if (WhenPaid) WhenPaid(Reward);
  }
  SetHidingCallback([this] {
    if (WhenTaken) WhenTaken(Reward);
    if (auto* flights = engine::Scenes::Find<CollectManager>()) flights->ShowReward(Reward, &Owner());
  });
}

void BaseRewardWindow::MultiplyAfterAd(const RewardPart& part) {
  ++_adsWatched;
  const RewardInfo more = TakeOut(Reward, part).MultiplyAllItems(_adMultiplier - 1);
  Scope->RewardCollector().CollectReward(more, Source);
  RewardInfo::Accumulate(Reward, more);
}

// --- The chest

void RewardWindow::Describe(engine::Fields& f) {
  FIELDS(f, ChestImage, OpenedChest, ChestButton, SkipButton, MoreCardButton, ContinueButton, BackgroundButton)
  FIELDS(f, ChestRoot, FullRewardRoot, MoreCardButtonText, AppearingCard, CardAppearingVfx, RewardCards)
}

int RewardWindow::MaxAds() const { return Scope->AdIntegrationsManager.GetRewardWindowAdMaxViews(); }

void RewardWindow::WhenOpened() {
  BaseRewardWindow::WhenOpened();
  _parts = PartsOf(Reward);
  ChestButton->Clicked.Add({this, &RewardWindow::OpenChest});
  SkipButton->Clicked.Add({this, &RewardWindow::ShowNextCard});
  MoreCardButton->Clicked.Add({this, &RewardWindow::ShowMoreCards});
  ContinueButton->Clicked.Add({this, &RewardWindow::Hide});
  BackgroundButton->Clicked.Add({this, &RewardWindow::Hide});
  _cardPlace = AppearingCard->Owner().LocalPosition();
  _chestPlace = OpenedChest->Owner().LocalPosition();
  AppearingCard->Owner().SetActive(false);
  SkipButton->Owner().SetActive(false);
  FullRewardRoot->SetActive(false);
  for (const auto& card : RewardCards) card->Owner().SetActive(false);  // until they are laid out
  if (auto shop = Player<SpriteSetupController>().ShopSpriteSetup(); shop && !ChestType.empty()) {
    ChestImage->Sprite = shop->GetChestSprite(ChestType);
    OpenedChest->Sprite = shop->GetChestWindowSprite(ChestType);
  }
  SoundHelper::PlaySound(SoundHelper::GetRewardSoundId);
  if (SkipsChest)
    OpenChest();
  else
    DropChest();
}

void RewardWindow::Play(engine::Sequence moves) {
  _moves.Kill();
  _moves = std::move(moves);
}

void RewardWindow::DropChest() {
  engine::Object& chest = *ChestRoot;
  const engine::Vector3 rest = chest.LocalPosition();
  chest.SetLocalPosition(rest + engine::Vector3{0, FallHeight, 0});
  ChestButton->SetInteractable(false);
  Play(engine::Sequence(*this)
           .Append(MoveTo(chest, rest, FallingTime, engine::Space::Local).SetEase(engine::Ease::InCubic))
           .AppendCallback([this] { ChestButton->SetInteractable(true); })
           .Append(ScaleTo(chest, {1.15F, 0.8F, 1}, SquashTime).SetEase(engine::Ease::OutCubic))
           .Append(ScaleTo(chest, {1, 1, 1}, SquashTime).SetEase(engine::Ease::InCubic))
           .AppendCallback([this] { LetChestJump(); }));
}

void RewardWindow::LetChestJump() {
  engine::Object& chest = *ChestRoot;
  const engine::Vector3 rest = chest.LocalPosition(), top = rest + engine::Vector3{0, JumpHeight, 0};
  using engine::Ease, engine::Space;
  engine::Sequence jump(*this);
  jump.AppendInterval(DelayBetweenJumps)
      .Append(ScaleTo(chest, {1.15F, 0.8F, 1}, SquashTime).SetEase(Ease::OutCubic))
      .Append(MoveTo(chest, top, SquashTime, Space::Local).SetEase(Ease::OutCubic))
      .Join(ScaleTo(chest, {0.9F, 1.15F, 1}, SquashTime))
      .Append(MoveTo(chest, rest, SquashTime, Space::Local).SetEase(Ease::InCubic))
      .Join(ScaleTo(chest, {1.15F, 0.8F, 1}, SquashTime))
      .Append(ScaleTo(chest, {1, 1, 1}, SquashTime).SetEase(Ease::InCubic))
      .SetLoops(-1);
  Play(std::move(jump));
}

void RewardWindow::OpenChest() {
  if (_parts.empty()) {
    Controller().Show();  // one that skips its chest is still to be shown
    return Hide();
  }
  engine::Object& chest = OpenedChest->Owner();
  chest.SetActive(OpenedChest->Sprite != nullptr);
  chest.SetLocalPosition(ChestRoot->LocalPosition());  // it flies open where it stood, and gives way to what comes out
  chest.SetLocalScale({1.45F, 1.2F, 1});
  ChestRoot->SetActive(false);
  SkipButton->Owner().SetActive(true);
  CardAppearingVfx->Play();
  ShowNextCard();
}

// Each jumps out of the chest and has a second of its own, or less if the player taps.
void RewardWindow::ShowNextCard() {
  if (_next >= _parts.size()) return ShowFullReward();
  engine::Object& card = AppearingCard->Owner();
  card.SetActive(true);
  const RewardPart& part = _parts[_next++];
  AppearingCard->Show(Reward, part);
  if (part.Type == RewardType::Robot) AppearingCard->RewardAmountText->SetText("x1");  // its level comes with the rest
  card.SetLocalScale({0, 0, 1});
  engine::Object& chest = OpenedChest->Owner();
  if (_next > 1) chest.SetLocalScale({1.15F, 0.85F, 1});
  card.SetLocalPosition(OpenedChest->Sprite ? chest.LocalPosition() : _cardPlace);
  Play(engine::Sequence(*this)
           .Append(ScaleTo(card, {1.5F, 1.5F, 1}, 0.4F))
           .Join(MoveTo(card, _cardPlace, 0.4F, engine::Space::Local).SetEase(engine::Ease::OutBack))
           .Join(MoveTo(chest, _chestPlace, 0.3F, engine::Space::Local))
           .Join(ScaleTo(chest, {1, 1, 1}, 0.4F).SetEase(engine::Ease::OutBack))
           .Append(ScaleTo(card, {1.25F, 1.25F, 1}, 0.2F))
           .AppendInterval(0.5F)
           .AppendCallback([this] { ShowNextCard(); }));
}

void RewardWindow::ShowFullReward() {
  AppearingCard->Owner().SetActive(false);  // it is among the others now
  ScaleTo(OpenedChest->Owner(), {0, 0, 1}, 0.15F).OnComplete([this] { OpenedChest->Owner().SetActive(false); });
  SkipButton->Owner().SetActive(false);
  FullRewardRoot->SetActive(true);
  const engine::Vector2 screen = engine::Screen::Size();
  const bool closesBesideCards = AdMultiplier() < 2 && screen.X / screen.Y >= WideScreen;
  BackgroundButton->Owner().SetActive(closesBesideCards);
  engine::Pointer::TellOfNews();  // who has tapped the cards away taps on for a moment
  ContinueButton->Owner().SetActive(!closesBesideCards);
  ContinueButton->Owner().SetLocalScale({0, 0, 1});
  ScaleTo(ContinueButton->Owner(), {1, 1, 1}, 0.25F).SetEase(engine::Ease::OutBack).SetDelay(0.3F);
  ShowPage(0);
}

void RewardWindow::ShowMoreCards() {
  _moves.Complete(true);  // who taps fast gets on fast
  ShowPage(_pageEnd);
}

// First the kind is drawn, then one of it. The lot may fall on another page, or on the super barn, which has no more.
size_t RewardWindow::DrawAdCard() const {
  const auto draw = [](const auto& from) {
    return from.at(static_cast<size_t>(engine::Random::Int(0, static_cast<int>(from.size()))));
  };
  std::vector<RewardType> kinds;
  for (const RewardPart& each : _parts)
    if ((CanBeMultiplied(each) || each.Type == RewardType::SuperBarn) && !std::ranges::count(kinds, each.Type))
      kinds.push_back(each.Type);
  if (kinds.empty()) return _parts.size();
  const RewardType kind = draw(kinds);
  std::vector<size_t> cards;
  for (size_t i = 0; i < _parts.size(); ++i)
    if (_parts[i].Type == kind) cards.push_back(i);
  return kind == RewardType::SuperBarn ? _parts.size() : draw(cards);
}

void RewardWindow::ShowPage(size_t first) {
  constexpr float Seconds = 0.1F;
  engine::Sequence moves(*this);
  if (first > 0)
    for (const auto& card : RewardCards)
      moves.Append(ScaleTo(card->Owner(), {0, 0, 1}, Seconds).SetEase(engine::Ease::InBack));
  _pageEnd = std::min(_parts.size(), first + RewardCards.size());
  moves.AppendCallback([this, first] { LayOut(first); });
  for (size_t i = 0; i < _pageEnd - first; ++i)
    moves.Append(ScaleTo(RewardCards[i]->Owner(), {1, 1, 1}, Seconds).SetEase(engine::Ease::OutBack));
  Play(std::move(moves));
  const size_t left = std::min(_parts.size() - _pageEnd, RewardCards.size());
  MoreCardButton->Owner().SetActive(left > 0);
  MoreCardButtonText->SetText(engine::Format("+{0}", left));
}

void RewardWindow::LayOut(size_t first) {
  const size_t ad = CanOfferAd() ? DrawAdCard() : _parts.size();
  for (size_t i = 0; i < RewardCards.size(); ++i) {
    RewardCard& card = *RewardCards[i];
    const size_t index = first + i;
    card.Owner().SetActive(index < _pageEnd);
    card.Owner().SetLocalScale({0, 0, 1});
    if (index >= _pageEnd) continue;
    card.Show(Reward, _parts[index]);
    if (index == ad)
      card.OfferAd(
          Source, TransFormat("Gameplay.RewardWindow.AdButtonText", AdMultiplier()),
          [this, index] { MultiplyAfterAd(_parts[index]); }, [this] { ShowPage(0); });
  }
}

}  // namespace Verdalis
