#pragma once

#include "engine/objects/Component.h"

namespace Verdalis {

class DebugGuiController;

// A menu of the developers. It is made when it opens, draws itself in every GUI pass, and is gone when it closes.
class BaseMenu {
 public:
  virtual ~BaseMenu() = default;
  virtual void Draw(DebugGuiController& holder) = 0;
};

// Developers' menus: cheats, tests and what the game knows of itself. F1 opens the main menu of the scene; every scene
// begins without one.
class DebugGuiController final : public engine::Component {
 public:
  void Open(std::unique_ptr<BaseMenu> menu) { _opening = std::move(menu); }  // over the others
  void ToggleFrameRate() { _showsFrameRate = !_showsFrameRate; }

 protected:
  void WhenGui() override;

 private:
  std::vector<std::unique_ptr<BaseMenu>> _menus;  // the last one is seen
  std::unique_ptr<BaseMenu> _opening;
  bool _showsFrameRate = false;
};

std::unique_ptr<BaseMenu> MakeMainMenu(std::string_view scene);

// Puts the controller into every farm, world map and example of the ad libraries that comes up from now on.
void StartDevMenus();

}  // namespace Verdalis
