#include "game/ui/TimeDeltaExtensions.h"

#include "game/ui/Texts.h"

namespace Verdalis::TimeDeltaExtensions {
namespace {

struct Parts {
  int64_t Days, Hours, Minutes;
  explicit Parts(TimeDelta span) {
    const int64_t minutes = span.MsLong() / 60'000;
    Days = minutes / (24 * 60);
    Hours = minutes / 60 % 24;
    Minutes = minutes % 60;
  }
  int64_t AllHours() const { return Days * 24 + Hours; }
};

}  // namespace

// A countdown begins with its full time and is over when it says so.
std::string PrettySec(TimeDelta span) {
  const double seconds = std::ceil(static_cast<double>(span.MsLong()) / 1000);
  return TransFormat("Common.PrettyShortSecondsOnly", static_cast<int64_t>(seconds));
}

std::string PrettyHm(TimeDelta span) {
  const Parts parts(span);
  const auto twoDigits = [](int64_t value) { return (value < 10 ? "0" : "") + engine::Print(value); };
  return twoDigits(parts.AllHours()) + ":" + twoDigits(parts.Minutes);
}

std::string PrettyShort(TimeDelta span) {
  const Parts parts(span);
  if (parts.Minutes == 0) return TransFormat("Common.PrettyShortHoursOnly", parts.AllHours());
  if (parts.AllHours() == 0) return TransFormat("Common.PrettyShortMinutesOnly", parts.Minutes);
  return TransFormat("Common.PrettyShort", parts.AllHours(), parts.Minutes);
}

std::string PrettyShortWithDays(TimeDelta span) {
  const Parts parts(span);
  if (parts.Days > 0 && parts.Hours == 0) return TransFormat("Common.PrettyShortDaysOnly", parts.Days);
  if (parts.Days > 0) return TransFormat("Common.PrettyShortWithDays", parts.Days, parts.Hours);
  if (parts.Minutes == 0) return TransFormat("Common.PrettyShortHoursOnly", parts.Hours);
  return TransFormat("Common.PrettyShort", parts.Hours, parts.Minutes);
}

}  // namespace Verdalis::TimeDeltaExtensions
