#include "game/state/Reports.h"

#include "game/state/AnalyticsEvents.h"
#include "game/state/GameState.h"
#include "game/state/InAppTimeController.h"

namespace Verdalis {
namespace {

class NoReports final : public IReports {
  void LogEvent(const VQ::Analytics::AnalyticsEvent&) override {}
  void SetUserProperty(std::string_view, std::string_view) override {}
};

IReports*& Current() {
  static NoReports none;
  static IReports* current = &none;
  if (!current) current = &none;
  return current;
}

}  // namespace

void IReports::LogEvent(std::string_view name, const VQ::Json& properties) {
  LogEvent(VQ::Analytics::AnalyticsEvent{std::string(name), properties});
}

IReports& Reports() { return *Current(); }
void SetReports(IReports* reports) { Current() = reports; }

void TryLogFirstAction() {
  if (GameState::Instance().IsFirstAction())
    Reports().LogEvent(Events::Analytics::FirstActionEvent(Player<InAppTimeController>().GetFromAppStartTime()));
}

}  // namespace Verdalis
