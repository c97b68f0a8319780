#include "game/world_map/MapView.h"

#include "engine/drawing/Camera.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/ui/Texts.h"

namespace Verdalis {
namespace {

constexpr engine::Vector2 HalfCell{300, 150};
constexpr double LongPress = 0.2;

engine::Vector2 PlaceOf(GridCoords cell) {
  return {static_cast<float>(cell.X - cell.Y) * HalfCell.X, static_cast<float>(cell.X + cell.Y) * HalfCell.Y};
}
GridCoords CellAt(engine::Vector2 place) {
  const float x = place.X / HalfCell.X, y = place.Y / HalfCell.Y;
  return {static_cast<int>(std::floor((y + x) / 2 + 0.5F)), static_cast<int>(std::floor((y - x) / 2 + 0.5F))};
}

}  // namespace

MapScope& MapView::Map() const { return MetaStarter::Of(Owner()).Scope(); }

// --- A cell

void MapCellView::Refresh() {
  MetaManager& map = Map().MetaManager;
  const auto& meta = Player<MetaController>();
  const bool isOpen = map.IsOpenGround(Cell), canBuy = map.CanOpenZone(Cell);
  const MetaField* field = map.FieldAt(Cell);
  const auto buildings = Player<SpriteSetupController>().MetaObjectsSetup();
  Tile->Color = isOpen ? engine::Color() : engine::Color{0.62F, 0.78F, 0.72F, 1};
  Building->Sprite =
      field && buildings && !_isCarried ? buildings->GetCardIcon(field->State().Type, field->State().Level) : nullptr;
  Sign->SetEnabled(canBuy);
  PriceText->SetText(canBuy ? meta.GetZoneOpenPrice(Cell).ToString() : std::string());
  Chest->SetEnabled(map.IsZone(Cell) && meta.GetZoneReward(Cell) && meta.GetZoneStatus(Cell) != ZoneStatus::Opened &&
                    (isOpen || !canBuy));
}

void MapCellView::WhenUpdated() {
  const MetaField* field = Map().MetaManager.FieldAt(Cell);
  Money->SetActive(field && field->CanGetSoft() && !_isCarried);
  if (field) MoneyText->SetText(field->State().Storage.ToString());
  if (!_isPressed || !field || engine::Clock::SinceStart() - _pressedAt < LongPress) return;
  _isPressed = false;
  _isCarried = true;
  Board->Carried->Sprite = Building->Sprite;
  engine::Changes::Note();
}

void MapCellView::OnPointerDown(engine::PointerEvent& event) {
  _isPressed = true;
  _pressedAt = engine::Clock::SinceStart();
  Board->Carried->Owner().SetPosition(event.WorldPosition());
}

void MapCellView::OnPointerUp(engine::PointerEvent& event) {
  if (std::exchange(_isPressed, false)) Tap();
  if (!std::exchange(_isCarried, false)) return;
  Board->Carried->Sprite = nullptr;
  Board->Drop(Cell, event.WorldPosition());
  engine::Changes::Note();
}

void MapCellView::OnBeginDrag(engine::PointerEvent& event) {
  _isPressed = false;
  if (!_isCarried) Board->Area->OnBeginDrag(event);
}
void MapCellView::OnDrag(engine::PointerEvent& event) {
  if (_isCarried)
    Board->Carried->Owner().SetPosition(event.WorldPosition());
  else
    Board->Area->OnDrag(event);
}
void MapCellView::OnEndDrag(engine::PointerEvent& event) {
  if (!_isCarried) Board->Area->OnEndDrag(event);
}

void MapCellView::Tap() {
  MapScope& map = Map();
  auto& meta = Player<MetaController>();
  if (map.MetaManager.IsZone(Cell) && meta.GetZoneStatus(Cell) == ZoneStatus::RewardWaiting) {
    const auto reward = meta.GetZoneReward(Cell);
    const auto take = [cell = Cell] { Player<MetaController>().SetZoneRewardCollected(cell); };
    if (reward)
      map.WindowsHelper.TryShowRewardWindow(
          *reward, "zone", [take](const RewardInfo&) { take(); }, "golden");
    else
      take();
  } else if (const MetaField* field = map.MetaManager.FieldAt(Cell)) {
    if (map.MetaManager.TryCollectMetaFieldMoney(field->State().Id)) SoundHelper::PlaySound(SoundHelper::CoinsSoundId);
  } else if (map.MetaManager.CanOpenZone(Cell)) {
    map.WindowsHelper.ShowUnlockZoneWindow(Cell);
  }
}

// --- The board

void WorldMapView::WhenFirstFrame() {
  for (int depth = MetaController::MaxZoneX + MetaController::MaxZoneY; depth >= MetaController::MinZoneY; --depth)
    for (int x = MetaController::MinZoneX; x <= MetaController::MaxZoneX; ++x) {
      const GridCoords cell{x, depth - x};
      if (MetaController::IsCoordsOutsideArea(cell)) continue;
      auto* view = CellPrefab->Copy<MapCellView>(&*Cells);
      view->Owner().SetName(engine::Format("Cell {0} {1}", cell.X, cell.Y));
      view->Cell = cell;
      view->Board = this;
      view->Owner().SetLocalPosition(PlaceOf(cell));
    }
  Area->SetPosition({0.25F, 0});  // where the first buildings stand
  engine::Changes::Note();
  TakeLevelRewards();
}

void WorldMapView::WhenUpdated() { Map().MetaManager.Tick(engine::Clock::FrameSeconds()); }

// What the levels that have ended since the last visit have earned for the map.
void WorldMapView::TakeLevelRewards() {
  auto& gameplay = Player<GameplayController>();
  const auto& farm = Player<FarmController>();
  RewardInfo all;
  std::vector<LevelId> levels;
  for (LevelId level{0, 0}; level != gameplay.CurLevelId() && !farm.IsLastLevel(level);
       level = farm.GetNextLevelId(level))
    if (const auto reward = farm.GetMetaRewardInfo(level); reward && !gameplay.IsMetaRewardCollected(level)) {
      RewardInfo::Accumulate(all, *reward);
      levels.push_back(level);
    }
  if (!levels.empty())
    Map().WindowsHelper.TryShowRewardWindow(all, "meta_level_complete", [levels](const RewardInfo&) {
      for (const LevelId& each : levels) Player<GameplayController>().SetCollectedMetaReward(each);
    });
}

void WorldMapView::Drop(GridCoords from, engine::Vector2 point) {
  MetaManager& map = Map().MetaManager;
  const GridCoords to = CellAt(point - Cells->Position().Flat());
  const MetaField* carried = map.FieldAt(from);
  if (!carried || to == from) return;
  const MetaField* there = map.FieldAt(to);
  if (there && map.CanMerge(there->State(), carried->State()))
    Map().WindowsHelper.ShowMergeWindow(there->State().Id, carried->State().Id);
  else if (map.TryMove(carried->State().Id, to))
    SoundHelper::PlaySound(SoundHelper::PlaceChangedSoundId);
}

// --- Around it

void StoredBuildingView::WhenCreated() {
  MapView::WhenCreated();
  Button->Clicked.Add({this, &StoredBuildingView::Place});
}

void StoredBuildingView::Place() {
  if (Map().MetaManager.TryPlaceStored(Type, Level)) SoundHelper::PlaySound(SoundHelper::PlaceChangedSoundId);
}

void MapHud::WhenCreated() {
  MapView::WhenCreated();
  StartLevelButton->Clicked.Add({this, &MapHud::StartLevel});
  ShopButton->Clicked.Add({this, &MapHud::OpenShop});
  SettingsButton->Clicked.Add({this, &MapHud::OpenSettings});
}

void MapHud::Refresh() {
  const auto& balance = Player<BalanceController>();
  HardText->SetNextValue(balance.HardBalanceController.Hard());
  MetaText->SetNextValue(balance.MetaBalanceController.MetaSoft());
  StartLevelText->SetText(
      TransFormat("Common.LevelTitle", Player<GameplayController>().CurLevelId().GlobalIndex() + 1));
  const auto& stored = Player<MetaController>().StoredObjectStates();
  const auto buildings = Player<SpriteSetupController>().MetaObjectsSetup();
  size_t shown = 0;
  for (const MetaStoredObjectState& each : stored) {
    if (each.Amount <= 0 || shown == StoredBuildings.size()) continue;
    StoredBuildingView& view = *StoredBuildings[shown++];
    view.Owner().SetActive(true);
    view.Type = each.Type;
    view.Level = each.Level;
    if (buildings) view.Picture->Sprite = buildings->GetCardIcon(each.Type, each.Level);
    view.AmountText->SetText(engine::Print(each.Amount));
  }
  for (; shown < StoredBuildings.size(); ++shown) StoredBuildings[shown]->Owner().SetActive(false);
}

void MapHud::StartLevel() {
  Map().WindowsHelper.ShowStartLevelWindow([] { VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth"); });
}
void MapHud::OpenShop() { Map().WindowsHelper.TryShowShopWindow(); }
void MapHud::OpenSettings() { Map().WindowsHelper.TryShowSettingsWindow(); }

}  // namespace Verdalis
