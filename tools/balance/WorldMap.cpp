// What somebody does on the map: he empties and places his buildings, merges what he can, and buys land or a better
// robot.
#include "game/state/FarmController.h"
#include "game/state/MetaController.h"
#include "game/world_map/MetaInfoProvider.h"
#include "game/world_map/MetaManager.h"
#include "game/world_map/MetaQuestManager.h"
#include "tools/balance/Somebody.h"

namespace Verdalis {
namespace {

MetaController& Map() { return Player<MetaController>(); }
MetaSubBalanceController& Tokens() { return Player<BalanceController>().MetaBalanceController; }
MetaInfoProvider Facts() {
  return {Player<FarmController>(), Map(), Player<BalanceController>(), Player<GameplayController>()};
}

template <class Fits>
std::vector<GridCoords> Cells(Fits&& fits) {
  std::vector<GridCoords> cells;
  for (int x = MetaController::MinZoneX; x <= MetaController::MaxZoneX; ++x)
    for (int y = MetaController::MinZoneY; y <= MetaController::MaxZoneY; ++y)
      if (fits(GridCoords{x, y})) cells.push_back({x, y});
  return cells;
}

SoftCurrency Empty(MetaManager& map) {
  const SoftCurrency before = Tokens().MetaSoft();
  for (const auto& building : std::vector(Map().PlacedObjectStates())) map.TryCollectMetaFieldMoney(building->Id);
  return Tokens().MetaSoft() - before;
}

void OpenFreeChest(Somebody& who, MetaManager& map) {
  if (!map.IsFreeChestComplete()) return;
  if (const auto reward = Map().GetFreeChestReward()) who.Take(*reward, "free_chest");
  map.ClaimFreeChest();
  who.Meet("free chest");
}

// The best one that waits, where there is room
bool PlaceBuilding(const MetaManager& map) {
  auto stored = Map().StoredObjectStates();
  std::erase_if(stored, [](const auto& each) { return each.Amount <= 0; });
  const auto room = Cells([&](GridCoords cell) {
    return map.IsOpenGround(cell) &&
           std::ranges::none_of(Map().PlacedObjectStates(), [&](const auto& each) { return each->Coords == cell; });
  });
  if (stored.empty() || room.empty()) return false;
  const auto best = std::ranges::max_element(stored, std::less(), [](const auto& each) { return each.Level; });
  return Map().TryPlaceStored(Map().PrepareNewPlacedObjectState(best->Type, best->Level), room.front(), false);
}

bool Merge(Somebody& who, MetaManager& map, const std::shared_ptr<MetaPlacedObjectState>& kept) {
  std::shared_ptr<MetaPlacedObjectState> other;
  for (const auto& each : Map().PlacedObjectStates())
    if (map.CanMerge(*kept, *each)) other = each;
  const bool isStored = !other && Map().GetStoredObjectAmount(kept->Type, kept->Level) > 0;
  if (isStored) other = Map().PrepareNewPlacedObjectState(kept->Type, kept->Level);
  if (!other || !map.TryMerge(kept->Id, *other, MergePriceState::Full)) return false;
  if (isStored)
    Map().TryReduceStoredAmount(*other);
  else
    Map().TryRemoveObject(other->Id);
  Map().TryRemoveObject(kept->Id);
  Map().TryPlacePurchasable(kept, kept->Coords, false);
  who.Meet("merge");
  who.Meet(engine::Format("{0} {1}", kept->Type, kept->Level + 1));
  return true;
}

// Two of a kind wait, and there is no room: the least one makes some.
bool PlaceOneOfTwo() {
  const auto& stored = Map().StoredObjectStates();
  const auto two = std::ranges::find_if(
      stored, [](const auto& each) { return each.Amount > 1 && each.Level < Map().GetMaxObjectLevel(each.Type); });
  if (two == stored.end() || Map().PlacedObjectStates().empty()) return false;
  const auto one = Map().PrepareNewPlacedObjectState(two->Type, two->Level);
  const auto least =
      *std::ranges::min_element(Map().PlacedObjectStates(), {}, [](const auto& each) { return each->Level; });
  Map().TryStorePlacedObject(least->Id);
  return Map().TryPlaceStored(one, least->Coords, false);
}

// With its like, on the map or in the storage
bool MergeAny(Somebody& who, MetaManager& map) {
  const auto mergeOne = [&] {
    const auto placed = Map().PlacedObjectStates();
    return std::ranges::any_of(std::vector(placed), [&](const auto& each) { return Merge(who, map, each); });
  };
  return mergeOne() || (PlaceOneOfTwo() && mergeOne());
}

bool BuyLand(Somebody& who, MetaManager& map, GridCoords land) {
  if (!map.TryOpenZone(land)) return false;
  if (const auto chest = Map().GetZoneReward(land); chest && !chest->IsEmpty()) {
    who.Take(*chest, "zone");
    Map().SetZoneRewardCollected(land);
  }
  who.Meet("land bought");
  return true;
}

// Land or a robot's level, whatever is cheaper, unless the town comes first
bool Spend(Somebody& who, MetaManager& map) {
  const auto price = [](GridCoords cell) { return Map().GetZoneOpenPrice(cell); };
  const auto land = who.Who.BuysLand && Map().IsZoneOpeningUnlocked()
                        ? Cells([&](GridCoords cell) { return map.CanOpenZone(cell); })
                        : std::vector<GridCoords>();
  const auto cheapest = std::ranges::min_element(land, std::less(), price);
  const auto robot = who.Who.RaisesRobots ? RobotToRaise(who) : nullptr;
  if (cheapest != land.end() && (who.Who.TownFirst || !robot || price(*cheapest) <= PriceToRaise(*robot)))
    return BuyLand(who, map, *cheapest);
  return robot && Raise(who, *robot);
}

std::string NameOf(const MetaQuestIndex& index) {
  const MetaQuestInfo& quest = *Map().GetQuestInfo(index);
  return engine::Format("{0} {1} {2}", quest.QuestType, quest.K, quest.BuildingType);
}

void RememberQuests(Somebody& who, const MetaQuestManager& quests) {
  const int level = who.Info->LevelId().GlobalIndex();
  std::map<std::string, int> waiting;
  for (const MetaQuestIndex& index : quests.GetActiveQuestsIndexes()) {
    const auto known = who.MapQuests.find(NameOf(index));
    waiting[NameOf(index)] = known == who.MapQuests.end() ? level : known->second;
  }
  who.MapQuests = std::move(waiting);
}

}  // namespace

MapVisit VisitMap(Somebody& who) {
  MetaInfoProvider facts = Facts();
  MetaManager map(GameState::Instance(), facts, *who.Info);
  MetaQuestManager quests(map, Map(), facts,
                          [&](const RewardInfo& reward, const std::function<void(const RewardInfo&)>& taken) {
                            who.Take(reward, "meta_quest");
                            taken(reward);
                            return true;
                          });
  MapVisit visit{.Brought = Empty(map)};
  OpenFreeChest(who, map);
  int acts = 0;
  for (bool again = true; again; acts += again) {
    const bool hasMerged = !(again = PlaceBuilding(map)) && MergeAny(who, map);
    visit.Merges += hasMerged;
    again = again || hasMerged || Spend(who, map);
    for (const MetaQuestIndex& quest : quests.GetActiveQuestsIndexes())
      if (quests.TryEndQuest(quest)) {
        who.MapQuests.erase(NameOf(quest));
        again = true;
      }
  }
  RememberQuests(who, quests);
  visit.Seconds = MapSeconds + MapActSeconds * static_cast<float>(acts);
  return visit;
}

std::string MapNow(const Somebody& who) {
  const MetaInfoProvider facts = Facts();
  const int level = who.Info->LevelId().GlobalIndex();
  std::pair<int, std::string> oldest;
  for (const auto& [quest, since] : who.MapQuests) oldest = std::max(oldest, {level - since, quest});
  int stored = 0;
  for (const auto& each : Map().StoredObjectStates()) stored += each.Amount;
  return engine::Format(
      "map_hour={0}\tland={1}\tbuildings={2}\tstored={3}\tbest_building={4}\t"
      "map_quest_levels={5}\tmap_quest={6}",
      facts.GetTimeWarpMoney(VQ::TimeDelta::FromHours(1)).ToString(), facts.GetOpenedZonesCount(),
      Map().PlacedObjectStates().size(), stored, facts.GetMaxBuildingLevelOnMap() + 1, oldest.first, oldest.second);
}

}  // namespace Verdalis
