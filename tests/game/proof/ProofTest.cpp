#include "engine/controls/Image.h"
#include "engine/controls/ScrollArea.h"
#include "engine/drawing/Clip.h"
#include "game/proof/Proof.h"
#include "tests/game/GameDriver.h"

using namespace engine;
using testing::ElementsAre;

namespace Verdalis {
namespace {

bool IsLike(Color a, Color b) {
  return std::abs(a.R - b.R) < 0.1f && std::abs(a.G - b.G) < 0.1f && std::abs(a.B - b.B) < 0.1f;
}
const Color paper{1, 0.96f, 0.87f, 1}, meadow{0.55f, 0.81f, 0.36f, 1};

struct ProofTest : testing::Test {
  GameDriver play{"Proof"};
};

TEST_F(ProofTest, AHarvestCountsSoundsAndShakesTheSign) {
  Object& sign = play.Find("Hud/Sign");
  float rest = sign.Scale().X;
  play.Tap("Harvest");
  play.Run(0.1f);
  EXPECT_NE(sign.Scale().X, rest);
  play.Run(0.5f);
  EXPECT_EQ(sign.Scale().X, rest);
  play.Tap("Harvest");
  EXPECT_EQ(play.Find<Label>("Score").Text(), "2");
  EXPECT_THAT(Sound::TakePlayed(), ElementsAre("pop", "pop"));
}

TEST_F(ProofTest, TheFieldScrollsAndItsMelonsAreDragged) {
  ScrollArea& field = play.Find<ScrollArea>("Field");
  Object& melon = play.Find("Melon 1");
  Vector2 before = melon.Position().Flat();
  play.Drag({0, 0}, {-400, 0});
  play.Run(2);
  EXPECT_GT(field.Position().X, 0.2f);
  EXPECT_LT(melon.Position().X, before.X - 400);
  field.SetPosition({});

  EXPECT_TRUE(IsLike(play.PixelAt({0, 700}), meadow));
  play.Drag(melon, {0, 700});
  EXPECT_EQ(field.Position().X, 0);
  EXPECT_NEAR(melon.Position().Y, 700, 1);
  EXPECT_FALSE(IsLike(play.PixelAt({0, 700}), meadow));
}

TEST_F(ProofTest, TheFarmIsZoomedAndTheSignStays) {
  Vector2 corner = Camera::Main()->ToScreen(play.Find("Hud/Sign").Position().Flat()) - Vector2{100, 20};
  Vector2 melon = Camera::Main()->ToScreen(play.Find("Melon 1").Position().Flat());
  EXPECT_TRUE(IsLike(play.Shot().At(corner), paper));
  play.Tap("Zoom");
  play.Run(0.6f);
  EXPECT_EQ(Camera::Main()->HalfHeight, 900);
  EXPECT_TRUE(play.Find<Image>("Zoom/Mark").IsEnabled());
  EXPECT_TRUE(IsLike(play.Shot().At(corner), paper));
  EXPECT_GT((Camera::Main()->ToScreen(play.Find("Melon 1").Position().Flat()) - melon).Length(), 50);
}

TEST_F(ProofTest, RobotsStandInTheWorldAndInTheUiAndTheBeeFlies) {
  Color body = play.PixelAt(play.Find("Farm/Robot").ToWorld().Apply({-20, 110}));
  EXPECT_GT(body.B, body.R + 0.2f) << "tin";
  Color face = play.PixelAt(play.Find("Hud/Helper").ToWorld().Apply({10, 240}));
  EXPECT_LT(face.G, 0.4f) << "glass";
  EXPECT_EQ(play.Find<FigureRenderer>("Robot").Animation(), "walk");
  play.Tap("Harvest");
  EXPECT_EQ(play.Find<FigureRenderer>("Robot").Animation(), "work");

  ClipRenderer& bee = play.Find<ClipRenderer>("Bee");
  int before = bee.Frame();
  play.Run(0.05f);
  EXPECT_NE(bee.Frame(), before);
}

}  // namespace
}  // namespace Verdalis
