#pragma once

#include "game/configs/MetaConfig.h"
#include "game/state/BaseStateController.h"
#include "game/state/MetaControllerState.h"

namespace Verdalis {

class BoostersController;
class FarmController;
class GameplayController;

// What the player owns on the world map, and what the configuration says about it. Nothing here takes money, and only
// what was shown and the discounts save: the rest is its callers' part. What can't be found or done is reported and
// answered with false, null or nothing.
class MetaController final : public BaseStateController {
 public:
  using Reward = std::shared_ptr<const RewardInfo>;

  // Zones lie in this rectangle, both ends included, but not on the banned one.
  static constexpr int MinZoneX = 0, MaxZoneX = 6, MinZoneY = -1, MaxZoneY = 2;
  static constexpr GridCoords BannedZone{0, 1};

  MetaController(IGameState& owner, GameplayController& gameplayController, const FarmController& farmController,
                 const BoostersController& boostersController, IGameStateContext& context);

  // --- The game's end and what was shown
  bool IsGameComplete() const;  // the last level has been passed
  // All in it can still be used: nothing is only for farms that the player has done, or there for good already. Whoever
  // sells or draws rewards leaves out the others.
  bool IsOfUse(const RewardInfo& reward) const;
  bool HasUseForRobots() const;  // a level is left, or the last fair
  bool HasUseForTokens() const;  // a level is left, or land to be bought, or two buildings that can be merged
  bool IsCompleteMessageShown() const { return _state.IsCompleteGameMessageShown; }
  void SetCompleteGameMessageShown();  // saves
  bool IsStartAnimationShown() const { return _state.IsStartAnimationShown; }
  void SetStartAnimationShown();
  bool ShowedSurvey() const { return _state.SurveyWindowShowed; }
  void SetShowedSurvey(bool isShown);

  // --- Zones
  const std::vector<ZoneState>& ZoneStates() const { return _state.ZoneStates; }
  int CurMaxLayer() const { return _state.CurMaxLayer; }
  bool IsZoneOpeningUnlocked() const;
  const ZoneInfo* GetZoneInfo(GridCoords coords) const;
  SoftCurrency GetZoneOpenPrice(GridCoords coords) const;
  int GetZoneLayer(GridCoords coords) const;
  Reward GetZoneReward(GridCoords coords) const;
  ZoneStatus GetZoneStatus(GridCoords coords) const;
  void OpenZone(GridCoords coords);                // its reward waits from then on
  void SetZoneRewardCollected(GridCoords coords);  // now it is open
  static bool IsCoordsOutsideArea(GridCoords coords);

  // --- Buildings. Levels count from 0.
  const std::vector<std::shared_ptr<MetaPlacedObjectState>>& PlacedObjectStates() const {
    return _state.PlacedObjectStates;
  }
  const std::vector<MetaStoredObjectState>& StoredObjectStates() const { return _state.StoredObjectStates; }
  const MetaObjectInfo* GetObjectInfo(std::string_view type) const;
  int GetMaxObjectLevel(std::string_view type) const;
  int GetMaxObjectLevel() const;  // of all types
  std::shared_ptr<MetaPlacedObjectState> PrepareNewPlacedObjectState(std::string type, int level) const;
  bool ContainsPlacedObject(std::string_view id) const { return FindPlaced(id) != nullptr; }
  std::shared_ptr<MetaPlacedObjectState> GetPlacedObjectState(std::string_view id) const;
  const MetaStoredObjectState* GetStoredObjectState(std::string_view type, int level) const;
  int GetStoredObjectAmount(std::string_view type, int level) const;
  std::shared_ptr<MetaPlacedObjectState> FindTwinOfStored() const;  // a placed one; null when none has its like there
  // From the storage; false when there is none of its type and level.
  bool TryPlaceStored(std::shared_ptr<MetaPlacedObjectState> state, GridCoords coords, bool flipped);
  // What does not come from the storage: the outcome of a merge.
  bool TryPlacePurchasable(std::shared_ptr<MetaPlacedObjectState> state, GridCoords coords, bool flipped);
  bool TryUpdateObject(std::string_view id, GridCoords coords, bool flipped);
  bool TryReduceStoredAmount(const MetaPlacedObjectState& state);
  void StoreObject(const std::string& type, int level, int amount);
  bool TryStorePlacedObject(const std::string& id);  // back into the storage
  bool TryRemoveObject(const std::string& id);

  // --- Merging
  Reward GetMergeReward(std::string_view type, int level) const;
  int GetMergeCount(const std::string& type, int level) { return Merges(type, level).MergeCount; }
  void IncFieldMergeCount(const std::string& type, int level) { ++Merges(type, level).MergeCount; }
  const std::vector<MetaDiscountState>& DiscountStates() const { return _state.DiscountStates; }
  void StoreMetaDiscountState(const std::string& type, int level);
  const MetaDiscountState* GetMetaDiscountState(std::string_view type, int level) const;
  bool TryRemoveMetaDiscountState(std::string_view type, int level);

  // --- The free chest
  const MetaFreeChestTimerState& FreeChestTimerState() const { return _state.FreeChestTimerState; }
  Reward GetFreeChestReward() const;  // drawn from those that are of use
  void CompleteFreeChestTimer() { _state.FreeChestTimerState.Complete = true; }
  void ResetFreeChestTimer(engine::DateTime timeStarted);

  // --- Quests
  const MetaQuestControllerState& QuestControllerState() const { return _state.QuestControllerState; }
  int MaxSimulQuests() const { return _config->QuestControllerInfo.MaxSimulQuests; }
  int MinLevelForQuests() const { return _config->QuestControllerInfo.MinLevel; }
  int GetQuestGroupsNum() const { return static_cast<int>(_config->QuestControllerInfo.QuestGroups.size()); }
  int GetQuestNumInGroup(int group) const;  // -1 for an unknown group
  const MetaQuestInfo* GetQuestInfo(const MetaQuestIndex& index) const;
  bool HasQuest(const MetaQuestIndex& index) const { return FindQuest(index) != nullptr; }
  std::vector<MetaQuestIndex> GetActiveQuestsIndexes() const;
  bool HasQuestState(const MetaQuestIndex& index) const { return GetQuestState(index) != nullptr; }
  std::shared_ptr<MetaQuestState> GetQuestState(const MetaQuestIndex& index) const;
  void SetQuestState(std::shared_ptr<MetaQuestState> state);  // unless its group has one
  bool IsQuestCompleted(const MetaQuestIndex& index) const;
  bool TryEndQuest(const MetaQuestIndex& index);
  int GetQuestRewardsNum() const { return static_cast<int>(_config->QuestControllerInfo.Rewards.size()); }
  Reward GetQuestReward(int index) const;
  int GetCurRewardIndex() const { return _state.QuestControllerState.RewardIndex; }
  void SetCurRewardIndex(int index) { _state.QuestControllerState.RewardIndex = index; }
  int GetCompletedQuestsCount() const { return _state.CompletedQuestsCount; }
  void IncCompletedQuestCount() { ++_state.CompletedQuestsCount; }

  const BoosterLocksInfo& BoosterLocks() const { return _config->BoosterLocks; }

  void Init() override { TryRefreshConfig(); }
  void PostLoad() override { TryRefreshConfig(); }
  void TryRefreshConfig() override;
  void Describe(engine::Fields& f) override { _state.Describe(f); }
  void Load(VQ::XmlNode node) override;
  void PostProcess() override;

 private:
  ZoneState* FindZone(GridCoords coords);
  const ZoneState* FindZone(GridCoords coords) const { return const_cast<MetaController*>(this)->FindZone(coords); }
  std::shared_ptr<MetaPlacedObjectState> FindPlaced(std::string_view id) const;
  const MetaQuestInfo* FindQuest(const MetaQuestIndex& index) const;
  static void ReportMissingQuest(const MetaQuestIndex& index);
  FieldMergeStatistics& Merges(const std::string& type, int level);  // a new record counts none
  bool IsIdFree(std::string_view id) const;
  void Place(std::shared_ptr<MetaPlacedObjectState> state, GridCoords coords, bool flipped, bool merged);
  void Store(const std::string& id, const std::string& type, int level, int amount);
  std::shared_ptr<MetaPlacedObjectState> TakeFromMap(std::string_view id);  // null when it isn't there

  GameplayController& _gameplayController;
  const FarmController& _farmController;
  const BoostersController& _boostersController;
  VQ::IConfigsLoader& _configsLoader;
  std::shared_ptr<const MetaConfig> _config = std::make_shared<MetaConfig>();
  MetaControllerState _state;
};

}  // namespace Verdalis
