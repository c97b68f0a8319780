#pragma once

#include "engine/controls/Layout.h"
#include "engine/drawing/Drawable.h"

namespace engine {

class Camera;

ENUM(CanvasKind, World, Screen)

// The rectangle in which pieces of the UI stand, and its place in the draw order. One of the world stays where it is,
// one unit to a unit; one of the screen always fills the view of its camera, so that what is in it has a place in the
// world too. A canvas within another one is an ordinary rectangle of it.
class Canvas : public Layout {
 public:
  engine::SortingLayer SortingLayer;
  int SortingOrder = 0;
  // One within another canvas uses its own layer and order only while this is on.
  bool SortsOnItsOwn = false;

  static Canvas* Above(const Object* object);  // the nearest one, of the object itself or above it

  CanvasKind Kind() const { return _kind; }
  void SetKind(CanvasKind kind);
  // A screen of any shape shows it whole, with more room on one side.
  void SetReference(Vector2 size);

  // Without one of its own, the scene's main camera. While there is none, the canvas keeps its last place.
  engine::Camera* Camera() const;
  void SetCamera(Handle<engine::Camera> camera) { _camera = camera; }
  // Through which the player sees an object: its canvas's, or the main one outside of any canvas.
  static engine::Camera* CameraOf(const Object& object);

  SortKey ScopeKey() const;  // of the graphics below it
  Vector2 Size() const override;
  Canvas* AsCanvas() override { return this; }
  void Describe(Fields& f) override;

 protected:
  void EnsurePlaced() override;

 private:
  bool FillsScreen() const { return _kind == CanvasKind::Screen && !Above(Owner().Parent()); }

  CanvasKind _kind = CanvasKind::World;
  // A screen of this shape shows it whole. On others `match` leans from keeping its width (0) to its height (1).
  Vector2 _reference{1536, 3326};
  float _match = 0.8f;
  bool _isSeenWhole = false;  // in place of the match
  Handle<engine::Camera> _camera;
};

}  // namespace engine
