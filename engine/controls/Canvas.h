#pragma once

#include "engine/controls/Layout.h"
#include "engine/drawing/Drawable.h"

namespace engine {

class Camera;

ENUM(CanvasKind, World, Screen)

// The rectangle in which pieces of the UI stand, and its place in the draw order. One of the world stays where it is,
// one unit to a unit; one of the screen always fills the view of its camera, so that what is in it has a place in the
// world too. A canvas within another one is an ordinary rectangle of it.
class Canvas : public Layout, public SortScope {
 public:
  static Canvas* Above(const Component& start);  // the nearest one, of the object itself or above it

  CanvasKind Kind() const { return _kind; }
  void SetKind(CanvasKind kind);
  // How large a screen canvas is: as the reference at its own screen shape; at another one `match` leans from its width
  // (0) to its height (1).
  void SetReference(Vector2 size, float match);

  // Without one, the scene's main camera. While there is none, the canvas keeps its last place.
  void SetCamera(Handle<engine::Camera> camera);
  engine::Camera* Camera() const;

  // One within another canvas uses its own layer and order only while this is on; they are kept while it is off.
  bool SortsOnItsOwn() const { return _sortsOnItsOwn; }
  void SetSortsOnItsOwn(bool isOn) { _sortsOnItsOwn = isOn; }
  int Layer() const { return _key.Layer; }
  void SetLayer(int layer) { _key.Layer = layer; }
  int Order() const { return _key.Order; }
  void SetOrder(int order) { _key.Order = order; }
  SortKey ScopeKey() const override;

  Vector2 Size() const override;
  void Describe(Fields& f) override;

 protected:
  void EnsurePlaced() override;

 private:
  bool IsWithinAnother() const;
  bool FillsScreen() const { return _kind == CanvasKind::Screen && !IsWithinAnother(); }

  CanvasKind _kind = CanvasKind::World;
  Vector2 _reference{1536, 3326};
  float _match = 0.8f;
  Handle<engine::Camera> _camera;
  bool _sortsOnItsOwn = false;
  SortKey _key;
};

}  // namespace engine
