#pragma once

#include "ads/common/AdWindow.h"

namespace Tovarel {

// What the screens share on which a developer tries the ad libraries alone, without a game. They say in the console
// what came of each button.
class ExampleScreen : public engine::Component {
 public:
  std::shared_ptr<engine::SoundGroup> AudioMixer;  // is silent while a film plays
  engine::LogType MinLogLevel = engine::LogType::Log;
  std::string CustomPrefabPath = "TovarelAdCommon/AdWindow";
  void Describe(engine::Fields& f) override { FIELDS(f, AudioMixer, MinLogLevel, CustomPrefabPath) }

 protected:
  void WhenFirstFrame() override {
    _logger.MinLogLevel = MinLogLevel;
    _windows.emplace(_commonSettings, AdCommon::AdWindowSettings{.AdWindowPrefabPath = CustomPrefabPath});
  }
  template <class... A>
  static void Say(std::string_view message, const A&... arguments) {
    engine::Console::Write(engine::LogType::Log, "Ads", engine::Format(message, arguments...));
  }

 private:
  class Logger final : public VQ::ILogger {
   public:
    engine::LogType MinLogLevel = engine::LogType::Log;

   private:
    bool IsWanted(engine::LogType type) const override { return type <= MinLogLevel; }
    void Write(int, engine::LogType type, std::string_view message) override {
      if (IsWanted(type)) engine::Console::Write(type, "Ads", message);
    }
  };

  Logger _logger;

 protected:
  const AdCommon::AdCommonSettings _commonSettings{
      .Logger = _logger,
      .BackgroundMuteCallback = engine::WhileLives(*this, [this](bool isMuted) { AudioMixer->SetMuted(isMuted); })};
  std::optional<AdCommon::AdWindowManager> _windows;
};

}  // namespace Tovarel
