// Plays a farm for some seconds and writes its pictures as a YUV4MPEG stream to the standard output.
#include <cstdio>

#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "tests/game/GameDriver.h"

using namespace Verdalis;

namespace {

constexpr int PicturesPerSecond = 20, Seconds = 8, FramesPerPicture = 60 / PicturesPerSecond;

void Write(const engine::Picture& picture) {
  const int width = picture.Width, height = picture.Height;
  std::vector<uint8_t> planes[3];
  const auto add = [&](int plane, double value) {
    planes[plane].push_back(static_cast<uint8_t>(std::clamp(value + 0.5, 0.0, 255.0)));
  };
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const uint8_t* at = &picture.Pixels[static_cast<size_t>(y * width + x) * 4];
      const double r = at[0], g = at[1], b = at[2];
      add(0, 16 + 0.257 * r + 0.504 * g + 0.098 * b);
      if (x % 2 + y % 2 > 0) continue;
      add(1, 128 - 0.148 * r - 0.291 * g + 0.439 * b);
      add(2, 128 + 0.439 * r - 0.368 * g - 0.071 * b);
    }
  std::fputs("FRAME\n", stdout);
  for (const auto& each : planes) std::fwrite(each.data(), 1, each.size(), stdout);
}

}  // namespace

int main() {
  GameDriver play("EntryPoint", {360, 640});
  play.Run(6);
  Player<GameplayController>().SetCurLevelId({1, 0});
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(7);
  play.Tap("OpenFieldSoftButton");
  FarmScope& farm = FarmStarter::Of(play.Find("Farm")).Scope();
  farm.FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  for (int field = 0; field < farm.FarmInfoProvider.GetOpenFieldsNum(); ++field) {
    const auto robot = Player<RobotsController>().GenerateRobotState(1);
    Player<RobotsController>().TryAddRobotState(robot);
    farm.FarmManager.RobotsManager().TryAutomateField(robot->Name, field);
  }
  play.Run(12);
  std::printf("YUV4MPEG2 W360 H640 F%d:1 Ip A1:1 C420jpeg\n", PicturesPerSecond);
  for (int i = 0; i < PicturesPerSecond * Seconds; ++i) {
    for (int frame = 0; frame < FramesPerPicture; ++frame) play.Step();
    Write(play.Shot());
  }
}
