// Plays all levels by the game's own rules, as one kind of player or another would, and tells how that went. The script
// `play` beside it runs this for all of them and makes a table of it.
#include <cstdio>
#include <iostream>

#include "engine/base/Clock.h"
#include "framework/events/EventManager.h"
#include "game/events/FarmEvents.h"
#include "game/farm/RobotFairManager.h"
#include "game/state/FarmController.h"
#include "game/state/MetaController.h"
#include "game/state/RewardCollector.h"
#include "game/state/RobotsController.h"
#include "game/state/SparrowController.h"
#include "tools/balance/Somebody.h"

namespace Verdalis {

void Somebody::MeetAll(const RewardInfo& reward) {
  for (const auto& each : reward.Boosters) Meet("booster " + engine::Print(each.Type));
  for (const auto& each : reward.MetaBuildings) Meet(engine::Format("{0} {1}", each.Type, each.Level + 1));
  if (reward.RandomRobotInfos.empty()) return;
  Meet("robot");
  Busy(RobotSeconds);
}

void Somebody::Take(const RewardInfo& reward, std::string_view source) {
  RewardCollector(GameState::Instance()).CollectReward(reward, source);
  MeetAll(reward);
}

namespace {

constexpr Style Styles[] = {
    {.Name = "sensible"},
    {.Name = "plain", .What = Buys::OneOfEach, .Pause = 10, .RaisesRobots = false},
    {.Name = "careless", .What = Buys::Fields},
    {.Name = "town", .TownFirst = true},
    {.Name = "quests", .What = Buys::ForQuests, .Pause = 3, .RaisesRobots = false},
    {.Name = "field", .What = Buys::Field},
    {.Name = "truck", .What = Buys::Truck},
    {.Name = "conveyors", .What = Buys::Conveyors},
    {.Name = "cheapest", .What = Buys::Cheapest, .Pause = 3},
    {.Name = "dearest", .What = Buys::Dearest, .Pause = 3},
    {.Name = "random", .What = Buys::AtRandom, .Pause = 3},
    {.Name = "norobots", .PlacesRobots = false, .RaisesRobots = false},
    {.Name = "norobotlevels", .RaisesRobots = false},
    {.Name = "noland", .BuysLand = false},
    {.Name = "dismantles", .Dismantles = true},
    {.Name = "minute", .Pause = 60},
    {.Name = "tenminutes", .Pause = 600},
    {.Name = "visits", .MinutesPlayed = 1, .MinutesAway = 10},
    {.Name = "break", .MinutesAway = 10},
    {.Name = "night", .MinutesAway = 8 * 60},
    {.Name = "gems", .Starts = Boosters::Bought},
    {.Name = "keeps", .Starts = Boosters::Kept},
    {.Name = "income", .Starts = Boosters::Kept, .Always = {BoosterType::Income}},
    {.Name = "delivery", .Starts = Boosters::Kept, .Always = {BoosterType::Delivery}},
    {.Name = "price", .Starts = Boosters::Kept, .Always = {BoosterType::Price}},
    {.Name = "boosters",
     .Starts = Boosters::Kept,
     .Always = {BoosterType::Income, BoosterType::Delivery, BoosterType::Price}},
};

constexpr float LessonSeconds[] = {45, 25, 10};  // the first levels explain themselves
constexpr float MapEvery = 20 * 60;              // who plays on looks at the map now and then
constexpr float LongestLevel = 10 * 3600;        // who needs longer is stuck
constexpr float FrameSeconds = 0.1F;

float Tenths(float value) { return std::round(value * 10) / 10; }

// One level, from its first look to the end of its last quest
class PlayedFarm : public engine::Living {
 public:
  PlayedFarm(Somebody& who, bool tellsQuests) : _who(who), _info(*who.Info), _flyers(who), _tellsQuests(tellsQuests) {
    VQ::Hear<Events::SoftCollected>(this, &PlayedFarm::OnSoftCollected);
  }

  bool Play() {
    Greet();
    StartBoosters(_who);
    while (!_info.CanEndLevel() && _elapsed < LongestLevel) {
      _who.Frame(FrameSeconds);
      _who.Seconds += FrameSeconds;
      _elapsed += FrameSeconds;
      if (_frame++ % 10 == 0) Watch();
      if (_who.Seconds >= _who.BusyUntil) Look();
      if (IsTimeToLeave()) Leave();
    }
    if (!_info.CanEndLevel()) NoteQuest(QuestNow());
    return _info.CanEndLevel();
  }
  void Tell() const;

 private:
  void Greet() {
    const auto level = static_cast<size_t>(_info.LevelId().GlobalIndex());
    _who.Busy(WindowSeconds + (level < std::size(LessonSeconds) ? LessonSeconds[level] : 0));
    const int number = static_cast<int>(level) + 1;
    const DroneConfig& drone = Player<DefsController>().DroneInfo();
    const std::pair<std::string, bool> things[] = {
        {engine::Format("region {0}", _info.LevelId().RegionIndex + 1), true},
        {engine::Format("{0} fields", _info.GetFieldsNum()), true},
        {"map", _info.CanOpenMeta()},
        {"shop", _info.IsShopUnlocked()},
        {"robots' abilities", _info.CanUseRobotAbilities()},
        {"robot fair", _info.CanOpenFair()},
        {"sparrow", number >= Player<SparrowController>().GetMinLevel()},
        {"drone", number >= drone.StartLevelDrone},
        {"balloon", number >= drone.StartLevelBalloon},
        {"quests of the map", number >= Player<MetaController>().MinLevelForQuests()},
        {"land", Player<MetaController>().IsZoneOpeningUnlocked()}};
    for (const auto& [thing, isThere] : things)
      if (isThere) _who.Meet(thing);
  }

  bool IsTimeToLeave() const {
    if (_who.Who.MinutesPlayed > 0) return _who.Seconds - _cameBack >= _who.Who.MinutesPlayed * 60;
    return _who.Who.MinutesAway > 0 && _cameBack == 0 && _who.Seconds > _info.GetLevelTime() / 2;
  }
  void Leave() {
    engine::Frames::SetPaused(true);
    engine::Clock::Advance(_who.Who.MinutesAway * 60);
    engine::Frames::SetPaused(false);
    for (int frame = 0; frame < 3; ++frame) _who.Frame(0.02F);
    _elapsed += _who.Who.MinutesAway * 60;
    _who.Busy(WindowSeconds);
    _lastTap = _cameBack = _who.Seconds;
    _flyers = Flyers(_who);
  }

  // How long there is nothing to do
  void Watch() {
    if (CanTap()) _lastTap = _who.Seconds;
    if (_who.Seconds - _lastTap <= _longestWait) return;
    _longestWait = _who.Seconds - _lastTap;
    _waitedFor = QuestNow();
  }
  bool CanTap() const {
    if (_info.GetOpenFieldsNum() == 0) return true;
    for (int field = 0; field < _info.GetOpenFieldsNum(); ++field)
      if (_info.IsFarmerOnField(field) && !_who.Scene->GetField(field)->IsActive()) return true;
    return CanUpgrade(_who) ||
           std::ranges::any_of(_who.Quests(), [this](const auto& quest) { return _info.IsQuestCompleted(quest); });
  }

  void Look() {
    _who.BusyUntil = _who.Seconds + _who.Who.Pause;
    if (_info.GetOpenFieldsNum() == 0) _who.Scene->TryOpenFieldSoft(0);
    _who.Meet(_info.GetFieldType(_info.GetOpenFieldsNum() - 1));
    UseBoosters(_who);
    _flyers.Catch(_who);
    do {
      if (_who.Who.Dismantles) DismantleRobots(_who);
      PlaceRobots(_who);
      if (_who.Who.TownFirst && WantsTokens() && _who.Seconds - _lastMap > 60) LookAtMap();
      RaiseForQuest(_who);
    } while (EndQuests() || Upgrade(_who));
    for (int field = 0; field < _info.GetOpenFieldsNum(); ++field)
      if (_info.IsFarmerOnField(field)) _who.Scene->GetField(field)->TryStart();
    if (_info.CanOpenMeta() && _who.Seconds - _lastMap > MapEvery) LookAtMap();
  }
  bool WantsTokens() const {
    return std::ranges::any_of(_who.Quests(), [this](const GlobalQuestIndex& quest) {
      return _info.GetQuestState(quest)->QuestType == QuestType::UpgradeRobot && !_info.IsQuestCompleted(quest);
    });
  }
  bool EndQuests() {
    bool hasEnded = false;
    for (const GlobalQuestIndex& quest : _who.Quests()) {
      const std::string name = QuestNow();
      const int fields = _info.GetOpenFieldsNum();
      const auto reward = _info.GetQuestInfo(quest)->RewardInfo;
      if (!_info.IsQuestCompleted(quest) || !_who.Scene->FarmQuestsManager().TryEndQuest(quest, false, nullptr))
        continue;
      if (_tellsQuests) std::cout << engine::Format("quest\t{0}\t{1}\n", Tenths(_who.Seconds / 60), name);
      NoteQuest(name);
      if (reward) _who.MeetAll(*reward);
      _who.Busy(QuestSeconds + (_info.GetOpenFieldsNum() > fields ? FieldSeconds : 0));
      hasEnded = true;
    }
    return hasEnded;
  }
  void NoteQuest(const std::string& name) {
    const float minutes = (_who.Seconds - std::exchange(_questBegan, _who.Seconds)) / 60;
    if (minutes > _longestQuest.first) _longestQuest = {minutes, name};
  }
  void LookAtMap() {
    const MapVisit visit = VisitMap(_who);
    _who.Busy(visit.Seconds);
    _who.FromMap += visit.Brought;
    _who.Merges += visit.Merges;
    _lastMap = _who.Seconds;
    _flyers = Flyers(_who);
  }

  std::string QuestNow() const {
    const auto active = _who.Quests();
    if (active.empty()) return "none";
    const auto quest = _info.GetQuestState(active.front());
    const std::string target =
        QuestGroups::IsBalanceType(quest->QuestType) ? quest->BalanceTarget.ToString() : engine::Print(quest->Target);
    return engine::Format("{0} {1} of field {2}", quest->QuestType, target, quest->FieldIndex + 1);
  }
  void OnSoftCollected(const Events::SoftCollected& event) { _fromField[event.FieldIndex] += event.Crop; }

  Somebody& _who;
  FarmInfoProvider& _info;
  Flyers _flyers;
  const bool _tellsQuests;
  int _frame = 0;
  float _elapsed = 0, _cameBack = 0, _lastTap = 0, _longestWait = 0, _lastMap = 0;
  std::string _waitedFor;
  float _questBegan = 0;
  std::pair<float, std::string> _longestQuest;  // minutes, and what it asked for
  std::map<int, SoftCurrency> _fromField;
};

void PlayedFarm::Tell() const {
  SoftCurrency all = 1;
  for (const auto& [field, crop] : _fromField) all += crop;
  std::string levels, shares;
  for (int field = 0; field < _info.GetOpenFieldsNum(); ++field) {
    const auto crop = _fromField.find(field);
    levels += engine::Format("{0},", _info.GetCurFieldUpgradeLevel(field, false) + 1);
    shares += engine::Format("{0},",
                             crop == _fromField.end() ? 0 : Tenths(SoftCurrency::DivideFloat(crop->second, all) * 100));
  }
  std::cout << engine::Format("\tminutes={0}\tclock={1}\tafter_return={2}\twait={3}\twaited_for={4}\tquest={5}",
                              Tenths(_who.Seconds / 60), Tenths(_elapsed / 60), Tenths((_who.Seconds - _cameBack) / 60),
                              std::round(_longestWait), _waitedFor, QuestNow())
            << engine::Format("\tfields={0}\tshares={1}\ttruck={2}\tconveyors={3}", levels, shares,
                              _info.GetCurTruckUpgradeLevel(false) + 1, _info.GetCurConveyorsUpgradeLevel(false) + 1)
            << engine::Format("\tlongest={0}\tlongest_quest={1}", Tenths(_longestQuest.first), _longestQuest.second);
}

// The chance of the best robot, whatever opponent comes. Who loses tries again, and does so twice.
struct Fair {
  float Chance = -1;
  bool HasWon = false;
};
Fair VisitFair(Somebody& who) {
  constexpr int Draws = 40;
  auto& robots = Player<RobotsController>();
  auto candidates = robots.AllStates();
  std::erase_if(candidates, [&](const auto& robot) { return robots.IsRobotChampion(robot->Name); });
  if (!who.Info->CanOpenFair() || candidates.empty()) return {};
  RobotFairManager manager(Player<GameplayController>(), Player<FarmController>(), robots, Player<BalanceController>());
  const auto best = manager.GetSortedPlayerRobotsList(candidates).front();
  const int own = manager.GetPlayerRobotPoints(*best);
  Fair fair{.Chance = 0};
  for (int draw = 0; draw < Draws; ++draw) {
    const auto opponent = robots.GenerateRobotState(manager.GetEnemyLevel());
    const int points = manager.GetEnemyRobotPoints(*opponent, robots.MaxSoftForEnemyGeneration());
    fair.Chance += static_cast<float>(RobotFairManager::ChanceOf(own - points)) / Draws;
    if (draw < 3) fair.HasWon |= manager.CalcWinner(own, points).HasWon;
  }
  if (fair.HasWon && ++best->FairWins >= robots.MaxRobotWins()) {
    robots.IncrementChampionProgress();
    who.Meet("champion");
  }
  return fair;
}

void TellPossessions(const Somebody& who, const Fair& fair) {
  int best = 0;
  for (const auto& robot : Player<RobotsController>().AllStates()) best = std::max(best, robot->Level);
  std::cout << engine::Format(
      "\tfair={0}\trobots={1}\tbest_robot={2}\tgems={3}\ttokens={4}\tfrom_map={5}\tmerges={6}\t{7}\n",
      std::round(fair.Chance), Player<RobotsController>().AllStates().size(), best, who.Hard().Hard(),
      Player<BalanceController>().MetaBalanceController.MetaSoft().ToString(), who.FromMap.ToString(), who.Merges,
      MapNow(who));
}

// What he gets for the level and the fair, and the way over the map to the next level
void GoOn(Somebody& who, const Fair& fair) {
  const LevelId level = who.Info->LevelId();
  const auto complete = who.Info->GetCurLevelCompleteReward();
  if (complete) who.Take(*complete, GamePlaces::LevelComplete);
  const auto prize =
      fair.HasWon ? who.Info->GetCurFairWinReward() : Player<RobotsController>().GetHonorableFairReward();
  if (prize && fair.Chance >= 0) who.Take(*prize, GamePlaces::RobotFair);
  float seconds = WindowSeconds + (fair.Chance >= 0 ? FairSeconds : 0);
  who.Scene->TryEndLevel(complete.get());
  auto& gameplay = Player<GameplayController>();
  if (Player<DefsController>().MaxLevelWithoutMeta() < level.GlobalIndex() + 2) {
    const auto reward = Player<FarmController>().GetMetaRewardInfo(level);
    if (reward && !gameplay.IsMetaRewardCollected(level)) who.Take(*reward, GamePlaces::MetaLevelComplete);
    gameplay.SetCollectedMetaReward(level);
    const MapVisit visit = VisitMap(who);
    seconds += visit.Seconds;
    who.FromMap = visit.Brought;
    who.Merges = visit.Merges;
  }
  who.Scene.reset();  // not before: robots are raised on the farm
  for (float passed = 0; passed < seconds; ++passed) who.Frame(1);
  who.HoursBefore += (who.Seconds + seconds) / 3600;
  who.Seconds = who.BusyUntil = 0;
  who.Enter();
}

void PlayAll(const Style& style, int seed, bool tellsQuests) {
  Somebody who(style);
  engine::Random::Seed(static_cast<uint64_t>(seed));
  const int count = Player<FarmController>().GetTotalLevelsNum();
  for (int level = 0; level < count; ++level) {
    Fair fair;
    {
      PlayedFarm farm(who, tellsQuests);
      const bool hasEnded = farm.Play();
      std::cout << engine::Format("level\tnumber={0}\tended={1}", level, hasEnded ? 1 : 0);
      farm.Tell();
      fair = VisitFair(who);
      TellPossessions(who, fair);
      if (!hasEnded) break;
    }
    if (level + 1 < count) GoOn(who, fair);
  }
  for (const auto& [what, minute] : who.News) std::cout << engine::Format("new\t{0}\t{1}\n", Tenths(minute), what);
  std::map<std::string, int> errors;
  for (const std::string& each : TakeErrors()) ++errors[each];
  for (const auto& [error, times] : errors) std::cout << engine::Format("error\t{0}\t{1}\n", times, error);
}

}  // namespace
}  // namespace Verdalis

int main(int argc, char** argv) {
  const std::vector<std::string> words(argv + 1, argv + argc);
  const auto style = std::ranges::find(Verdalis::Styles, words.empty() ? "" : words[0], &Verdalis::Style::Name);
  int seed = 1;
  if (style == std::end(Verdalis::Styles) || (words.size() > 1 && !engine::Parse(words[1], seed))) {
    std::fputs("balance STYLE [SEED [quests]]\n  quests: tells when each of them ends.\n  Styles:", stderr);
    for (const auto& each : Verdalis::Styles) std::fprintf(stderr, " %s", std::string(each.Name).c_str());
    std::fputs("\n", stderr);
    return 2;
  }
  KeepConsoleLines();
  Verdalis::PlayAll(*style, seed, words.size() > 2 && words[2] == "quests");
}
