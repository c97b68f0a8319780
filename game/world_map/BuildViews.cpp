#include "game/world_map/BuildViews.h"

#include "engine/controls/Pointer.h"
#include "engine/drawing/Camera.h"
#include "engine/frames/ObjectTweens.h"
#include "game/events/MetaEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/shell/context/DelayedActionExecutor.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/ui/Texts.h"
#include "game/ui/TimeDeltaExtensions.h"
#include "game/ui/kit/DeselectionActionRunner.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/ui/tutorial/TutorialTarget.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MetaBuildCanvas.h"

namespace Verdalis {

void GridAreaView::Show(const std::optional<GridArea>& area, engine::Color color, int order) {
  const auto cells = area ? area->GridCells() : std::vector<GridCoords>();
  while (_cells.size() < cells.size()) _cells.emplace_back(CellPrefab->Copy<engine::SpriteRenderer>(&Owner()));
  for (size_t i = 0; i < _cells.size(); ++i) {
    _cells[i]->SetEnabled(i < cells.size());
    if (i >= cells.size()) continue;
    _cells[i]->Owner().SetLocalPosition(IsoGrid::GridToCart(cells[i]) - IsoGrid::GridToCart(area->Bottom));
    _cells[i]->Color = color;
    _cells[i]->SortingOrder = order;
  }
}

void SelectedAreaView::Refresh() {
  constexpr int OnGround = -4, OverBuildings = 12;
  const MetaBuildManager& builder = Map().MetaBuildManager;
  const auto start = builder.StartArea();
  auto target = builder.SelectedArea();
  if (target && MetaController::IsCoordsOutsideArea(target->Bottom)) target.reset();
  if (start) StartArea->Owner().SetPosition(IsoGrid::GridToCart(start->Bottom));
  if (target) TargetArea->Owner().SetPosition(IsoGrid::GridToCart(target->Bottom));
  StartArea->Show(start, StartColor, OnGround);
  TargetArea->Show(target, builder.CanPlace() ? NormalColor : NotAllowedColor, OverBuildings);
}

void MergePopup::Refresh() {
  const MetaBuildManager& builder = Map().MetaBuildManager;
  const auto target = builder.CurMode() == BuildMode::Merging ? builder.PlaceableOverlapped() : nullptr;
  Popup->SetActive(target != nullptr);
  if (!target) return;
  const MetaInfoProvider& info = Map().MetaInfoProvider;
  const ObjectLevelInfo &now = *info.GetLevelInfo(target->Type, target->Level),
                        &next = *info.GetLevelInfo(target->Type, target->Level + 1);
  const float seconds = std::nearbyint(next.ProductionPeriod.Sec() - now.ProductionPeriod.Sec());
  IncomeBoostText->SetText("+ " + (next.Productivity - now.Productivity).ToString());
  PeriodBoostText->SetText(TimeDeltaExtensions::PrettySec(VQ::TimeDelta::FromSec(seconds)));
  PeriodBoostText->Owner().Parent()->SetActive(seconds != 0);
  MergePrice->SetText(
      info.GetMergePrice(target->Type, target->Level, info.GetMergePriceState(target->Type, target->Level)).ToString());
  Popup->SetPosition(IsoGrid::GridToCart(target->Coords) + Offset);
}

void BuildingNote::WhenFirstFrame() {
  Popup->Owner().Get<DeselectionActionRunner>()->Init({this, &BuildingNote::Hide});
}

void BuildingNote::Show(const MetaPlacedObjectState& building) {
  const ObjectLevelInfo* info = Map().MetaInfoProvider.GetLevelInfo(building.Type, building.Level);
  if (!info) return;
  NameText->SetText(Trans(engine::Format("Gameplay.Meta.FieldNames.{0}.level{1}", building.Type, building.Level)));
  const bool isHighest = Map().MetaInfoProvider.IsMaxedLevel(building.Type, building.Level);
  LevelText->SetText(TransFormat(isHighest ? "Gameplay.Meta.HighestLevel" : "Common.LevelTitle", building.Level + 1));
  ValueText->SetText(TransFormat("Gameplay.Meta.BuildingEarns", info->Productivity.ToString(),
                                 TimeDeltaExtensions::PrettySec(info->ProductionPeriod), info->MaxCurrency.ToString()));
  const auto* camera = engine::Camera::Main();
  const engine::Vector2 place = IsoGrid::GridToCart(building.Coords), middle = camera->Owner().Position().Flat();
  const float room = std::max(camera->HalfHeight * camera->Aspect() - Popup->Size().X / 2, 0.0F);
  Popup->Owner().SetPosition(
      {std::clamp(place.X, middle.X - room, middle.X + room), place.Y > middle.Y ? place.Y - Below : place.Y + Above});
  Popup->Owner().SetActive(true);
  engine::Pointer::Select(&Popup->Owner());
}

// --- A card

void MetaObjectCardView::Show(const MetaStoredObjectState& stored) {
  _objectType = stored.Type;
  _objectLevel = stored.Level;
  ObjectLevel->SetText(TransFormat("Common.LevelTitle", stored.Level + 1));
  Amount->SetText(engine::Print(stored.Amount));
  CounterBase->SetActive(stored.Amount > 1);
  AdditionalBack->SetActive(stored.Amount > 1);
  if (const auto pictures = Player<SpriteSetupController>().MetaObjectsSetup())
    FieldImage->Sprite = pictures->GetCardIcon(stored.Type, stored.Level);
}

namespace {

engine::ScrollArea& ListOf(const MetaObjectCardView& card) { return *card.Owner().GetAbove<engine::ScrollArea>(); }

}  // namespace

void MetaObjectCardView::OnBeginDrag(engine::PointerEvent& event) { ListOf(*this).OnBeginDrag(event); }
void MetaObjectCardView::OnEndDrag(engine::PointerEvent& event) { ListOf(*this).OnEndDrag(event); }

// It can't be tapped onto the map, but it can be moved.
void MetaObjectCardView::OnClick(engine::PointerEvent&) {
  SoundHelper::PlaySound(SoundHelper::ClickSoundId);
  _jump.Complete();
  _jump = PunchScale(FieldImage->Owner(), {0.15F, 0.15F, 0}, 0.4F, {.Count = 3});
}

// Inside the panel the list scrolls; outside, the building itself is under the finger, a little above it to be seen.
void MetaObjectCardView::OnDrag(engine::PointerEvent& event) {
  engine::ScrollArea& list = ListOf(*this);
  MetaBuildManager& builder = Map().MetaBuildManager;
  if (builder.IsPlacing() || engine::Layout::Of(&list.Owner())->Contains(event.WorldPosition()))
    return list.OnDrag(event);
  builder.TryPlaceStorageItem(_objectType, _objectLevel, event.WorldPosition() + engine::Vector2{0, 100});
  if (!builder.IsPlacing()) return;
  list.OnEndDrag(event);
  engine::Scenes::Find<MetaBuildCanvas>()->TakeOver(event);
}

// --- The storage

void StorageUI::WhenFirstFrame() {
  DropHint->Clicked.Add({&Map().MetaBuildManager, &MetaBuildManager::TryStoreSelectedObject});
  VQ::Hear<Events::Meta::StoredMetaObjectsCountChanged>(this, &StorageUI::TellOfObjects);
  VQ::Hear<Events::Tutorials::TutorialFinished>(this, &StorageUI::TellOfObjects);  // the next one may wait for them
  TellOfObjects();
}

// In a later frame: by then the cards are there for the tutorial's finger.
void StorageUI::TellOfObjects() {
  DelayedActionExecutor::Instance().AddAction(engine::WhileLives(*this, [this] {
    if (!_cards.empty() && _cards.front()->Owner().IsActive())
      VQ::EventManager::Fire(Events::Tutorials::TutorialStoredObjectsAppeared{});
  }));
}

bool StorageUI::Takes(engine::Vector2 point) const {
  const auto* taker = Map().MetaBuildManager.StartArea() ? engine::Layout::Of(&DropHint->Owner()) : &*Panel;
  return taker->Contains(point);
}

void StorageUI::Refresh() {
  constexpr float CardWidth = 236, Margin = 20, Frame = 24;  // with the space beside it
  const MetaBuildManager& builder = Map().MetaBuildManager;
  const auto twin = Player<MetaController>().FindTwinOfStored();
  MergePlace->SetActive(twin != nullptr);
  if (twin) MergePlace->SetPosition(IsoGrid::GridToCart(twin->Coords));
  size_t count = 0, shown = 0;  // the card of which tutorials speak
  for (const MetaStoredObjectState& each : Player<MetaController>().StoredObjectStates()) {
    if (each.Amount <= 0) continue;
    if (count == _cards.size()) _cards.emplace_back(CardPrefab->Copy<MetaObjectCardView>(&Content->Owner()));
    if (twin && twin->Type == each.Type && twin->Level == each.Level) shown = count;
    _cards[count++]->Show(each);
  }
  for (size_t i = 0; i < _cards.size(); ++i) {
    _cards[i]->Owner().SetActive(i < count);
    _cards[i]->Get<TutorialTarget>()->SetEnabled(i == shown);
  }
  const float width = static_cast<float>(count) * CardWidth + Margin;
  Content->SetWidth(width);
  Panel->SetWidth(std::min(width + Frame, engine::Layout::Of(&Owner())->Size().X));
  const bool takesFromMap = builder.StartArea().has_value();
  Panel->Owner().SetActive(count > 0 && !takesFromMap);
  Invitation->SetActive(!builder.IsPlacing() && !TutorialManager::IsTutorialActive() && builder.HasFreeGround());
  DropHint->Owner().SetActive(takesFromMap);
  EmptyHint->SetActive(count == 0 && !takesFromMap && !TutorialManager::IsTutorialActive() &&
                       !Player<MetaController>().IsGameComplete());  // no level brings any more
}

}  // namespace Verdalis
