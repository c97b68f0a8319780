#pragma once

#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "framework/events/EventManager.h"
#include "game/state/AbTestController.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/Reports.h"
#include "tests/framework/FrameworkTest.h"
#include "tests/game/state/TestConfigs.h"

namespace Verdalis {

// One controller on its own, with those that give it the game's rules. What it does to the rest of the game is written
// down in the order in which it happens.
struct StateTest : VQ::FrameworkTest, engine::Living, IGameState, IGameStateContext, IReports, IUserIdSource {
  std::vector<std::string> Happened;  // "save", the names of events, "property=value", reports
  TestConfigs Configs;
  engine::DateTime Time = engine::DateTime::Of(2024, 1, 31, 12);
  bool IsFirst = false;  // session

  AbTestController AbTests{*this, Configs, *this};
  DefsController Defs{*this, *this, AbTests};
  FarmController Farm{*this, *this};

  StateTest() {
    SetReports(this);
    VQ::ProjectContextResolver::Register([] { return VQ::ProjectContext{.Version = {0, 22, 0, 4}}; });
  }
  ~StateTest() override { SetReports(nullptr); }

  std::vector<std::string> WhatHappened() { return std::exchange(Happened, {}); }
  template <class... Event>
  void Listen() {
    (VQ::EventManager::Subscribe<Event>(this, {this, &StateTest::Hear<Event>}), ...);
  }

  static void Connect() {
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  }

  // What the controller writes into its element of the save.
  static std::string SavedBy(BaseStateController& controller) {
    VQ::XmlDocument document;
    controller.Save(document.AddChild("save"));
    return document.OuterXml();
  }
  static void LoadInto(BaseStateController& controller, std::string_view save) {
    VQ::XmlDocument document;
    ASSERT_EQ(document.Parse(save).Reason, "");
    controller.Load(document.FirstChild());
  }

  void Save() override { Happened.emplace_back("save"); }
  bool SaveNow() override {
    Happened.emplace_back("save now");
    return true;
  }
  engine::DateTime Now() const override { return Time; }
  void TryRefreshConfigs() override { Happened.emplace_back("refresh"); }
  bool IsFirstSession() const override { return IsFirst; }
  std::string UserId() const override { return "me"; }
  VQ::IConfigsLoader& ConfigsLoader() override { return Configs; }
  void LogEvent(const VQ::Analytics::AnalyticsEvent& event) override {
    Happened.push_back(event.EventName + event.EventProperties.dump());
  }
  void SetUserProperty(std::string_view name, std::string_view value) override {
    Happened.push_back(std::string(name) + "=" + std::string(value));
  }

 private:
  template <class Event>
  void Hear(const Event&) {
    Happened.emplace_back(engine::TypeName<Event>());
  }
};

}  // namespace Verdalis
