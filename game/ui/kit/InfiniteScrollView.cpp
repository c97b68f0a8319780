#include "game/ui/kit/InfiniteScrollView.h"

#include "framework/log/Log.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

constexpr float Threshold = 100;  // that an item goes on beyond the end before it changes sides
constexpr float Endless = 1e6F;   // no finger comes to the end of that

}  // namespace

void InfiniteScrollView::WhenFirstFrame() {
  if (!InitByUser) Init();
}

// The list goes into a content that is so long that it never ends.
void InfiniteScrollView::Init() {
  _area = Get<engine::ScrollArea>();
  if (!_area) {
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, this, "InfiniteScroll => No ScrollRect component found");
    return;
  }
  if (_area->Horizontal && _area->Vertical)
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, this,
                        "InfiniteScroll doesn't support scrolling in both directions, please choose one direction "
                        "(horizontal or vertical)");
  _list = &_area->Content->Owner();
  engine::Object& content = *engine::Object::Make("Endless", &Owner());
  engine::Layout::MakeFor(content).SetSize({_area->Horizontal ? Endless : 0, _area->Vertical ? Endless : 0});
  _list->SetParent(&content);
  _area->Content = engine::Layout::Of(&content);
  _area->Changed.Add({this, &InfiniteScrollView::OnScroll});
}

void InfiniteScrollView::PlaceByGroups(bool isOn) {
  for (const auto& each : _list->Components())
    if (dynamic_cast<engine::Arranger*>(each.get())) each->SetEnabled(isOn);
}

void InfiniteScrollView::SetNewItems(const std::vector<engine::Object*>& items) {
  if (!_list) return;
  for (engine::Object* each : std::vector(_list->Children())) each->Destroy();
  for (engine::Object* each : items) each->SetParent(&*_list, engine::KeepPlace::Local);
  _distance = {};
  PlaceByGroups(true);
}

// Until it is first moved, the groups of the list place the items.
void InfiniteScrollView::OnScroll() {
  std::vector<engine::Layout*> items;
  for (const engine::Object* each : _list->Children())
    if (each->IsActiveSelf()) items.push_back(engine::Layout::Of(each));
  if (items.size() < 2) return;
  if (_distance == engine::Vector2()) {
    const engine::Vector2 way = items[1]->AnchoredPosition() - items[0]->AnchoredPosition();
    _distance = {_area->Horizontal ? std::abs(way.X) : 0, _area->Vertical ? std::abs(way.Y) : 0};
    PlaceByGroups(false);
  }
  const engine::Vector2 length = _distance * static_cast<float>(items.size());
  for (engine::Layout* item : items) {
    const engine::Vector2 place = engine::Layout::Of(&Owner())->ToLocal(item->Owner().Position().Flat());
    engine::Vector2 way;
    for (const auto axis : {&engine::Vector2::X, &engine::Vector2::Y}) {
      if (place.*axis > length.*axis / 2 + Threshold) way.*axis = -length.*axis;
      if (place.*axis < -length.*axis / 2) way.*axis = length.*axis;
    }
    if (way != engine::Vector2()) item->SetAnchoredPosition(item->AnchoredPosition() + way);
  }
}

}  // namespace Verdalis
