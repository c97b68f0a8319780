/*
 * Checks small helpers that stand between the game and the device: clearing memory, fitting a
 * rectangle to the safe area, following the main camera, telling whether the game runs, and
 * measuring storage. The tests swap the device's callbacks for their own, then move time by hand
 * with Clock::Advance or let components react with Frame. Device::Current is shared state, so the
 * fixture puts it back afterwards. Failures that a helper catches are read back through
 * TakeErrors.
 */
#include <thread>

#include "engine/controls/Layout.h"
#include "engine/device/Device.h"
#include "engine/drawing/Screen.h"
#include "framework/device/DiskUtils.h"
#include "framework/device/MemoryManager.h"
#include "framework/device/PlatformDetector.h"
#include "framework/scenes/CameraUtility.h"
#include "framework/scenes/SafeRectangle.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

struct EngineHelpersTest : FrameworkTest, engine::Living {
  // Copied before the test body runs, so the destructor undoes whatever callbacks a test put in,
  // even when an expectation fails.
  engine::Device Before = engine::Device::Current();
  ~EngineHelpersTest() override { engine::Device::Current() = Before; }

  std::vector<engine::Camera*> Cameras;
  int Changes = 0;
  void OnCamera(engine::Camera* camera) { Cameras.push_back(camera); }
  void OnParams() { ++Changes; }
};

TEST_F(EngineHelpersTest, MemoryIsClearedSeldomUnlessForced) {
  auto& manager = MemoryManager::Instance();
  std::vector<bool> calls;
  // Registered first, so the calls recorded by the next handler show that a throwing handler does
  // not stop those after it.
  manager.RegisterForBeforeMemoryWarning([](bool) { throw engine::Exception("busy"); });
  manager.RegisterForBeforeMemoryWarning([&](bool force) { calls.push_back(force); });
  manager.OnMemoryWarning();
  engine::Clock::Advance(5);
  EXPECT_FALSE(manager.TrySafeClearMemory(false));
  EXPECT_TRUE(manager.TrySafeClearMemory(true));
  engine::Clock::Advance(5.1);
  EXPECT_TRUE(manager.TrySafeClearMemory(false));
  // Succeeds with no time passed since the last clear, so an unforced clear starts no new wait.
  EXPECT_TRUE(manager.TrySafeClearMemory(false));
  EXPECT_EQ(calls, (std::vector<bool>{true, true, false, false}));
  EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("busy")));
}

TEST_F(EngineHelpersTest, ARectangleKeepsToTheSafeAreaUntilTheScreenIsTurned) {
  engine::Screen::SetSize(1080, 2200);
  engine::Device::Current().SafeArea = [] { return engine::Rect{0, 100, 1080, 2000}; };
  auto* object = engine::Object::Make("Top");
  auto& layout = engine::Layout::MakeFor(*object);
  object->Add<SafeRectangle>();
  // The safe area is x, y, width and height: 100 + 2000 = 2100 of 2200 gives the upper anchor.
  engine::Anchors upright = {{0, 100 / 2200.f}, {1, 2100 / 2200.f}};
  EXPECT_EQ(layout.Anchor(), upright);
  engine::Device::Current().SafeArea = [] { return engine::Rect{110, 0, 2090, 1080}; };
  Frame();
  // The device already reports another area, but the anchors stay until the screen size changes
  // too.
  EXPECT_EQ(layout.Anchor(), upright);
  engine::Screen::SetSize(2200, 1080);
  Frame();
  EXPECT_EQ(layout.Anchor(), engine::Anchors({110 / 2200.f, 0}, {1, 1}));
}

TEST_F(EngineHelpersTest, TheMainCameraIsFollowed) {
  auto& utility = CameraUtility::Instance();
  // Inside TEST_F, this points to a class derived from the fixture; the cast gives the object the
  // class that declares the method.
  utility.OnCameraChanged.Subscribe(this, {static_cast<EngineHelpersTest*>(this), &EngineHelpersTest::OnCamera});
  utility.OnCameraParamsChanged.Subscribe(this, {static_cast<EngineHelpersTest*>(this), &EngineHelpersTest::OnParams});
  EXPECT_EQ(utility.Camera(), nullptr);
  auto* first = engine::Object::Make("First")->Add<engine::Camera>();
  Frame();
  EXPECT_EQ(Cameras, (std::vector<engine::Camera*>{nullptr, first}));
  EXPECT_EQ(Changes, 1);
  first->Owner().SetPosition({0.000001f, 0});
  Frame();
  EXPECT_EQ(Changes, 1);
  first->Owner().SetPosition({0.001f, 0});
  Frame();
  EXPECT_EQ(Changes, 2);
  first->Owner().Destroy();
  auto* second = engine::Object::Make("Second")->Add<engine::Camera>();
  // No Frame comes in between: asking for the camera is enough to notice that the first is gone
  // and to tell the subscribers.
  EXPECT_EQ(utility.Camera(), second);
  EXPECT_EQ(Cameras.back(), second);
  EXPECT_EQ(Changes, 3);
}

TEST_F(EngineHelpersTest, TheGamePlaysUntilItQuits) {
  EXPECT_TRUE(ApplicationUtils::IsPlaying(false));
  std::thread([] { EXPECT_FALSE(ApplicationUtils::IsPlaying(false)); }).join();
  engine::Frames::Quit();
  EXPECT_FALSE(ApplicationUtils::IsPlaying(true));
}

TEST_F(EngineHelpersTest, UnknownSpaceIsEndlessSpace) {
  engine::Device::Current().TotalStorage = [] { return uint64_t{64'000'000'000}; };
  engine::Device::Current().FreeStorage = [] { return uint64_t{10'000'000'000}; };
  EXPECT_EQ(DiskUtils::CheckBusySpace(), 54'000'000'000);
  engine::Device::Current().FreeStorage = []() -> uint64_t { throw engine::Exception("no answer"); };
  // A failed query is logged and becomes the largest number, so a comparison with the space needed
  // finds enough.
  EXPECT_EQ(DiskUtils::CheckAvailableSpace(), UINT64_MAX);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("DiskUtilsUnsafe.CheckAvailableSpace")));
  EXPECT_EQ(AndroidFsWrapper::GetFilesDir(), std::filesystem::canonical(engine::Files::DataFolder()));
}

}  // namespace
}  // namespace VQ
