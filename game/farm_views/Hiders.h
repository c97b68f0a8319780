#pragma once

#include "engine/controls/Group.h"
#include "game/farm_views/FarmView.h"

namespace Verdalis {

// What comes into play at its time. A hider keeps its element out of sight until the player has come so far; from then
// on it stays. Two can be joined by a third one, and then the elements of all three wait until that one is complete:
//
//   <OrHoder name="TruckUpgradeHider">
//     <LevelBasedHider name="First" MinShowLevel="2"/> <ActiveQuestBasedHider name="Second" Type="UpgradeTruck"/>
//     <object name="Element"> <Group/> … </object>
//   </OrHoder>
class BaseHider : public FarmView {
 public:
  engine::Handle<engine::Group> Element;  // optional

  bool IsComplete() const;                   // its condition holds, or has held
  virtual float Delay() const { return 0; }  // until what has just come into play is seen
  void Describe(engine::Fields& f) override { f("Element", Element, {.Optional = true}); }

 protected:
  virtual bool Test() const = 0;
  void Join(BaseHider& below) { below._above = this; }
  void Refresh() override;

 private:
  bool IsDue() const;

  engine::Handle<BaseHider> _above;
  mutable bool _isComplete = false;
  bool _isFirst = true, _isShown = false;
};

class JoiningHider : public BaseHider {
 public:
  engine::Handle<BaseHider> First, Second;

  float Delay() const override;
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
};

class AndHider final : public JoiningHider {
  bool Test() const override {
    const bool first = First->IsComplete(), second = Second->IsComplete();  // both are asked: one may hold only now
    return first && second;
  }
};
class OrHoder final : public JoiningHider {
  bool Test() const override { return First->IsComplete() || Second->IsComplete(); }
};

ENUM(LevelCheck, Less, More, Equal, MoreOrEqual)

class LevelBasedHider final : public BaseHider {
 public:
  LevelCheck Check = LevelCheck::MoreOrEqual;
  int MinShowLevel = 1;  // counted over all regions, from 1
  void Describe(engine::Fields& f) override;

 private:
  bool Test() const override;
};

// Leaves something out on the fields of one type.
class FieldBasedHider final : public BaseHider {
 public:
  std::string FieldTypeToHide;
  void Describe(engine::Fields& f) override;

 private:
  bool Test() const override;
};

// Waits for a quest of a kind, if it says so for the one about that field.
class ActiveQuestBasedHider final : public BaseHider {
 public:
  QuestType Type = QuestType::Unknown;
  std::string FieldType;
  float Delay() const override { return 0.9F; }  // the card changes first
  void Describe(engine::Fields& f) override;

 private:
  bool Test() const override;
};

// Waits until that many upgrades of any one field can be paid.
class AnyFieldUpgradeBasedHider final : public BaseHider {
 public:
  int MinUpgradeStep = 1;
  void Describe(engine::Fields& f) override;

 private:
  bool Test() const override;
};

// Waits until one field's step to that level can be paid.
class UpgradeFieldHider final : public BaseHider {
 public:
  int FieldIndex = -1, FieldDestLevel = 1;
  void Describe(engine::Fields& f) override;

 private:
  bool Test() const override;
};

}  // namespace Verdalis
