#include "game/farm_views/FieldView.h"

#include "game/farm/Field.h"
#include "game/farm/Truck.h"
#include "game/farm_views/MachineUpgradeButton.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/ui/kit/WorkerLook.h"

namespace Verdalis {
namespace {

constexpr int SecondRowLevel = 1;  // one row at first, so that the first upgrade is seen
constexpr float WipeTime = 0.5F;

}  // namespace

void FieldView::Describe(engine::Fields& f) {
  FIELDS(f, FieldIndex, OpenRoot, ClosedRoot, FieldTypeViewRoot, TruckStop, StorageStop, FieldStop, Pile, Ground,
         ClosedGround, AppearingGround, Road, FieldTypeImage, Wipe, OpenFieldSoftButton, TryStartButton, TryStartHint,
         UpgradeEffect, Worker, StorageBalanceText, StorageBalanceRoot)
}

void FieldView::Init() {
  _type = Info().GetFieldType(FieldIndex);
  const auto& sprites = Player<SpriteSetupController>();
  if (auto region = sprites.GetRegionSpriteSetup(Info().GetCurRegionIndexForSprites())) {
    auto look = sprites.GetFieldSpriteSetup(_type);
    Ground->Sprite = region->GetGroundSprite(look ? look->Category : FieldCategory::Plant);
  }
  if (auto look = sprites.GetFieldSpriteSetup(_type)) {
    FieldTypeImage->Sprite = look->FieldSign;
    if (engine::Object* content = look->GetFieldViewContentInstance()) {
      content->SetParent(&*FieldTypeViewRoot, engine::KeepPlace::Local);
      for (engine::Object* row : content->Find("Blocks")->Children()) {
        auto& steps = _rows.emplace_back();
        for (engine::Object* step : row->Children()) steps.emplace_back(step);
      }
    }
  }
  OpenRoot->GetBelow<MachineUpgradeButton>()->FieldIndex = FieldIndex;
  Worker->Owner().SetActive(false);
  OpenFieldSoftButton->Clicked.Add({this, &FieldView::Open});
  TryStartButton->Clicked.Add({this, &FieldView::Work});
  VQ::Hear<Events::RobotPlacedOnField>(this, &FieldView::OnRobotPlaced);
  VQ::Hear<Events::FieldUpgraded>(this, &FieldView::OnFieldUpgraded);
  VQ::Hear<Events::FieldSoftGenerated>(this, &FieldView::OnSoftGenerated);
}

void FieldView::Open() { Farm().FarmManager.TryOpenFieldSoft(FieldIndex); }

void FieldView::Work() {
  Field* field = Farm().FarmManager.GetField(FieldIndex);
  if (field && field->TryStart()) SoundHelper::PlaySound(SoundHelper::ClickSoundId);
}

void FieldView::Refresh() {
  const bool isOpen = Info().IsFieldOpen(FieldIndex);
  const int openFields = Info().GetOpenFieldsNum();
  OpenRoot->SetActive(isOpen);
  ClosedRoot->SetActive(!isOpen);
  OpenFieldSoftButton->Owner().SetActive(FieldIndex == openFields &&
                                         Info().GetRemainingQuestsCountOnField({QuestGroup::Field, FieldIndex}) == 0);
  if (auto region = Player<SpriteSetupController>().GetRegionSpriteSetup(Info().GetCurRegionIndexForSprites()))
    Road->Sprite = FieldIndex + 1 < openFields ? region->RoadSprite : region->RoadEndSprite;
  Road->SetEnabled(isOpen);
  if (!isOpen) ShowClosedGround();
}

// What is cleared with each quest is wiped away.
void FieldView::ShowClosedGround() {
  auto region = Player<SpriteSetupController>().GetRegionSpriteSetup(Info().GetCurRegionIndexForSprites());
  if (!region) return;
  SpritePtr look =
      region->GetClosedFieldStateSprite(Info().GetRemainingQuestsCountOnField({QuestGroup::Field, FieldIndex}));
  if (look == _closedLook) return;
  if (!std::exchange(_closedLook, look)) {
    ClosedGround->Sprite = look;
    return;
  }
  AppearingGround->Sprite = look;
  Wipe->Owner().SetLocalScale({0, 1, 1});
  engine::Tweens::KillAll(Wipe->Owner());
  ScaleTo(Wipe->Owner(), engine::Axis::X, 1, WipeTime).SetEase(engine::Ease::InOutQuad).OnComplete([this, look] {
    ClosedGround->Sprite = look;
    AppearingGround->Sprite = nullptr;
  });
}

void FieldView::OnRobotPlaced(const Events::RobotPlacedOnField& event) {
  if (event.FieldIndex == FieldIndex && Info().IsFieldAutomated(FieldIndex))
    UpgradeEffect->Get<engine::ParticleRenderer>()->Play();
}

void FieldView::OnFieldUpgraded(const Events::FieldUpgraded& event) {
  if (event.FieldIndex == FieldIndex) UpgradeEffect->Get<engine::ParticleRenderer>()->Play();
}

void FieldView::OnSoftGenerated(const Events::FieldSoftGenerated& event) {
  if (event.FieldIndex != FieldIndex) return;
  engine::Tweens::KillAll(*Pile);
  Pile->SetLocalScale({1, 1, 1});
  PunchScale(*Pile, {0.12F, 0.12F, 0}, 0.4F, {.Count = 3});
}

void FieldView::WhenUpdated() {
  if (IsResting()) return;
  const Field* field = Farm().FarmManager.GetField(FieldIndex);
  if (!field) return;
  ShowCrop(field);
  ShowWorker(field);
  ShowPile(field);
}

// Young, green and ripe in each round of work.
void FieldView::ShowCrop(const Field* field) {
  const auto step = field->IsActive() ? static_cast<size_t>(std::min(2.0F, field->NormalizedProgress() * 3)) : 2;
  const int level = Info().GetCurFieldUpgradeLevel(FieldIndex, false);
  for (size_t row = 0; row < _rows.size(); ++row)
    for (size_t each = 0; each < _rows[row].size(); ++each)
      _rows[row][each]->SetActive(each == step && (row == 0 || level >= SecondRowLevel));
}

// Out along the row with the hoe, and back to the pile.
void FieldView::ShowWorker(const Field* field) {
  engine::Object& figure = Worker->Owner();
  figure.SetActive(field->Worker() != nullptr);
  if (!field->Worker()) return;
  if (_workerName != field->ActiveWorkerName()) {
    _workerName = field->ActiveWorkerName();
    DressAs(*Worker, _workerName);
  }
  const engine::Vector3 home = StorageStop->LocalPosition(), end = FieldStop->LocalPosition();
  const float turn = std::clamp(Info().FarmersSpeed(), 0.05F, 0.95F), progress = field->NormalizedProgress();
  const bool isWorking = field->IsActive(), isOut = isWorking && progress < turn;
  const float way = !isWorking ? 0 : isOut ? progress / turn : (1 - progress) / (1 - turn);
  figure.SetLocalPosition(home + (end - home) * way);
  const std::string_view animation = !isWorking ? "idle" : isOut ? "work" : "walk";
  if (Worker->Animation() != animation) Worker->Play(animation);
  const float size = std::abs(figure.LocalScale().Y);
  figure.SetLocalScale({isOut ? -size : size, size, 1});
  TryStartHint->SetActive(!isWorking && !field->IsAutomated());
}

void FieldView::ShowPile(const Field* field) {
  const Truck& truck = Farm().FarmManager.Truck();
  SoftCurrency left = field->Storage();
  if (truck.CurState() == TruckPhase::Loading && truck.CurDestFieldIndex() == FieldIndex)
    left -= truck.GoldToLoad() * truck.NormalizedProgress();
  const SoftCurrency whole =
      Info().GetFieldProductivityAtLevel(FieldIndex, Info().GetCurFieldUpgradeLevel(FieldIndex, true), false) *
      Info().FieldStorageMaxCoef();
  const auto count = Pile->Children().size();
  const float share = whole.IsZero() ? 0 : SoftCurrency::DivideFloat(left, whole);
  const size_t shown = left <= SoftCurrency::Zero
                           ? 0
                           : std::clamp<size_t>(static_cast<size_t>(share * static_cast<float>(count)), 1, count);
  for (size_t i = 0; i < count; ++i) Pile->Children()[i]->SetActive(i < shown);
  StorageBalanceText->SetNextValue(left);
  const float alpha = StorageBalanceRoot->Alpha(), step = engine::Clock::FrameSeconds() / 0.3F;
  StorageBalanceRoot->SetAlpha(left.IsZero() && !StorageBalanceText->IsRunning() ? alpha - step : alpha + step);
}

}  // namespace Verdalis
