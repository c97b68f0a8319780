/*
 * Checks how sprites and canvases under one object get their sorting numbers. Adding an orderer to
 * Root numbers the hierarchy at once, parents before children; later changes to its settings take
 * effect with the next ReorderSprites. Fixed places and inner orderers change what their own
 * objects receive, and the tests read the result from the sort keys of the four sprites.
 */
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/scenes/GraphicsOrderer.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

using engine::Object;

// Root with A (with A1) and B, each with a sprite.
struct GraphicsOrdererTest : FrameworkTest {
  Object* Root = Make("Root", nullptr);
  Object* A = Make("A", Root);
  Object* A1 = Make("A1", A);
  Object* B = Make("B", Root);

  static Object* Make(std::string name, Object* parent) {
    Object* object = Object::Make(std::move(name), parent);
    object->Add<engine::SpriteRenderer>();
    return object;
  }
  static engine::SortKey KeyOf(Object* object) { return object->Get<engine::SpriteRenderer>()->Key(); }
  std::vector<int> Orders() const { return {KeyOf(Root).Order, KeyOf(A).Order, KeyOf(A1).Order, KeyOf(B).Order}; }
};

using Orders = std::vector<int>;
const int Ui = 1;

TEST_F(GraphicsOrdererTest, NumbersInTheOrderOfTheHierarchy) {
  auto* orderer = Root->Add<GraphicsOrderer>();
  // The fixture's method Orders hides the alias of the same name here, hence VQ::Orders for the
  // type.
  EXPECT_EQ(Orders(), (VQ::Orders{0, 1, 2, 3}));
  orderer->StartIndex = 10;
  orderer->SortingLayer.Id = Ui;
  // Returns the next free number: four sprites from 10 on take 10 to 13.
  EXPECT_EQ(orderer->ReorderSprites(*Root, 10), 14);
  EXPECT_EQ(Orders(), (VQ::Orders{10, 11, 12, 13}));
  EXPECT_EQ(KeyOf(B).Layer, Ui);

  orderer->IgnoreInactive = true;
  A->SetActive(false);
  orderer->ReorderSprites();
  // With A inactive its child A1 is passed over as well, so B follows Root directly.
  EXPECT_EQ(KeyOf(B).Order, 11);
}

TEST_F(GraphicsOrdererTest, AFixedPlaceStaysAndTakesANumberAllTheSame) {
  auto* canvas = A1->Add<engine::Canvas>();
  auto* fixed = A->Add<GraphicsStaticOrder>();
  fixed->OrderInLayer = 77;
  fixed->SortingLayer.Id = Ui;
  Root->Add<GraphicsOrderer>();
  // A shows 77 but still uses up number 1, so A1 goes on with 2, for its sprite and its canvas
  // alike.
  EXPECT_EQ(Orders(), (VQ::Orders{0, 77, 2, 3}));
  EXPECT_EQ(KeyOf(A).Layer, Ui);
  EXPECT_EQ(canvas->SortingOrder, 2);
}

TEST_F(GraphicsOrdererTest, AnInnerOneKeepsItsNumbersUnlessItMayBeOverridden) {
  auto* inner = A->Add<GraphicsOrderer>();
  inner->StartIndex = 100;
  inner->SortingLayer.Id = Ui;
  auto* outer = Root->Add<GraphicsOrderer>();
  // The outer pass lets the inner orderer number its own subtree from 100 and spends one number on
  // it, so B gets 2.
  EXPECT_EQ(Orders(), (VQ::Orders{0, 100, 101, 2}));
  EXPECT_EQ(KeyOf(A1).Layer, Ui);
  inner->AllowOverride = true;
  outer->ReorderSprites();
  // The inner orderer still uses up number 1, so A starts at 2 although its sprites now belong to
  // the outer run.
  EXPECT_EQ(Orders(), (VQ::Orders{0, 2, 3, 4}));
  EXPECT_EQ(KeyOf(A1).Layer, 0);
}

TEST_F(GraphicsOrdererTest, WhatStandsLowerIsInFront) {
  auto* orderer = Root->Add<TopDownGraphicsOrderer>();
  EXPECT_EQ(KeyOf(Root).Order, -1);  // no camera yet
  Object::Make("Camera")->Add<engine::Camera>()->HalfHeight = 4.5f;
  A->SetPosition({0, 2.7f});
  A1->SetPosition({0, -2.7f});
  auto* inner = B->Add<GraphicsOrderer>();
  inner->AllowOverride = true;
  orderer->ReorderSprites();
  // In a view 9 high, A is a fifth of the way down, Root half and A1 four fifths, so the numbers
  // rise 2, 4, 6. B stands level with Root yet comes out one higher.
  EXPECT_EQ(Orders(), (VQ::Orders{4, 2, 6, 5}));
}

}  // namespace
}  // namespace VQ
