#include "engine/controls/Canvas.h"
#include "engine/controls/Layout.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/Loose.h"
#include "tests/support/Driver.h"

namespace engine {
namespace {

Layout& MakeRect(std::string name, const Component& parent, Vector2 size = {100, 100}) {
  Layout& layout = *Object::Make(std::move(name), &parent.Owner())->Add<Layout>();
  layout.SetSize(size);
  return layout;
}

Rect PlaceIn(const Layout& layout) {  // in the parent's space
  Rect own = layout.LocalRect();
  Vector2 corner = layout.Owner().ToParent().Apply(own.Min());
  return {corner.X, corner.Y, own.Width, own.Height};
}

TEST(Layout, FollowsItsAnchors) {
  Driver play;
  Layout& parent = MakeRect("Parent", play.MakeStage(), {400, 200});
  struct Case {
    std::string_view Anchor, Pivot, Position, Size;
    Rect Expected;
  };
  const Case cases[] = {
      {"Center", "0.5, 0.5", "0, 0", "100, 50", {-50, -25, 100, 50}},
      {"Top Left", "0, 1", "10, -20", "100, 50", {-190, 30, 100, 50}},
      {"Top Wide", "0.5, 1", "0, 0", "-40, 50", {-180, 50, 360, 50}},
      {"Fill", "0.5, 0.5", "0, 0", "0, 0", {-200, -100, 400, 200}},
      {"0.25, 0, 0.75, 1", "0.5, 0.5", "5, 0", "0, -20", {-95, -90, 200, 180}},
  };
  for (const Case& each : cases) {
    Layout& child = MakeRect("Child", parent);
    Anchors anchors;
    Vector2 pivot, position, extra;
    ASSERT_TRUE(Parse(each.Anchor, anchors) && Parse(each.Pivot, pivot) && Parse(each.Position, position) &&
                Parse(each.Size, extra));
    child.SetAnchor(anchors);
    child.SetPivot(pivot);
    child.SetAnchoredPosition(position);
    child.SetSize((anchors.Max - anchors.Min) * parent.Size() + extra);
    EXPECT_EQ(PlaceIn(child), each.Expected) << each.Anchor;
  }
}

TEST(Layout, MovesAndStretchesWithItsParent) {
  Driver play;
  Layout& parent = MakeRect("Parent", play.MakeStage(), {400, 200});
  Layout& corner = MakeRect("Corner", parent);
  corner.SetAnchor(Vector2{1, 1});
  Layout& filling = MakeRect("Filling", parent);
  filling.SetAnchor({{0, 0}, {1, 1}});
  filling.SetSize({380, 180});
  EXPECT_EQ(corner.Owner().Position(), Vector3(200, 100));

  parent.SetSize({600, 300});
  EXPECT_EQ(corner.Owner().Position(), Vector3(300, 150));
  EXPECT_EQ(filling.Size(), (Vector2{580, 280}));
  EXPECT_EQ(filling.WorldRect(), (Rect{-290, -140, 580, 280}));
}

TEST(Layout, TakesThePlaceThatItsObjectIsGiven) {
  Driver play;
  Layout& parent = MakeRect("Parent", play.MakeStage(), {400, 200});
  Layout& child = MakeRect("Child", parent);
  child.SetAnchor(Vector2{0, 0});
  child.Owner().SetPosition({10, 20, 7});
  EXPECT_EQ(child.AnchoredPosition(), (Vector2{210, 120}));
  EXPECT_EQ(child.Owner().Position(), Vector3(10, 20, 7));

  Layout& other = MakeRect("Other", parent, {100, 100});
  other.SetAnchoredPosition({50, 0});
  child.Owner().SetParent(&other.Owner(), KeepPlace::World);
  EXPECT_EQ(child.Owner().Position(), Vector3(10, 20, 7));
  child.Owner().SetParent(&parent.Owner(), KeepPlace::Local);
  EXPECT_EQ(child.AnchoredPosition(), (Vector2{10, 70}));

  Object& late = *Object::Make("Late", &other.Owner());
  late.SetLocalPosition({5, 6, 0});
  EXPECT_EQ(Layout::MakeFor(late).AnchoredPosition(), (Vector2{5, 6}));
}

TEST(Layout, FindsPointsWhenItIsTurnedAndScaled) {
  Driver play;
  Layout& layout = MakeRect("Turned", play.MakeStage(), {100, 20});
  layout.Owner().SetLocalRotation({0, 0, 90});
  layout.Owner().SetLocalScale({2, 2, 1});
  EXPECT_TRUE(layout.Contains({15, 95}));
  EXPECT_FALSE(layout.Contains({95, 15}));
}

TEST(LayoutGroup, PlacesItsActiveChildrenAndFitsAroundThem) {
  Driver play;
  Layout& list = MakeRect("List", play.MakeStage(), {200, 1000});
  list.SetPivot({0.5f, 1});
  VerticalGroup& group = *list.Owner().Add<VerticalGroup>();
  group.Spacing = {0, 10};
  group.Padding = {5, 5, 5, 5};
  Layout& first = MakeRect("First", list, {50, 40});
  Layout& second = MakeRect("Second", list, {60, 30});
  EXPECT_EQ(PlaceIn(first), (Rect{-95, -45, 50, 40}));
  EXPECT_EQ(PlaceIn(second), (Rect{-95, -85, 60, 30}));

  SizeFitter& fitter = *list.Owner().Add<SizeFitter>();
  EXPECT_EQ(list.Size(), (Vector2{70, 90}));
  Layout& title = MakeRect("Title", list, {500, 500});
  title.Owner().Add<Loose>();
  EXPECT_EQ(list.Size(), (Vector2{70, 90}));
  EXPECT_EQ(title.AnchoredPosition(), Vector2());
  second.SetSize({60, 100});
  EXPECT_EQ(list.Size(), (Vector2{70, 160}));
  first.Owner().SetActive(false);
  EXPECT_EQ(list.Size(), (Vector2{70, 110}));
  EXPECT_EQ(PlaceIn(second), (Rect{-30, -105, 60, 100}));

  fitter.SetEnabled(false);
  group.SetEnabled(false);
  first.Owner().SetActive(true);
  EXPECT_EQ(list.Size(), (Vector2{70, 110}));
  EXPECT_EQ(PlaceIn(second), (Rect{-30, -105, 60, 100}));
}

TEST(LayoutGroup, ServesGroupsWithinGroups) {
  Driver play;
  Layout& outer = MakeRect("Outer", play.MakeStage());
  outer.Owner().Add<VerticalGroup>();
  outer.Owner().Add<SizeFitter>();
  Layout& row = MakeRect("Row", outer);
  row.Owner().Add<HorizontalGroup>();
  row.Owner().Add<SizeFitter>();
  Layout& item = MakeRect("Item", row, {30, 20});
  MakeRect("Item", row, {30, 20});
  EXPECT_EQ(outer.Size(), (Vector2{60, 20}));
  item.SetSize({70, 50});
  EXPECT_EQ(outer.Size(), (Vector2{100, 50}));
}

TEST(LayoutGroup, FillsTheDirectionsInWhichItSpans) {
  Driver play;
  Layout& bar = MakeRect("Bar", play.MakeStage(), {300, 50});
  bar.Owner().Add<HorizontalGroup>()->Align = {{0, 0}, {1, 1}};
  Layout& first = MakeRect("First", bar, {50, 10});
  Layout& second = MakeRect("Second", bar, {50, 10});
  EXPECT_EQ(PlaceIn(first), (Rect{-150, -25, 150, 50}));
  EXPECT_EQ(PlaceIn(second), (Rect{0, -25, 150, 50}));
}

TEST(LayoutGroup, BreaksAGridIntoRows) {
  Driver play;
  const Canvas& stage = play.MakeStage();
  for (const int columns : {0, 3}) {
    Layout& grid = MakeRect("Grid", stage, {250, 300});
    GridGroup& group = *grid.Owner().Add<GridGroup>();
    group.Spacing = {10, 20};
    group.Columns = columns;
    for (int i = 0; i < 3; ++i) MakeRect("Cell", grid);
    EXPECT_EQ(PlaceIn(*Layout::Of(grid.Owner().Children()[1])), (Rect{-15, 50, 100, 100}));
    EXPECT_EQ(PlaceIn(*Layout::Of(grid.Owner().Children()[2])),
              columns == 3 ? (Rect{95, 50, 100, 100}) : (Rect{-125, -70, 100, 100}));
  }
}

TEST(LayoutGroup, LeansTheLastRowOfAGridAsTheWhole) {
  Driver play;
  Layout& grid = MakeRect("Grid", play.MakeStage(), {250, 300});
  grid.Owner().Add<GridGroup>()->Align = {{0.5F, 1}};
  for (int i = 0; i < 3; ++i) MakeRect("Cell", grid);
  EXPECT_EQ(PlaceIn(*Layout::Of(grid.Owner().Children()[2])), (Rect{-50, -50, 100, 100}));
}

TEST(Canvas, FillsTheViewOfItsCamera) {
  Driver play({}, {1080, 1920});
  Canvas& canvas = play.MakeStage(CanvasKind::Screen);
  Camera& camera = *Camera::Main();
  EXPECT_NEAR(1080 / canvas.Size().X, 0.6005f, 0.0001f);
  EXPECT_NEAR(1920 / canvas.Size().Y, 0.6005f, 0.0001f);

  Layout& corner = MakeRect("Corner", canvas);
  corner.SetAnchor(Vector2{1, 1});
  camera.HalfHeight = 100;
  camera.Owner().SetPosition({50, 10, -10});
  EXPECT_NEAR(corner.Owner().Position().X, 50 + 56.25f, 0.01f);
  EXPECT_NEAR(corner.Owner().Position().Y, 10 + 100, 0.01f);

  camera.Owner().SetParent(&canvas.Owner());  // one that hangs on it can't hold it
  EXPECT_NEAR(corner.Owner().Position().X, 50 + 56.25f, 0.01f);
  camera.Owner().Destroy();  // without a camera it stays
  EXPECT_NEAR(corner.Owner().Position().X, 50 + 56.25f, 0.01f);
}

TEST(Canvas, MayHaveACameraOfItsOwn) {
  Driver play({}, {1080, 1920});
  Canvas& canvas = play.MakeStage(CanvasKind::Screen);
  Camera& other = *Object::Make("Other camera")->Add<Camera>();
  other.Owner().SetPosition({700, -300, -10});
  canvas.SetCamera(&other);
  EXPECT_EQ(canvas.Camera(), &other);
  EXPECT_EQ(canvas.Owner().Position().Flat(), (Vector2{700, -300}));
  other.Owner().Destroy();
  EXPECT_EQ(canvas.Camera(), Camera::Main());
}

TEST(Canvas, ArrangesItsContentAnewOnAnotherScreen) {
  Driver play({}, {1536, 3326});
  Layout& bar = MakeRect("Bar", play.MakeStage(CanvasKind::Screen));
  bar.SetAnchor({{0, 0.5f}, {1, 0.5f}});
  bar.SetSize({1536, 100});
  bar.Owner().Add<HorizontalGroup>()->Align = Vector2{1, 0};
  Layout& last = MakeRect("Last", bar);
  EXPECT_NEAR(PlaceIn(last).Max().X, 768, 0.1f);
  Screen::SetSize(3072, 3326);
  EXPECT_NEAR(PlaceIn(last).Max().X, bar.Size().X / 2, 0.1f);
  EXPECT_GT(bar.Size().X, 2000);
}

TEST(Canvas, SortsOnItsOwnOnlyWhenItShould) {
  Driver play;
  Canvas& outer = play.MakeStage();
  outer.SortingOrder = 5;
  Canvas& inner = *Object::Make("Inner", &outer.Owner())->Add<Canvas>();
  inner.SortingOrder = 7;
  EXPECT_EQ(inner.ScopeKey().Order, 5);
  inner.SortsOnItsOwn = true;
  EXPECT_EQ(inner.ScopeKey().Order, 7);
}

}  // namespace
}  // namespace engine
