#pragma once

#include <nlohmann/json.hpp>

#include "framework/analytics/AnalyticsEvent.h"
#include "game/state/Reports.h"

namespace Verdalis {

// Writes down what the game reports as long as it lives: an event with its properties in one line.
struct WrittenReports : IReports {
  std::vector<std::string> Reported;
  std::map<std::string, std::string, std::less<>> Properties;

  WrittenReports() { SetReports(this); }
  ~WrittenReports() override { SetReports(nullptr); }
  std::vector<std::string> Take() { return std::exchange(Reported, {}); }

  void LogEvent(const VQ::Analytics::AnalyticsEvent& event) override {
    Reported.push_back(event.EventName + " " + event.EventProperties.dump());
  }
  void SetUserProperty(std::string_view name, std::string_view value) override {
    Properties[std::string(name)] = std::string(value);
  }
  void LogAttribution(const std::string& name, const Parameters& parameters) override {
    Reported.push_back("attribution: " + name + (parameters.empty() ? "" : " " + VQ::Json(parameters).dump()));
  }
};

}  // namespace Verdalis
