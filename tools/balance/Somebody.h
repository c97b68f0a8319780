// Somebody who plays the levels by the game's own rules, without windows. What he does is in the files beside this one.
#pragma once

#include <map>

#include "game/records/RewardInfo.h"
#include "game/windows/shop/ShopManager.h"
#include "tests/game/farm/PlayedLevel.h"

namespace Verdalis {

enum class Buys {
  Sensibly,
  Fields,  // truck and conveyors only when a quest asks, and no robot ever helps there
  ForQuests,
  OneOfEach,
  Field,
  Truck,
  Conveyors,
  Cheapest,
  Dearest,
  AtRandom
};
enum class Boosters { Kept, Found, Bought };

struct Style {
  std::string_view Name;
  Buys What = Buys::Sensibly;
  float Pause = 1.5F;                        // seconds from one look at the farm to the next
  float MinutesPlayed = 0, MinutesAway = 0;  // in turn; without the first he leaves once, in the middle of each level
  bool PlacesRobots = true;                  // for quests he does so in any case
  bool BuysLand = true, RaisesRobots = true, Dismantles = false;
  bool TownFirst = false;                          // robots get the tokens that land doesn't take
  Boosters Starts = Boosters::Found;               // those for income, delivery and price that he begins a level with
  std::initializer_list<BoosterType> Always = {};  // one of each of these besides, on every level
};

// Seconds in which he looks at something else than the farm
constexpr float TapSeconds = 0.25F, QuestSeconds = 1, RobotSeconds = 4, FieldSeconds = 2, FlyerSeconds = 3,
                WindowSeconds = 5, FairSeconds = 30, MapSeconds = 15, MapActSeconds = 4;

struct Somebody : PlayedLevel {
  const Style Who;
  ShopManager Shop{GameState::Instance()};
  float HoursBefore = 0;                 // played until this level
  float BusyUntil = 0;                   // in the level's seconds
  std::map<std::string, float> News;     // what he has met, and after how many minutes of play
  SoftCurrency FromMap;                  // that its buildings have brought since the last level
  int Merges = 0;                        // since then
  std::map<std::string, int> MapQuests;  // that wait there, each with the level before which it came

  explicit Somebody(const Style& who) : Who(who) {}
  void TestBody() override {}

  void Busy(float seconds) { BusyUntil = std::max(BusyUntil, Seconds) + seconds; }
  void Meet(const std::string& what) { News.try_emplace(what, HoursBefore * 60 + Seconds / 60); }
  void MeetAll(const RewardInfo& reward);
  void Take(const RewardInfo& reward, std::string_view source);
  std::vector<GlobalQuestIndex> Quests() const { return Scene->FarmQuestsManager().GetActiveQuestsIndexes(); }
};

// Upgrades.cpp
bool CanUpgrade(const Somebody& who);  // anything
bool Upgrade(Somebody& who);           // buys one, if he wants it

// Robots.cpp
void PlaceRobots(Somebody& who);
void DismantleRobots(Somebody& who);
std::shared_ptr<RobotState> RobotToRaise(const Somebody& who);  // null if there is none
int PriceToRaise(const RobotState& robot);
bool Raise(Somebody& who, RobotState& robot);
void RaiseForQuest(Somebody& who);  // also somebody who doesn't care for better ones

// Helpers.cpp: boosters, the drone and the sparrow
void StartBoosters(Somebody& who);
void UseBoosters(Somebody& who);
class Flyers {
 public:
  explicit Flyers(const Somebody& who);  // from now on
  void Catch(Somebody& who);

 private:
  float _droneAt, _sparrowAt;
};

// WorldMap.cpp
struct MapVisit {
  float Seconds = 0;
  int Merges = 0;
  SoftCurrency Brought;  // by the buildings since the last visit
};
MapVisit VisitMap(Somebody& who);
std::string MapNow(const Somebody& who);  // what there is, for the report

}  // namespace Verdalis
