#pragma once

#include "engine/controls/ScrollArea.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Makes the list in the scroll area on its object endless: what leaves the view on one side comes in again on the
// other. The items are alike in size, and together longer than the view by one of them or more.
class InfiniteScrollView final : public GameComponent {
 public:
  bool InitByUser = false;  // whoever fills the list says when it is there

  void Init();
  void SetNewItems(const std::vector<engine::Object*>& items);  // in place of those that it has
  void Describe(engine::Fields& f) override { FIELDS(f, InitByUser) }

 protected:
  void WhenFirstFrame() override;

 private:
  void OnScroll();
  void PlaceByGroups(bool isOn);

  engine::Handle<engine::ScrollArea> _area;
  engine::Handle<engine::Object> _list;  // whose children are the items
  engine::Vector2 _distance;             // between two neighbours, once it places them itself
};

}  // namespace Verdalis
