#pragma once

#include <functional>

#include "framework/log/ILogger.h"

namespace Tovarel::AdCommon {

// What both ad libraries need of the game. Their lines in the log begin with "Tovarel.", class and operation:
//   settings.LogError("Tovarel.AdSystem.TryShowRewardedVideo: '{0}' is not ready", placement);
struct AdCommonSettings {
  VQ::ILogger& Logger;
  int LogTag = 0;                                                          // of their lines
  std::function<void(bool isMuted)> BackgroundMuteCallback = [](bool) {};  // the game's own sound while an ad plays
  std::function<bool()> IsSilentCallback = [] { return false; };           // the player's switches: a film begins muted
  std::function<bool()> IsElevatedLogLevelEnabled = [] { return false; };  // their plain lines are warnings then

  template <class... A>
  void Log(std::string_view message, const A&... arguments) const {
    if (IsElevatedLogLevelEnabled()) return LogWarning(message, arguments...);
    Logger.TraceFormat(LogTag, message, arguments...);
  }
  template <class... A>
  void LogWarning(std::string_view message, const A&... arguments) const {
    Logger.TraceWarningFormat(LogTag, message, arguments...);
  }
  template <class... A>
  void LogError(std::string_view message, const A&... arguments) const {
    Logger.TraceErrorFormat(LogTag, message, arguments...);
  }
};

}  // namespace Tovarel::AdCommon
