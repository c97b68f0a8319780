/*
 * Writes layer and order numbers into the drawables, canvases and graphics of an object tree. One
 * orderer counts upward through the hierarchy, the other derives the order from the vertical
 * position. Both walk the children recursively and leave a subtree to a nested orderer of a kind
 * they look for. A static order on a node replaces the computed key for that node alone.
 */
#include "framework/scenes/GraphicsOrderer.h"

#include "engine/controls/Graphic.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/scenes/CameraUtility.h"

namespace VQ::Utils {

void BaseGraphicsOrderer::ReorderNode(engine::Object& node, engine::SortKey key) {
  if (auto* fixed = node.Get<GraphicsStaticOrder>()) key = {fixed->SortingLayer.Id, fixed->OrderInLayer};
  auto reorder = [key](auto& sorted) {
    sorted.SortingLayer.Id = key.Layer;
    sorted.SortingOrder = key.Order;
  };
  for (const auto& component : node.Components()) {
    if (auto* drawable = dynamic_cast<engine::WorldDrawable*>(component.get()))
      reorder(*drawable);
    else if (auto* canvas = dynamic_cast<engine::Canvas*>(component.get()))
      reorder(*canvas);
    else if (auto* graphic = dynamic_cast<engine::Graphic*>(component.get()))
      graphic->OwnKey = key;
  }
}

int GraphicsOrderer::ReorderSprites(engine::Object& node, int index) {
  if (IgnoreInactive && !node.IsActiveSelf()) return index;
  ReorderNode(node, {SortingLayer.Id, index++});
  // The owner is left out, or the orderer would find itself here and call itself without end.
  auto* inner = &node == &Owner() ? nullptr : node.Get<GraphicsOrderer>();
  if (!inner) {
    for (engine::Object* child : node.Children()) index = ReorderSprites(*child, index);
    return index;
  }
  // Say the node took 5 and index is now 6. With AllowOverride the inner orderer starts at 6,
  // numbers the node again as 6 and its children from 7, and the outer count goes on behind them.
  // Without it the outer count resumes at 6.
  if (inner->AllowOverride) {
    inner->StartIndex = index;
    inner->SortingLayer = SortingLayer;
  }
  int next = inner->ReorderSprites(node, inner->StartIndex);
  return inner->AllowOverride ? next : index;
}

void GraphicsOrderer::Describe(engine::Fields& f) { FIELDS(f, SortingLayer, StartIndex, AllowOverride, IgnoreInactive) }

void TopDownGraphicsOrderer::ReorderSprites(engine::Object& node) {
  // With a half height of 360, a node at Y -100 gets 460 and one at Y 200 gets 160, so the lower
  // one is in front.
  int order = ScreenHalfHeight() - engine::ToInt32(node.Position().Y);
  ReorderNode(node, {SortingLayer.Id, order});
  if (&node != &Owner()) {
    if (auto* inner = node.Get<GraphicsOrderer>()) {
      if (inner->AllowOverride) inner->StartIndex = order + 1;
      return inner->ReorderSprites();
    }
    if (auto* inner = node.Get<TopDownGraphicsOrderer>()) return inner->ReorderSprites();
  }
  for (engine::Object* child : node.Children()) ReorderSprites(*child);
}

int TopDownGraphicsOrderer::ScreenHalfHeight() {
  // While no camera is found the value stays -1, and the next call looks again.
  if (_screenHalfHeight == -1)
    if (auto* camera = CameraUtility::Instance().Camera())
      _screenHalfHeight = engine::ToInt32(std::nearbyint(camera->HalfHeight));
  return _screenHalfHeight;
}

void TopDownGraphicsOrderer::Describe(engine::Fields& f) { FIELDS(f, SortingLayer) }
void GraphicsStaticOrder::Describe(engine::Fields& f) { FIELDS(f, SortingLayer, OrderInLayer) }

}  // namespace VQ::Utils
