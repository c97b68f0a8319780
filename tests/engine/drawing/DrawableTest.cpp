#include "engine/drawing/Drawable.h"
#include "tests/engine/drawing/DrawingFixture.h"

namespace engine {
namespace {

using DrawableTest = DrawingTest;

struct Window : Component, Clipper, FadeScope {
  Matrix ClipToWorld() const override { return Owner().ToWorld(); }
  engine::Rect ClipRect() const override { return Rect; }
  float Alpha() const override { return Fade; }
  engine::Rect Rect = {-10, -10, 20, 20};
  float Fade = 1;
};

TEST_F(DrawableTest, LayerThenOrderThenHierarchyDecideWhatIsInFront) {
  SpriteRenderer& red = AddSprite({}, "#ff0000");
  SpriteRenderer& green = AddSprite({}, "#00ff00");
  EXPECT_EQ(At(0, 0), "#00ff00");
  red.Owner().SetLast();
  EXPECT_EQ(At(0, 0), "#ff0000");
  green.SortingOrder = 1;
  EXPECT_EQ(At(0, 0), "#00ff00");
  red.SortingLayer.Id = SortingLayers::Id("UI");
  EXPECT_EQ(At(0, 0), "#ff0000");
  red.SetEnabled(false);
  EXPECT_EQ(At(0, 0), "#00ff00");
  green.Owner().Destroy();
  EXPECT_EQ(At(0, 0), "#000000");
}

TEST_F(DrawableTest, ScopesAboveCutAndFadeEvenWhenTheyTurnOrComeLater) {
  Object* outer = Object::Make("Outer");
  Object* inner = Object::Make("Inner", outer);
  AddSprite({}, "#ff0000", {80, 80}).Owner().SetParent(inner);
  EXPECT_EQ(At(30, 30), "#ff0000");

  Window* window = outer->Add<Window>();
  EXPECT_EQ(At(8, 8), "#ff0000");
  EXPECT_EQ(At(12, 0), "#000000");
  outer->SetLocalRotation({0, 0, 45});  // its corner now points to the right
  EXPECT_EQ(At(12, 0), "#ff0000");
  EXPECT_EQ(At(8, 8), "#000000");
  outer->SetLocalRotation({0, 180, 0});
  EXPECT_EQ(At(8, 8), "#ff0000");

  Window* narrow = inner->Add<Window>();
  narrow->Rect = {-10, -10, 10, 20};
  EXPECT_EQ(At(5, 0), "#ff0000") << "mirrored with its parent";
  EXPECT_EQ(At(-5, 0), "#000000");
  window->Fade = 0.5f;
  narrow->Fade = 0.4f;
  EXPECT_EQ(At(5, 0), "#330000");
  window->SetEnabled(false);
  EXPECT_EQ(At(5, 0), "#660000");
  outer->SetLocalScale({0, 1, 1});
  narrow->SetEnabled(false);
  EXPECT_EQ(At(0, 0), "#000000");
}

TEST_F(DrawableTest, WhatFadesDoesSoAsOneSheet) {
  Eye->Background = {0, 0, 1, 1};
  Object* group = Object::Make("Group");
  AddSprite({}, "#ff0000", {80, 80}).Owner().SetParent(group);
  Object* inner = Object::Make("Inner", group);
  AddSprite({20, 0}, "#00ff00", {80, 80}).Owner().SetParent(inner);
  Window& fading = *group->Add<Window>();
  fading.Rect = {-100, -100, 200, 200};
  fading.Fade = 0.6F;
  EXPECT_EQ(At(0, 0), "#009966") << "nothing of the red below";
  EXPECT_EQ(At(-30, 0), "#990066");
  Window& fadingInside = *inner->Add<Window>();
  fadingInside.Rect = fading.Rect;
  fadingInside.Fade = 0.4F;
  EXPECT_EQ(At(0, 0), "#5c3d66");
  EXPECT_EQ(At(50, 0), "#003dc2");
  fading.Fade = 0;
  EXPECT_EQ(At(0, 0), "#0000ff");
}

TEST_F(DrawableTest, OneThatFailsLeavesTheOthersAlone) {
  struct Broken : WorldDrawable {
    void DrawInside(Painter& painter) override {
      painter.PushClip({}, {0, 0, 1, 1});
      throw Exception("no paint");
    }
  };
  Add<Broken>({});
  AddSprite({}, "#00ff00");
  EXPECT_EQ(At(-5, -5), "#00ff00");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no paint")));
}

}  // namespace
}  // namespace engine
