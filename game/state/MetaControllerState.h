// The world map as it is saved.
#pragma once

#include "game/records/GameplayRecords.h"

namespace Verdalis {

ENUM(ZoneStatus, Unknown = -1, Closed, RewardWaiting, Opened)

// A building on the map. Its model fills and empties the storage in place.
struct MetaPlacedObjectState {
  std::string Id;  // unique
  std::string Type;
  bool IsFlipped = false;
  GridCoords Coords;
  int Level = 0;                   // from 0
  SoftCurrency Storage;            // produced and not collected yet
  VQ::TimeDelta PassedPeriodTime;  // worked for the next portion
  void Describe(engine::Fields& f);
};

// Buildings that wait to be placed: one record for each type and level.
struct MetaStoredObjectState {
  std::string Type;
  int Amount = 0;
  int Level = 0;
  void Describe(engine::Fields& f);
};

// Merging buildings of this type and level costs less.
struct MetaDiscountState {
  std::string FieldType;
  int FieldLevel = 0;
  void Describe(engine::Fields& f);
};

struct ZoneState {
  GridCoords ZoneCoords = GridCoords::Empty;
  ZoneStatus CurStatus = ZoneStatus::Closed;
  void Describe(engine::Fields& f);
};

struct MetaQuestControllerState {
  std::vector<std::shared_ptr<MetaQuestState>>
      QuestStates;      // at most one of each group; their watchers write into them
  int RewardIndex = 0;  // of what the next completed quest pays
  void Describe(engine::Fields& f);
};

struct MetaFreeChestTimerState {
  engine::DateTime TimeStarted;
  VQ::TimeDelta Duration;
  bool Complete = false;
  void Describe(engine::Fields& f);
};

struct MetaControllerState {
  std::vector<std::shared_ptr<MetaPlacedObjectState>> PlacedObjectStates;
  std::vector<MetaStoredObjectState> StoredObjectStates;
  std::vector<MetaDiscountState> DiscountStates;
  std::vector<FieldMergeStatistics> MergeStates;
  std::vector<ZoneState> ZoneStates;
  MetaQuestControllerState QuestControllerState;
  MetaFreeChestTimerState FreeChestTimerState;
  bool SurveyWindowShowed = false;
  bool IsCompleteGameMessageShown = false;
  bool IsStartAnimationShown = false;
  int CurMaxLayer = 1;  // zones up to this layer can be opened
  int CompletedQuestsCount = 0;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
