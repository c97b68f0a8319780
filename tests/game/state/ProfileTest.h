#pragma once

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {

// For the controllers that look at the device and report what they know of the player.
struct ProfileTest : StateTest {
  bool IsFirst = false;

  ProfileTest() {
    VQ::ProjectContextResolver::Register([] { return VQ::ProjectContext{.Version = {0, 22, 0, 4}}; });
  }
  static void Connect() {
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  }
  bool IsFirstSession() const override { return IsFirst; }
  void TryRefreshConfigs() override { Happened.emplace_back("refresh"); }
  void LogEvent(const VQ::Analytics::AnalyticsEvent& event) override {
    Happened.push_back(event.EventName + event.EventProperties.dump());
  }
};

}  // namespace Verdalis
