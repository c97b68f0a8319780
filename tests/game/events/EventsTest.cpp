#include "framework/content/ContentEvents.h"
#include "framework/events/EventManager.h"
#include "game/events/GameEvents.h"
#include "game/events/MetaEvents.h"
#include "game/events/TutorialEvents.h"

namespace Verdalis {
namespace {

struct Listener : engine::Living {
  Events::FieldUpgraded Upgraded;
  Events::Meta::MetaObjectPlaced Placed;
  int Windows = 0;
  void OnFieldUpgraded(const Events::FieldUpgraded& event) { Upgraded = event; }
  void OnPlaced(const Events::Meta::MetaObjectPlaced& event) { Placed = event; }
  void OnWindow(const Events::Window_Show& event) { Windows += event.WindowController ? 100 : 1; }
};

TEST(Events, CarryTheirFieldsThroughTheManager) {
  Listener listener;
  VQ::EventManager::Subscribe<Events::FieldUpgraded>(&listener, {&listener, &Listener::OnFieldUpgraded});
  VQ::EventManager::Subscribe<Events::Meta::MetaObjectPlaced>(&listener, {&listener, &Listener::OnPlaced});
  VQ::EventManager::Subscribe<Events::Window_Show>(&listener, {&listener, &Listener::OnWindow});
  VQ::EventManager::Fire(Events::FieldUpgraded{{1, 2}, 3, 25});
  VQ::EventManager::Fire(Events::Meta::MetaObjectPlaced("barn_1", "barn", 4, true));
  VQ::EventManager::Fire(Events::Window_Show{});
  EXPECT_EQ(listener.Upgraded.LevelId, (LevelId{1, 2}));
  EXPECT_EQ(listener.Upgraded.FieldUpgradeLevel, 25);
  EXPECT_EQ(listener.Placed.Id, "barn_1");
  EXPECT_EQ(listener.Placed.Type, "barn");
  EXPECT_EQ(listener.Windows, 1);
}

}  // namespace
}  // namespace Verdalis
