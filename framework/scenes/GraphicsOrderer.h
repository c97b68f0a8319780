#pragma once

#include "engine/drawing/Drawable.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// Gives everything that is seen below its object a place in the draw order: once when it is created, and again whenever
// somebody who changed something there asks for it.
class BaseGraphicsOrderer : public engine::Component {
 public:
  engine::SortingLayer SortingLayer;

  virtual void ReorderSprites() = 0;

 protected:
  void WhenCreated() override { ReorderSprites(); }
  static void ReorderNode(engine::Object& node, engine::SortKey key);
};

// Numbers its object and all below it in the order of the hierarchy.
class GraphicsOrderer : public BaseGraphicsOrderer {
 public:
  int StartIndex = 0;
  // Within another orderer: continues its numbers on its layer. Otherwise it keeps its own.
  bool AllowOverride = false;
  bool IgnoreInactive = false;  // these take no number, nor does anything below them

  void ReorderSprites() override { ReorderSprites(Owner(), StartIndex); }
  int ReorderSprites(engine::Object& node, int index);  // gives the next free number
  void Describe(engine::Fields& f) override;
};

// Draws what stands lower in front.
class TopDownGraphicsOrderer : public BaseGraphicsOrderer {
 public:
  void ReorderSprites() override { ReorderSprites(Owner()); }
  void ReorderSprites(engine::Object& node);
  void Describe(engine::Fields& f) override;

 private:
  int ScreenHalfHeight();
  int _screenHalfHeight = -1;  // of the first camera that it saw
};

// Keeps its object's own place, whatever an orderer above it says.
class GraphicsStaticOrder : public engine::Component {
 public:
  engine::SortingLayer SortingLayer;
  int OrderInLayer = 0;

  void Describe(engine::Fields& f) override;
};

}  // namespace VQ::Utils
