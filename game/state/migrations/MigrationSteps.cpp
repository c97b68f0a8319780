#include "game/state/migrations/MigrationSteps.h"

#include "engine/base/Clock.h"
#include "framework/core/TimeDelta.h"
#include "framework/xml/XmlElementExtensions.h"
#include "framework/xml/XmlUtils.h"
#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {
namespace {

using VQ::AddAttrValue;
using VQ::GetAttrValue;
using VQ::XmlElement;
using VQ::XmlNode;

XmlElement Find(XmlNode parent, std::string_view name) { return XmlElement(parent.FirstChild(name)); }

XmlElement Need(XmlNode parent, std::string_view name) {
  XmlElement child = Find(parent, name);
  if (!child)
    throw VQ::InvalidOperationException(
        engine::Format("The save has no element {0}{1}", VQ::XmlUtils::GetXmlPath(parent), name));
  return child;
}

XmlElement FindOrAdd(XmlElement parent, std::string_view name) {
  XmlElement child = Find(parent, name);
  return child ? child : parent.AddChild(name);
}

// Null when there is none that fits.
template <class F>
XmlElement FindLast(XmlNode parent, std::string_view name, F fits) {
  XmlNode last;
  for (XmlNode child : parent.Children(name))
    if (fits(child)) last = child;
  return XmlElement(last);
}
XmlElement FindLast(XmlNode parent, std::string_view name) {
  return FindLast(parent, name, [](XmlNode) { return true; });
}

void ClearIfThere(XmlNode parent, std::string_view name) {
  if (XmlElement child = Find(parent, name)) child.Clear();
}

LevelId Level(XmlNode node, std::string_view attribute) { return GetAttrValue(node, attribute, LevelId::Invalid); }

// The new reward, to be filled.
XmlElement AddCompensation(XmlElement root, std::string_view source) {
  XmlElement compensation = FindOrAdd(root, "compensation").AddChild("compensation_reward");
  AddAttrValue(compensation, "source", source);
  return compensation.AddChild("reward");
}

void AddBooster(XmlElement boosters, std::string_view type, int amount) {
  XmlElement booster = boosters.AddChild("booster");
  AddAttrValue(booster, "type", type);
  AddAttrValue(booster, "amount", amount);
}

// The player starts anew and is told so.
void ResetProgress(XmlElement gameplay, const LevelId& oldLevel) {
  gameplay.RemoveChildren();
  AddAttrValue(gameplay, "cur_level_id", LevelId{});
  AddAttrValue(gameplay, "old_level_id", oldLevel);
  AddAttrValue(gameplay, "migration_reward_collected", false);
}

// Only what was bought, seen and set stays.
void MigrateTo1(VQ::XmlDocument& document) {
  XmlElement old = Find(document, "root");
  engine::DateTime lastSave = GetAttrValue(Need(old, "gameplay"), "last_save_time", engine::Clock::UtcNow());
  Need(old, "balance").RemoveChildren();
  XmlElement root = document.AddChild("root");
  XmlElement gameplay = root.AddChild("gameplay");
  AddAttrValue(gameplay, "cur_level_id", LevelId{});
  AddAttrValue(gameplay, "last_save_time", lastSave);
  AddAttrValue(gameplay, "migration_reward_collected", false);
  for (std::string_view kept : {"advertisement", "Iap", "settings", "balance"}) root.MoveToEnd(Need(old, kept));
  document.RemoveChild(old);
}

// No money for levels that the player has not reached.
void MigrateTo2(VQ::XmlDocument& document) {
  XmlNode root = document.FirstChild("root");
  XmlElement balance = Need(root, "balance");
  LevelId current = Level(Need(root, "gameplay"), "cur_level_id");
  auto isLater = [&](XmlNode record) {
    LevelId level = Level(record, "name");
    return level.IsValid() && (!current.IsValid() || level > current);
  };
  XmlNode record = balance.FirstChild();
  while (record && !isLater(record)) record = record.Next();
  while (record) balance.RemoveChild(std::exchange(record, record.Next()));
}

// The time spent in a level becomes a timer.
void MigrateTo3(VQ::XmlDocument& document) {
  XmlElement times = Find(document.FirstChild("root"), "inAppTime");
  if (!times) return;
  XmlElement level = times.AddChild("level");
  engine::DateTime start = engine::DateTime{} + GetAttrValue(times, "levelStart", VQ::TimeDelta::Zero).Span;
  AddAttrValue(level, "start_time", start);
  AddAttrValue(level, "spend_in_app_time", GetAttrValue(times, "SpendInApp", VQ::TimeDelta::Zero));
}

// The timers stand in a list.
void MigrateTo4(VQ::XmlDocument& document) {
  XmlElement times = Find(document.FirstChild("root"), "inAppTime");
  if (!times) return;
  XmlElement timers = times.AddChild("timers");
  for (std::string_view name : {"level", "meta_quest", "quest"}) {
    XmlNode old = times.FirstChild(name);
    XmlElement timer = timers.AddChild("timer");
    AddAttrValue(timer, "name", name);
    AddAttrValue(timer, "start_time", GetAttrValue(old, "start_time", engine::Clock::UtcNow()));
    AddAttrValue(timer, "spend_in_app_time", GetAttrValue(old, "spend_in_app_time", VQ::TimeDelta::Zero));
  }
}

// New levels and robots: the farm starts anew, the world map's currency stays.
void MigrateTo5(VQ::XmlDocument& document) {
  XmlElement root = Find(document, "root");
  XmlElement gameplay = Need(root, "gameplay");
  ResetProgress(gameplay, Level(gameplay, "cur_level_id"));
  if (XmlElement balance = Find(root, "balance")) {
    SoftCurrency metaSoft = GetAttrValue(balance, "meta_soft", SoftCurrency());
    balance.Clear();
    AddAttrValue(balance, "meta_soft", metaSoft);
  }
  ClearIfThere(root, "robots");
  ClearIfThere(root, "boosters");
  XmlElement tutorials = FindOrAdd(root, "tutorials");
  for (std::string_view name : {"Meta_intro", "Merge_part_2", "Merge_part_3", "Merge_part_4", "Farm_Level_1",
                                "Farm_Level_2", "Farm_booster_tutorial"}) {
    XmlElement tutorial = tutorials.AddChild("tutorial");
    AddAttrValue(tutorial, "name", name);
    AddAttrValue(tutorial, "value", true);
  }
}

// All boosters are saved in one form.
void MigrateTo6(VQ::XmlDocument& document) {
  XmlNode root = document.FirstChild("root");
  if (XmlElement boosters = Find(root, "boosters"); boosters.FirstChild())
    for (auto [name, type] :
         {std::pair{"price_booster", "Price"}, {"income_booster", "Income"}, {"delivery_booster", "Delivery"}}) {
      XmlNode old = Need(boosters, name);
      XmlElement state = boosters.AddChild("boosters_state");
      AddAttrValue(state, "enabled", GetAttrValue(old, "enabled", false));
      AddAttrValue(state, "stored_boosters", GetAttrValue(old, "stored_boosters", 0));
      AddAttrValue(state, "booster_type", type);
    }
  if (XmlElement gameplay = Find(root, "gameplay"); gameplay.FirstChild())
    AddAttrValue(gameplay, "need_force_end_level", true);
}

// A booster is gone; the player gets others and hard currency for it.
void MigrateTo7(VQ::XmlDocument& document) {
  XmlElement root = Find(document, "root");
  XmlElement boosters = Find(root, "boosters");
  for (XmlNode state : boosters.Children("boosters_state")) {
    if (GetAttrValue(state, "booster_type", "") != "FullAuto") continue;
    if (int stored = GetAttrValue(state, "stored_boosters", 0)) {
      XmlElement reward = AddCompensation(root, "full_auto");
      AddAttrValue(reward, "hard", engine::ToInt32(50.0 * stored));
      AddBooster(reward.AddChild("boosters"), "Price", stored);
    }
    boosters.RemoveChild(state);
    return;
  }
}

// New balance. Who is still at the first levels starts anew, the others repeat their last one.
void MigrateTo8(VQ::XmlDocument& document) {
  XmlElement root = Find(document, "root");
  XmlElement gameplay = Find(root, "gameplay");
  if (!gameplay || !Find(root, "balance")) return;
  int completed = 0;
  bool isLastComplete = true;
  for (XmlNode level : gameplay.Children("level_state")) {
    isLastComplete = VQ::GetNotEmptyStringAttr(level, "level_complete") == "true";
    ++completed;
  }
  if (!isLastComplete) --completed;
  if (GetAttrValue(gameplay, "cur_level_id", "").empty()) return;

  const LevelId level = Level(gameplay, "cur_level_id");
  const bool isNewer = level.RegionIndex == 0 && level.LevelIndex <= 2;
  XmlElement meta = Find(root, "meta");
  if (isNewer) {
    ResetProgress(gameplay, level);
    for (std::string_view name : {"boosters", "meta", "robots", "tutorials"}) ClearIfThere(root, name);
    if (meta) {
      AddAttrValue(meta, "complete_game_shown", false);
      AddAttrValue(meta, "cur_max_layer", 1);
      AddAttrValue(meta, "completed_quests", 0);
      AddAttrValue(meta, "survey_showed", false);
    }
  } else {
    Need(gameplay, "level_state");
    gameplay.RemoveChild(FindLast(gameplay, "level_state"));
    AddAttrValue(gameplay, "migration_reward_collected", false);
  }
  AddAttrValue(gameplay, "migration_old_player", !isNewer);
  if (meta) AddAttrValue(meta, "start_anim_shown", true);

  const bool isAtSecondRegion = level.RegionIndex == 1 && level.LevelIndex <= 1;
  const int metaSoft = isNewer || isAtSecondRegion ? 10 : 2 * completed;
  const int robotCount = isNewer ? 0 : completed;
  if (metaSoft == 0 && robotCount == 0) return;
  XmlElement reward = AddCompensation(root, isNewer ? "newer_compensation" : "older_compensation");
  AddAttrValue(reward, "meta_soft", metaSoft);
  XmlElement boosters = reward.AddChild("boosters");
  if (!isNewer)
    for (std::string_view type : {"Income", "Delivery", "Price", "TimeSkip", "InstantConveyor", "InstantTruck"})
      AddBooster(boosters, type, 1);
  XmlElement robot = reward.AddChild("robots").AddChild("robot");
  AddAttrValue(robot, "amount", robotCount);
  AddAttrValue(robot, "level", 1);
}

// The last open quest of that type asks for no more than can be reached.
void LimitQuest(XmlNode quests, std::string_view type, int limit) {
  XmlElement quest = FindLast(quests, "quest_state", [&](XmlNode each) {
    return GetAttrValue(each, "quest_target_calculated", false) && !GetAttrValue(each, "reward_collected", false) &&
           GetAttrValue(each, "quest_type", "") == type;
  });
  const int target = std::min(GetAttrValue(quest, "target", 0), limit);
  VQ::TryChangeAttr<int>(quest, "target", [&](int) { return target; });
  VQ::TryChangeAttr<int>(quest, "progress", [&](int progress) { return progress > limit ? target : progress; });
}

// Repairs what earlier versions got wrong.
void MigrateTo9(VQ::XmlDocument& document) {
  XmlNode root = document.FirstChild("root");
  XmlElement robots = Find(root, "robots");
  for (XmlNode robot = robots.FirstChild("robot_state"); robot;) {
    XmlNode next = robot.Next("robot_state");
    if (!robot.FirstChild()) robots.RemoveChild(robot);
    robot = next;
  }
  if (XmlNode level = FindLast(root.FirstChild("gameplay"), "level_state")) {
    int fields = 0;
    for ([[maybe_unused]] XmlNode field : Need(level, "field_states").Children()) ++fields;
    XmlNode quests = level.FirstChild("road_quest_states");
    LimitQuest(quests, "UpgradeAnyField", fields * 300);
    LimitQuest(quests, "UpgradeField", 300);
  }
  if (XmlElement meta = Find(root, "meta"))
    AddAttrValue(meta, "cur_max_layer", std::max(GetAttrValue(meta, "cur_max_layer", 1), 1));
  for (XmlNode booster : root.FirstChild("boosters").Children()) AddAttrValue(XmlElement(booster), "enabled", false);
}

// The current level is entered once more, so that its start is shown.
void MigrateTo10(VQ::XmlDocument& document) {
  XmlNode level = FindLast(document.FirstChild("root").FirstChild("gameplay"), "level_state");
  if (level.FirstChild()) VQ::TryChangeAttr<bool>(level, "had_first_enter", [](bool) { return false; });
}

}  // namespace

const MigrationStep MigrationSteps[10] = {MigrateTo1, MigrateTo2, MigrateTo3, MigrateTo4, MigrateTo5,
                                          MigrateTo6, MigrateTo7, MigrateTo8, MigrateTo9, MigrateTo10};

}  // namespace Verdalis
