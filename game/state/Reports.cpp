#include "game/state/Reports.h"

namespace Verdalis {
namespace {

class NoReports final : public IReports {
  void LogEvent(std::string_view, const VQ::Json&) override {}
  void SetUserProperty(std::string_view, std::string_view) override {}
};

IReports*& Current() {
  static NoReports none;
  static IReports* current = &none;
  if (!current) current = &none;
  return current;
}

}  // namespace

IReports& Reports() { return *Current(); }
void SetReports(IReports* reports) { Current() = reports; }

}  // namespace Verdalis
