// Plays a farm for some seconds. Writes into the folder that it is given what was seen (film.y4m) and heard (film.wav),
// and a picture of it.
#include <SDL_mixer.h>

#include <fstream>

#include "engine/files/Files.h"
#include "engine/sound/Sound.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/records/RewardInfo.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BoostersController.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "tests/game/GameDriver.h"

using namespace Verdalis;

namespace {

constexpr int PicturesPerSecond = 20, Seconds = 10, FramesPerPicture = 60 / PicturesPerSecond;

void Write(const engine::Picture& picture, std::ofstream& film) {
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
  film << "FRAME\n";
  for (const auto& each : planes) film.write(reinterpret_cast<const char*>(each.data()), std::ssize(each));
}

// The game's music, and its sounds at the moments in which they began.
class SoundTrack {
 public:
  static constexpr int Frequency = 44100, Channels = 2;

  void Add(const std::string& clip, double second, float volume) {
    const auto path = engine::Files::ContentFolder() / "bundles/sound_common" / (clip + ".ogg");
    const auto sound = engine::SoundClip::Load(path)->Decoded();
    const auto* samples = reinterpret_cast<const int16_t*>(sound->abuf);
    size_t to = static_cast<size_t>(second * Frequency) * Channels;
    for (size_t from = 0; from < sound->alen / sizeof(int16_t) && to < _samples.size(); ++from, ++to)
      _samples[to] += volume * static_cast<float>(samples[from]);
  }

  void Save(const std::filesystem::path& path) const {
    std::vector<int16_t> samples;
    const float fade = Frequency * Channels;  // a second at the end
    for (size_t i = 0; i < _samples.size(); ++i) {
      const float share = std::min(1.0F, static_cast<float>(_samples.size() - i) / fade);
      samples.push_back(static_cast<int16_t>(std::clamp(share * _samples[i], -32767.0F, 32767.0F)));
    }
    const auto size = static_cast<uint32_t>(samples.size() * sizeof(int16_t));
    const struct {
      char Riff[4] = {'R', 'I', 'F', 'F'};
      uint32_t FileSize = 0;
      char Kind[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
      uint32_t FormatSize = 16;
      uint16_t Pcm = 1, ChannelCount = Channels;
      uint32_t SampleRate = Frequency, BytesPerSecond = Frequency * Channels * 2;
      uint16_t BytesPerSample = Channels * 2, Bits = 16;
      char Data[4] = {'d', 'a', 't', 'a'};
      uint32_t Size = 0;
    } header{.FileSize = size + 36, .Size = size};
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&header), sizeof(header));
    file.write(reinterpret_cast<const char*>(samples.data()), size);
  }

 private:
  std::vector<float> _samples = std::vector<float>(static_cast<size_t>(Seconds) * Frequency * Channels);
};

}  // namespace

int main(int, char** arguments) {
  const std::filesystem::path folder = arguments[1];
  GameDriver play("EntryPoint", {360, 640});
  play.Run(6);
  Player<GameplayController>().SetCurLevelId({1, 0});
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(7);
  FarmScope& farm = FarmStarter::Of(play.Find("Farm")).Scope();
  FarmManager& manager = farm.FarmManager;
  const auto openNextField = [&] {
    const int open = farm.FarmInfoProvider.GetOpenFieldsNum();
    if (open == 0) manager.TryOpenFieldSoft(0);
    while (farm.FarmInfoProvider.GetOpenFieldsNum() == open && manager.FarmQuestsManager().EndAllActiveQuests()) {
    }
  };
  const auto addRobot = [](int level) {
    const auto robot = Player<RobotsController>().GenerateRobotState(level);
    Player<RobotsController>().TryAddRobotState(robot);
    return robot->Name;
  };
  // To the next level at which it looks better.
  const auto improve = [&](const Machine& machine) {
    const int level = farm.FarmInfoProvider.GetUpgradeLevel(machine, false);
    for (const BaseBoostInfo& tier : farm.FarmInfoProvider.GetTiers(machine))
      if (tier.UpgradeLevel > level) return manager.TryUpgradeSoft(machine, tier.UpgradeLevel, {});
    return false;
  };
  using Place = RobotInstalledPlaceType;
  for (int field = 0; field < 3; ++field) {
    openNextField();
    manager.RobotsManager().TryAutomateField(addRobot(1 + 2 * field), field);
  }
  manager.RobotsManager().TryAutomateTruck(addRobot(4));
  manager.RobotsManager().TryAutomateConveyor(addRobot(2));
  Player<BoostersController>().TryAddBooster(BoosterType::Delivery, 1);
  play.Run(20);
  for (const char* each : {"ToPaddock", "Bottom", "OpenSettingsButton", "Quest"})  // nobody should try to tap it
    play.Find(each).SetActive(false);

  RewardInfo prize;
  prize.Soft = 5000;
  prize.Hard = 20;
  const std::pair<double, std::function<void()>> acts[] = {
      {1.0,
       [&] {
         improve({Place::Field, 0});
       }},
      {1.8,
       [&] {
         improve({Place::Field, 1});
       }},
      {2.6, [&] { improve({Place::Truck}); }},
      {3.4, [&] { openNextField(); }},
      {4.8, [&] { manager.RobotsManager().TryAutomateField(addRobot(7), 3); }},
      {5.6, [&] { Player<BoostersController>().TryActivateBooster(BoosterType::Delivery, false); }},
      {7.0, [&] {
         farm.RewardFlights.ShowReward(prize, nullptr);
         manager.CollectReward(prize, "film");
       }}};
  const auto* next = std::begin(acts);

  SoundTrack sound;
  sound.Add("farm_main_theme", 0, 0.8F);
  engine::Sound::TakePlayed();
  std::ofstream film(folder / "film.y4m", std::ios::binary);
  film << "YUV4MPEG2 W360 H640 F" << PicturesPerSecond << ":1 Ip A1:1 C420jpeg\n";
  for (int i = 0; i < PicturesPerSecond * Seconds; ++i) {
    const double second = static_cast<double>(i) / PicturesPerSecond;
    if (next != std::end(acts) && next->first <= second) (next++)->second();
    for (int frame = 0; frame < FramesPerPicture; ++frame) {
      play.Step();
      for (const std::string& clip : engine::Sound::TakePlayed()) sound.Add(clip, second, 1);
    }
    Write(play.Shot(), film);
  }
  sound.Save(folder / "film.wav");
  engine::Screen::SetSize(540, 960);
  play.Step();
  play.Shot().SavePng((folder / "picture.png").string());
}
