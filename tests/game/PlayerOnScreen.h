#pragma once

#include "engine/controls/Group.h"
#include "engine/controls/Label.h"
#include "game/ui/tutorial/HoleScreen.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {

// Somebody who plays a farm level by nothing but the screen: he follows the tutorials, reads the quest's card, taps
// what calls for it, and buys what he can pay.
class PlayerOnScreen {
 public:
  explicit PlayerOnScreen(Driver& driver) : _play(driver) {}

  // One look at the screen, and what follows from it.
  void Act() {
    if (HoleScreen::Instance() && HoleScreen::Instance()->IsActive()) return FollowTutorial();
    for (const char* button : {"ChestImage", "TakeRewardButton", "ContinueButton", "SkipButton",
                               "Window/StartLevelButton", "StartLevelButton", "Collect", "NextLevelButton",
                               "Quest/Card/CompleteRoot/CompleteButton", "OpenFieldSoftButton"})
      if (Tap(button)) return;
    for (int field = 0; field < Fields; ++field)
      if (Seen(InField(field, "Hud/TryStartHint"))) Tap(InField(field, "Touch/TryStartButton"));
    const std::string quest = Read("Quest/Card/DescriptionText");
    if (Seen("ToPaddock/Amount") && quest.find("robot") != std::string::npos) return CarryRobot(FieldIn(quest));
    Buy(quest);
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
  static constexpr int Fields = 3;

  static std::string InField(int field, std::string_view name) {
    return engine::Format("Field {0}/Field/OpenRoot/{1}", field, name);
  }
  // The field that the quest's card names
  static int FieldIn(const std::string& quest) {
    constexpr const char* crops[] = {"wheat", "carrot", "pumpkin"};
    for (int field = 0; field < Fields; ++field)
      if (quest.find(crops[field]) != std::string::npos) return field;
    return -1;
  }

  bool Tap(std::string_view name) {
    const engine::Object* seen = Seen(name);
    if (!seen) return false;
    Reach(*seen);
    _play.Tap(*seen);
    _play.Run(0.1F);
    return true;
  }

  // Scrolls the farm until that lies free between the bars.
  void Reach(const engine::Object& object) {
    const engine::Object* farm = Seen("Farm");
    if (!farm || !object.IsBelow(*farm)) return;
    const float half = engine::Camera::Main()->HalfHeight, low = 700 - half, high = half - 260;
    for (int i = 0; i < 4; ++i) {
      const float y = object.Position().Y, way = std::clamp(y, low, high) - y;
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
    if (Seen("Hands/Drag")) return CarryRobot(0);
    for (const auto& hole : holes)
      if (hole.IsActive) {
        _play.Tap(hole.Center);
        _play.Run(0.5F);
        return;
      }
  }

  void CarryRobot(int field) {
    if (std::abs(_play.Find("Paddock").Position().X) > 10) {
      Tap("ToPaddock");
      _play.Run(1);
    }
    Reach(_play.Find("Content/Robot 0/Touch"));
    _play.Press("Content/Robot 0/Touch");
    _play.Run(0.3F);
    _play.Move({-750, 0});  // over the edge, to the fields
    _play.Run(0.7F);
    _play.Move(_play.Find(InField(field, "Touch")));
    _play.Run(0.1F);
    _play.Release();
    _play.Run(1);
  }

  // What the quest asks for; without that, whatever there is money for.
  void Buy(const std::string& quest) {
    std::vector<std::string> machines;
    for (int field = 0; field < Fields; ++field) machines.push_back(InField(field, "Hud/FieldUpgradeButton"));
    machines.insert(machines.end(), {"TruckUpgrade", "ConveyorsUpgrade"});
    if (quest.find("level") != std::string::npos) {
      const int field = FieldIn(quest);
      machines = {machines[quest.find("truck") != std::string::npos   ? Fields
                           : quest.find("belts") != std::string::npos ? Fields + 1
                                                                      : static_cast<size_t>(std::max(field, 0))]};
    }
    for (const std::string& machine : machines) {
      if (!Seen(machine + "/SmallRoot/SmallButton/SmallButtonArrow")) continue;
      Tap(machine + "/SmallRoot/SmallButton");
      while (Seen(machine + "/FullRoot/Offer/UpgradeButton/Arrow")) Tap(machine + "/FullRoot/Offer/UpgradeButton");
    }
  }

  Driver& _play;
};

}  // namespace Verdalis
