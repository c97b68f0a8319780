#pragma once

#include "engine/controls/Group.h"
#include "engine/controls/Label.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/ui/tutorial/HoleScreen.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {

// Somebody who plays by nothing but the screen: he follows the tutorials, reads the quest's card, taps what calls for
// it, and buys what he can pay.
class PlayerOnScreen {
 public:
  explicit PlayerOnScreen(Driver& driver) : _play(driver) {}

  // One look at the screen, and what follows from it.
  void Act() {
    if (HoleScreen::Instance() && HoleScreen::Instance()->IsActive()) return FollowTutorial();
    for (const char* button :
         {"CloseAdButton", "ChestImage", "TakeRewardButton", "CollectButton", "ContinueButton", "SkipButton"})
      if (Tap(button)) return;
    if (VisitFair()) return;
    for (const char* button :
         {"HireButton", "Window/StartLevelButton", "Window/Close", "StartLevelButton", "Collect", "NextLevelButton"})
      if (Tap(button)) return;
    if (Seen("Farm") && IsAtPaddock()) return TurnPage();
    for (const char* button : {"Quest/Card/CompleteRoot", "OpenFieldSoftButton"})
      if (Tap(button)) return;
    if (!Seen("Farm")) return;
    for (int field = 0; field < Farm().GetOpenFieldsNum(); ++field) {
      Tap(InField(field, "Hud/RobotSign/Button"));
      if (Seen(InField(field, "Hud/TryStartHint"))) Tap(InField(field, "Touch/TryStartButton"));
    }
    for (const char* sign : {"TruckRobot/Hud/RobotSign/Button", "ConveyorRobot/Hud/RobotSign/Button"}) Tap(sign);
    const std::string quest = Read("Quest/Card/DescriptionText");
    if (!quest.starts_with("Raise robot") || !RaiseRobot()) Buy(quest);
  }

  // The hand glides from the one place to the other and begins again. A finger isn't as exact.
  void DragAsTheHandDoes() {
    const engine::Object& hand = _play.Find("StepView/Hands/Drag");
    engine::Vector2 from, to, before = hand.Position().Flat();
    float jump = 0;
    for (int i = 0; i < 150; ++i) {
      _play.Step();
      const engine::Vector2 now = hand.Position().Flat();
      if ((now - before).Length() > jump) {
        jump = (now - before).Length();
        from = now;
        to = before;
      }
      before = now;
    }
    to = to + engine::Vector2{60, 80};
    _play.Press(from);
    for (int i = 1; i <= 20; ++i) _play.Move(engine::Lerp(from, to, static_cast<float>(i) / 20));
    _play.Release();
  }

  engine::Object* Seen(std::string_view name) const {
    try {
      engine::Object& found = _play.Find(name);
      if (!found.IsActive()) return nullptr;
      for (const engine::Object* each = &found; each; each = each->Parent())
        if (const auto* group = each->Get<engine::Group>(); group && group->Alpha() < 0.5F) return nullptr;
      return &found;
    } catch (const engine::Exception&) {
      return nullptr;  // there is no such thing
    }
  }
  std::string Read(std::string_view label) const {
    const engine::Object* seen = Seen(label);
    return seen ? seen->Get<engine::Label>()->Text() : std::string();
  }

 private:
  FarmInfoProvider& Farm() const { return FarmStarter::Of(_play.Find("Farm")).Scope().FarmInfoProvider; }
  static std::string InField(int field, std::string_view name) {
    return engine::Format("Field {0}/Field/OpenRoot/{1}", field, name);
  }
  // The field that the quest's card names
  int FieldIn(const std::string& quest) const {
    for (int field = 0; field < Farm().GetOpenFieldsNum(); ++field)
      if (quest.find(Trans("Gameplay.FieldsForSomeWindows_Part2." + Farm().GetFieldType(field))) != std::string::npos)
        return field;
    return -1;
  }

  bool Tap(std::string_view name) {
    const engine::Object* seen = Seen(name);
    if (!seen) return false;
    if (const auto* control = seen->Get<engine::Control>(); control && !control->IsInteractable()) return false;
    Reach(name);
    if (Seen(name)) _play.Tap(_play.Find(name));
    _play.Run(0.1F);
    return true;
  }

  // Scrolls the farm until that lies free between the bars.
  void Reach(std::string_view name) {
    const float half = engine::Camera::Main()->HalfHeight, low = 700 - half, high = half - 260;
    for (int i = 0; i < 4; ++i) {
      const engine::Object *farm = Seen("Farm"), *object = Seen(name);
      if (!farm || !object || !object->IsBelow(*farm)) return;
      const float y = object->Position().Y, way = std::clamp(y, low, high) - y;
      if (way == 0) return;
      const float end = std::clamp(way, -600.0F, 600.0F);
      _play.Press({-100, 0});
      for (int move = 1; move <= 10; ++move) _play.Move({-100, end * static_cast<float>(move) / 10});
      _play.Run(0.2F);  // it comes to rest under the finger
      _play.Release();
      _play.Run(0.3F);
    }
  }

  void FollowTutorial() {
    const auto& holes = HoleScreen::Instance()->Holes();
    if (Seen("Hands/Drag")) return Seen("Valley") ? DragAsTheHandDoes() : CarryRobot();
    if (Tap("StepView/Hands/Tap")) return;
    for (const auto& hole : holes)
      if (hole.IsActive) {
        _play.Tap(hole.Center);
        _play.Run(0.5F);
        return;
      }
  }

  bool IsAtPaddock() const { return _play.Find<ScrollRectController>("Farm/Main").Page() == 1; }
  void TurnPage() {
    Tap("ToPaddock");
    _play.Run(1);
  }

  void CarryRobot() {
    if (!IsAtPaddock()) TurnPage();
    Reach("Content/Robot 0/Touch");
    _play.Press("Content/Robot 0/Touch");
    _play.Run(0.3F);
    _play.Move({-750, 0});  // over the edge, to the fields
    _play.Run(0.7F);
    _play.Move(_play.Find(InField(0, "Touch")));
    _play.Run(0.1F);
    _play.Release();
    _play.Run(1);
  }

  int RobotsWaiting() const { return static_cast<int>(Farm().GetRobotsForPaddock().size()); }

  // One in the paddock or on a field, and another one the next time if this one can't be raised. Tells whether it
  // could.
  bool RaiseRobot() {
    const int waiting = RobotsWaiting(), robot = _robotToRaise % (waiting + Farm().GetOpenFieldsNum());
    if (robot < waiting) TurnPage();
    Tap(robot < waiting ? engine::Format("Content/Robot {0}/Touch", robot)
                        : InField(robot - waiting, "Touch/TryStartButton"));
    _play.Run(1);
    const bool isShown = Seen("Upgrade/Button"), isRaised = isShown && Tap("Upgrade/Button");
    if (!isRaised) ++_robotToRaise;
    if (!isShown) return false;
    _play.Run(2);
    if (!Tap("Choices/Choice 0/Select")) _play.PressBack();
    _play.Run(1);
    return isRaised;
  }

  // With the best robot, and after a defeat with the next one. Three defeats are enough.
  bool VisitFair() {
    if (Seen("ConsolationPrizeText")) {
      _defeats = (_defeats + 1) % 3;
      return Tap(_defeats > 0 ? "ReturnToFairButton" : "Buttons/EndLevelButton");
    }
    if (Seen("OpenRewardButton")) _defeats = 0;
    return Tap("OpenRewardButton") || Tap("SelectAndCloseWindow") ||
           Tap(engine::Format("Cards/Robot {0}/Room/Background", _defeats)) || Tap("Cards/Robot 0/Room/Background") ||
           Tap("BattleButton") || Tap("Show/Choose");
  }

  // What the quest asks for; without that, one of each for which there is money.
  void Buy(const std::string& quest) {
    std::vector<std::string> machines;
    const int fields = Farm().GetOpenFieldsNum();
    for (int field = 0; field < fields; ++field) machines.push_back(InField(field, "Hud/FieldUpgradeButton"));
    machines.insert(machines.end(), {"TruckUpgrade", "ConveyorsUpgrade"});
    const int wanted = quest.find("truck") != std::string::npos   ? fields
                       : quest.find("belts") != std::string::npos ? fields + 1
                                                                  : FieldIn(quest);
    if (wanted >= 0) machines = {machines[static_cast<size_t>(wanted)]};
    for (const std::string& machine : machines) {
      if (Seen(machine + "/SmallRoot/SmallButton/SmallButtonArrow")) Tap(machine + "/SmallRoot/SmallButton");
      if (Seen(machine + "/FullRoot/Offer/UpgradeButton/Arrow")) Tap(machine + "/FullRoot/Offer/UpgradeButton");
    }
  }

  Driver& _play;
  int _robotToRaise = 0, _defeats = 0;
};

}  // namespace Verdalis
