#pragma once

#include <nlohmann/json.hpp>
#include <string>

#include "framework/core/Json.h"

namespace VQ::Analytics {

// One thing that happened, as it is reported.
struct AnalyticsEvent {
  std::string EventName;
  Json EventProperties = Json::object();  // null when the event has none at all
};

}  // namespace VQ::Analytics
