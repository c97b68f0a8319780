#pragma once

#include "framework/content/IConfigsLoader.h"
#include "framework/events/EventManager.h"
#include "game/state/BaseStateController.h"
#include "game/state/Reports.h"
#include "tests/framework/FrameworkTest.h"

namespace Verdalis {

// Gives the configurations that the test has written.
struct TestConfigs final : VQ::IConfigsLoader {
  std::map<std::pair<std::string, std::string>, Config> Configs;  // by class and variant
  template <class T>
  T& Edit(std::string_view variant = {}) {  // the next refresh sees it
    auto config = std::make_shared<T>();
    Configs[{std::string(engine::TypeName<T>()), std::string(variant)}] = config;
    return *config;
  }

  Config GetLatest(const VQ::ConfigType& type, std::string_view variant) override {
    return Configs[{std::string(type.Name), std::string(variant)}];
  }
  Config GetEmbedded(const VQ::ConfigType& type, std::string_view variant) override { return GetLatest(type, variant); }
  Config GetOutdatable(const VQ::ConfigType& type, bool&, std::string_view variant) override {
    return GetLatest(type, variant);
  }
  bool CanStartDownloadNewConfigs() const override { return false; }
  engine::Promise<> DownloadNewestConfigs() override { return engine::Promise<>::Resolved(); }
  void ResetLastLoadTime() override {}
  void ClearEmbeddedConfigs() override {}
  void ClearSavedConfigs() override {}
  void SetConfigPreprocessor(Preprocessor) override {}
  bool HasConfigInSave(const VQ::ConfigType&, std::string_view) override { return false; }
  std::string GetUniqueConfigFilename(const VQ::ConfigType&, std::string_view) override { return {}; }
  void Unload(const VQ::ConfigType&, std::string_view) override {}
  Action LoadFromSaveToCache(const VQ::ConfigType&, std::string_view) override { return {}; }
  Action LoadEmbeddedFromDocument(const VQ::ConfigType&, std::shared_ptr<VQ::XmlDocument>, std::string_view,
                                  std::string_view) override {
    return {};
  }
  std::shared_ptr<VQ::XmlDocument> LoadEmbeddedAsset(const VQ::ConfigType&, std::string_view) override { return {}; }
};

// One controller on its own. What it does to the rest of the game is written down in the order in which it happens.
struct StateTest : VQ::FrameworkTest, engine::Living, IGameState, IGameStateContext, IReports {
  std::vector<std::string> Happened;  // "save", the names of events, "property=value"
  TestConfigs Configs;

  StateTest() { SetReports(this); }
  ~StateTest() override { SetReports(nullptr); }

  std::vector<std::string> WhatHappened() { return std::exchange(Happened, {}); }
  template <class... Event>
  void Listen() {
    (VQ::EventManager::Subscribe<Event>(this, {this, &StateTest::Hear<Event>}), ...);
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

  bool Save() override {
    if (!IsUnsaveMode()) Happened.emplace_back("save");
    return !IsUnsaveMode();
  }
  void TryRefreshConfigs() override {}
  bool IsFirstSession() const override { return false; }
  VQ::IConfigsLoader& ConfigsLoader() override { return Configs; }
  void LogEvent(std::string_view name, const VQ::Json&) override { Happened.emplace_back(name); }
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
