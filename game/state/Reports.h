#pragma once

#include <map>
#include <string>
#include <string_view>

#include "framework/core/Json.h"

namespace VQ::Analytics {
struct AnalyticsEvent;
namespace Amplitude {
struct Revenue;
}
}  // namespace VQ::Analytics

namespace Verdalis {

// What the game reports of itself and its player: to its analytics, and to the service that knows through which
// advertisement the player came. The events are in AnalyticsEvents.h. Nothing here fails.
class IReports {
 public:
  using Parameters = std::map<std::string, std::string>;

  virtual ~IReports() = default;
  virtual void LogEvent(const VQ::Analytics::AnalyticsEvent& event) = 0;
  void LogEvent(std::string_view name, const VQ::Json& properties);  // for names that come from elsewhere
  virtual void SetUserProperty(std::string_view name, std::string_view value) = 0;
  virtual void LogRevenue(const VQ::Analytics::Amplitude::Revenue&) {}
  virtual void LogAttribution(const std::string& /*eventName*/, const Parameters& /*parameters*/) {}
  void LogAttribution(const std::string& eventName) { LogAttribution(eventName, {}); }
};

IReports& Reports();
void SetReports(IReports* reports);  // null: what is reported goes nowhere, as before the first call

// Whatever the player does first in his first session is reported, once.
void TryLogFirstAction();

}  // namespace Verdalis
