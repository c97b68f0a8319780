#pragma once

#include <functional>

#include "engine/base/Base.h"

namespace engine {

// What the game asks of the machine it runs on. Every answer is a function of its own, so that tests and runs without a
// window put theirs in its place:
//   Device::Current().Reachability = [] { return Reachability::NotReachable; };
struct Device {
  std::function<engine::Platform()> Platform;  // whose ways the game follows: the setting "platform", else Android
  std::function<engine::Language()> Language;  // of the user's system
  std::function<std::string()> LanguageCode;   // the same in two letters, also of languages that the game doesn't know
  std::function<Rect()> SafeArea;              // the part of the screen that nothing covers, in pixels
  std::function<engine::Reachability()> Reachability;
  std::function<uint64_t()> Memory;        // bytes, as the next two
  std::function<uint64_t()> FreeStorage;   // where the data folder lies
  std::function<uint64_t()> TotalStorage;  // the same place
  std::function<std::string()> Id;         // stays the same as long as the data folder does
  std::function<std::string()> Model;
  std::function<std::string()> OperatingSystem;
  std::function<bool(const std::string& package)> IsInstalled;  // another app
  std::function<bool(const std::string& address)> Open;         // http and https only; false when it was refused
  std::function<void()> Quit;

  bool IsOnline() const { return Reachability() != engine::Reachability::NotReachable; }

  static Device& Current();
  // The answers of the machine itself.
  static Device Desktop();
};

// Without a window nothing is opened outside the game, no network is there, and the language is English everywhere.
void StartDevice(bool isHeadless);

}  // namespace engine
