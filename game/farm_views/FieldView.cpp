#include "game/farm_views/FieldView.h"

#include "game/farm/Field.h"
#include "game/farm/RobotsManager.h"
#include "game/farm/Truck.h"
#include "game/farm_views/ClosedFieldStates.h"
#include "game/farm_views/DraggableObjectManager.h"
#include "game/farm_views/FarmerView.h"
#include "game/farm_views/FieldViewContent.h"
#include "game/farm_views/MachineUpgradeButton.h"
#include "game/farm_views/WorkerGrip.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/ui/tutorial/TutorialTarget.h"

namespace Verdalis {
namespace {

constexpr float FadeSeconds = 0.3F;
constexpr float AmountAlphaLimit = 2.7F;  // it fades only when the number has run down to zero
constexpr float DeliverySeconds = 0.7F;   // until the worker has his new look
constexpr float CoinJumpHeight = 150, CoinJumpSeconds = 1;

}  // namespace

void FieldView::Describe(engine::Fields& f) {
  FIELDS(f, FieldIndex, OpenRoot, ClosedRoot, FieldTypeViewRoot, TruckStop, Ground, Mark, FieldTypeImage, RoadPatch,
         ClosedFenceSprite, LaneGrass, GroundMask, ClosedFieldStates, OpenFieldSoftButton, TryStartButton, TryStartHint)
  FIELDS(f, FieldUpgradeButton, FarmerView, StorageLayers, IncomeGlow, StorageBalanceText, StorageBalanceRoot, Coins,
         Harvest, UpgradeAnimation, RoadPatchAnimation, BeltEnd)
}

void FieldView::Init() {
  ClosedFieldStates->FieldIndex = FieldUpgradeButton->FieldIndex = FieldIndex;
  TryStartButton->Get<WorkerGrip>()->FieldIndex = TryStartButton->Get<DropArea>()->FieldIndex = FieldIndex;
  for (TutorialTarget* each : Owner().GetAllBelow<TutorialTarget>()) each->TargetParam += engine::Print(FieldIndex);
  _hasShownDelivery = IsBoosted(BoosterType::Delivery);
  MakeContent();
  OpenFieldSoftButton->Clicked.Add({this, &FieldView::Open});
  TryStartButton->Clicked.Add({this, &FieldView::Start});
  VQ::Hear<Events::FieldOpened>(this, &FieldView::OnFieldOpened);
  VQ::Hear<Events::FieldUpgraded>(this, &FieldView::OnFieldUpgraded);
  VQ::Hear<Events::RobotPlacedOnField>(this, &FieldView::OnRobotPlaced);
  VQ::Hear<Events::FieldSoftGenerated>(this, &FieldView::OnSoftGenerated);
  VQ::Hear<Events::BoosterActivated>(this, &FieldView::OnBoosterActivated);
}

void FieldView::MakeContent() {
  const auto look = FieldSpriteSetup::Of(Info().GetFieldType(FieldIndex));
  if (!look) return;
  if (const auto region = RegionLook()) {
    Ground->Sprite = region->GetGroundSprite(look->Category);
    ClosedFenceSprite->Sprite = region->ClosedFenceSprite;
    Mark->Sprite = region->MarkSprite;
    LaneGrass->Sprite = region->FarmGroundSprite;
    region->DressRoadBelt(*RoadPatchAnimation);
  }
  if (const auto shared = Player<SpriteSetupController>().SharedFarmSpriteSetup()) {
    const auto pile = shared->GetStorageSprites(look->Category);
    for (size_t i = 0; i < std::min(pile.size(), StorageLayers.size()); ++i) StorageLayers[i]->Sprite = pile[i];
    if (!pile.empty()) FarmerView->Load->Sprite = pile.front();
  }
  FieldTypeImage->Sprite = look->FieldSign;
  engine::Object* content = look->GetFieldViewContentInstance();
  if (!content) return;
  content->SetParent(&*FieldTypeViewRoot, engine::KeepPlace::Local);
  _content = content->Get<FieldViewContent>();
}

// A field that nobody works calls the farmer from his chair.
bool FieldView::CanCallFarmer(const Field& field) const {
  return !field.Worker() && !Info().IsWorkerHired(WorkerName::Farmer());
}

void FieldView::Start() {
  Field* field = Farm().FarmManager.GetField(FieldIndex);
  if (field && CanCallFarmer(*field))
    Farm().FarmManager.RobotsManager().TryAutomateField(WorkerName::Farmer(), FieldIndex);
  if (!field || !field->TryStart()) return;
  SoundHelper::PlaySound(SoundHelper::ClickSoundId);
  Harvest->Play();
}

void FieldView::Refresh() {
  const bool isOpen = Info().IsFieldOpen(FieldIndex);
  OpenRoot->SetActive(isOpen);
  OpenFieldSoftButton->Owner().SetActive(FieldIndex == Info().GetOpenFieldsNum() &&
                                         Info().GetRemainingQuestsCountOnField({QuestGroup::Field, FieldIndex}) == 0);
  ShowRoad();
  if (!isOpen) return;

  if (_content) {
    _content->Refresh(Info().GetCurFieldUpgradeLevel(FieldIndex, false));
    FarmerView->SetStop(_content->CurFarmersStop().Position() - OpenRoot->Position());
  }
  const WorkerName worker = Info().GetCurFieldRobotName(FieldIndex, true);
  FarmerView->Owner().SetActive(!worker.IsNobody());
  TryStartButton->Stakes = worker.IsRobot() ? engine::Stakes::Ordinary : engine::Stakes::Harmless;
  FarmerView->SetAlpha(Farm().Dragging->AlphaAtHome(worker));
  if (!_delivery) FarmerView->SetBoosted(worker.IsRobot() && IsBoosted(BoosterType::Delivery));
  IncomeGlow->Owner().SetActive(IsBoosted(BoosterType::Income));
  _storageMaximum =
      Info().GetFieldProductivityAtLevel(FieldIndex, Info().GetCurFieldUpgradeLevel(FieldIndex, true), false) *
      Info().FieldStorageMaxCoef();
}

// The road ends at the last open field. While no truck is needed a belt runs on it.
void FieldView::ShowRoad() {
  const int openFields = Info().GetOpenFieldsNum();
  const bool hasBelt = FieldIndex < openFields && IsBoosted(BoosterType::InstantTruck);
  if (!hasBelt) _sweep.Kill();
  if (!_sweep) RoadPatchAnimation->Owner().SetActive(hasBelt);
  BeltEnd->SetActive(FieldIndex + 1 == openFields);
  const bool hasRoad = FieldIndex < std::max(openFields, 1);  // the truck stands on some
  RoadPatch->SetEnabled(hasRoad);
  LaneGrass->SetEnabled(!hasRoad);
  if (const auto region = RegionLook())
    RoadPatch->Sprite = FieldIndex + 1 < openFields ? region->RoadSprite : region->RoadEndSprite;
}

// What happens

void FieldView::OnFieldOpened(const Events::FieldOpened& event) {
  if (event.FieldIndex != FieldIndex) return;
  SoundHelper::PlaySound(SoundHelper::NewOpenedFieldWindowSoundId);
  engine::Object &mask = GroundMask->Owner(), &worker = FarmerView->Owner();
  mask.SetLocalScale({0, 1, 1});
  FieldTypeViewRoot->SetLocalScale({1, 0, 1});
  engine::Tweens::KillAll(worker);  // he has just come
  worker.SetLocalScale({1, 0, 1});
  _opening =
      engine::Sequence(*this)
          .Append(ScaleTo(mask, engine::Axis::X, 1, ClosedFieldStates::WipeSeconds).SetEase(engine::Ease::InOutQuad))
          .Append(ScaleTo(*FieldTypeViewRoot, engine::Axis::Y, 1, 0.4F).SetEase(engine::Ease::OutBack))
          .Join(ScaleTo(worker, engine::Axis::Y, 1, 0.3F).SetEase(engine::Ease::OutBack));
}

void FieldView::OnFieldUpgraded(const Events::FieldUpgraded& event) {
  if (event.FieldIndex == FieldIndex) UpgradeAnimation->Play("better");
}

void FieldView::OnRobotPlaced(const Events::RobotPlacedOnField& event) {
  if (event.FieldIndex != FieldIndex || _opening) return;
  if (Info().IsFieldAutomated(FieldIndex)) UpgradeAnimation->Play("better");
  engine::Object& worker = FarmerView->Owner();  // he lands there
  worker.SetLocalScale({1, 0.6F, 1});
  ScaleTo(worker, engine::Axis::Y, 1, 0.3F).SetEase(engine::Ease::OutBack);
}

// The crop has become money: a coin jumps out of one of the crates.
void FieldView::OnSoftGenerated(const Events::FieldSoftGenerated& event) {
  if (event.FieldIndex != FieldIndex) return;
  if (Info().IsFarmerOnField(FieldIndex)) SoundHelper::PlaySound({"harvest"}, Owner());  // robots work quietly
  const auto free = std::ranges::find_if(Coins, [](const auto& coin) { return !coin->Owner().IsActiveSelf(); });
  if (free == Coins.end()) return;
  const int crates = static_cast<int>(PileHeight(Farm().FarmManager.GetField(FieldIndex)->Storage()));
  engine::Object& crate = StorageLayers[static_cast<size_t>(engine::Random::Int(0, std::max(crates, 1)))]->Owner();
  _jolt.Complete();  // each begins from the crate's own size
  _jolt = PunchScale(crate, {0.2F, 0.2F, 0}, CoinJumpSeconds, {.Count = 1});
  engine::SpriteRenderer& picture = **free;
  engine::Object& coin = picture.Owner();
  coin.SetPosition(crate.Position());
  coin.SetActive(true);
  picture.Color.A = 1;
  engine::Sequence(*this)
      .Append(
          MoveTo(coin, engine::Axis::Y, coin.LocalPosition().Y + CoinJumpHeight, CoinJumpSeconds, engine::Space::Local))
      .Insert(0.7F * CoinJumpSeconds, FadeTo(picture, 0, 0.3F * CoinJumpSeconds))
      .AppendCallback([&coin] { coin.SetActive(false); });
}

void FieldView::OnBoosterActivated(const Events::BoosterActivated& event) {
  if (event.BoosterType == BoosterType::InstantTruck && Info().IsFieldOpen(FieldIndex)) SweepRoad();
  if (event.BoosterType != BoosterType::Delivery || !Info().IsFieldAutomated(FieldIndex)) return;
  if (std::exchange(_hasShownDelivery, true)) return;
  UpgradeAnimation->Play("better");
  _delivery = engine::Sequence(*this).AppendInterval(DeliverySeconds).AppendCallback([this] {
    FarmerView->SetBoosted(Info().IsFieldAutomated(FieldIndex));
  });
}

// The belt comes from the last open field and goes up to the barn.
void FieldView::SweepRoad() {
  const int before = Info().GetOpenFieldsNum() - 1 - FieldIndex;
  engine::ClipRenderer& belt = *RoadPatchAnimation;
  _sweep.Kill();
  belt.Owner().SetActive(false);
  belt.Play("start");
  _sweep = engine::Sequence(*this)
               .AppendInterval(static_cast<float>(before) * SweepSeconds)
               .AppendCallback([&belt] { belt.Owner().SetActive(true); })
               .Append(TweenTo(
                   belt, [] { return 0; }, [&belt](int frame) { belt.GoToAndStop(frame); }, belt.FrameCount() - 1,
                   SweepSeconds));
}

void FieldView::RunBelt(engine::ClipRenderer& belt) {
  if (belt.Sequence() != "run") belt.Play("run");
  belt.GoToAndStop(static_cast<int>(engine::Clock::SinceStart() * belt.Rate()) % belt.FrameCount());
}

// What runs

void FieldView::WhenUpdated() {
  if (IsResting()) return;
  Field* field = Farm().FarmManager.GetField(FieldIndex);
  ClosedRoot->SetActive(!field || _opening);
  UpgradeAnimation->Owner().SetActive(UpgradeAnimation->IsPlaying);
  if (!field) return;
  const bool isActive = field->IsActive();
  if (_content) _content->ShowGrowth(isActive ? field->NormalizedProgress() : 1);
  if (field->Worker()) FarmerView->Follow(*field, Info().FarmersSpeed());
  TryStartHint->SetActive((field->Worker() || CanCallFarmer(*field)) && !isActive && !_opening);
  ShowPile(*field);
  if (!_sweep && RoadPatchAnimation->IsActiveAndEnabled()) RunBelt(*RoadPatchAnimation);
}

// A layer for each share of what the field can hold; any crop at all shows the first one.
float FieldView::PileHeight(const SoftCurrency& stock) const {
  if (stock <= SoftCurrency::Zero) return 0;
  const auto layers = static_cast<float>(StorageLayers.size());
  const float share = _storageMaximum.IsZero() ? 0 : SoftCurrency::DivideFloat(stock, _storageMaximum);
  return std::clamp(std::floor(share * (layers + 1)), 1.0F, layers);
}

// It sinks while the truck loads.
void FieldView::ShowPile(const Field& field) {
  const Truck& truck = Farm().FarmManager.Truck();
  float height = PileHeight(field.Storage());
  if (truck.CurState() == TruckPhase::Loading && truck.CurDestFieldIndex() == FieldIndex)
    height += (PileHeight(field.Storage() - truck.GoldToLoad()) - height) * truck.NormalizedProgress();
  for (size_t i = 0; i < StorageLayers.size(); ++i)
    StorageLayers[i]->Color.A = std::clamp(height - static_cast<float>(i), 0.0F, 1.0F);
  IncomeGlow->Color.A = StorageLayers.front()->Color.A;

  StorageBalanceText->SetNextValue(field.Storage());
  const float step = engine::Clock::FrameSeconds() / FadeSeconds;
  _amountAlpha = std::clamp(_amountAlpha + (field.Storage().IsZero() ? -step : step), 0.0F, AmountAlphaLimit);
  StorageBalanceRoot->SetAlpha(_amountAlpha);
}

}  // namespace Verdalis
