#include "game/ui/TimeDeltaExtensions.h"
#include "tests/game/GameDriver.h"

namespace Verdalis::TimeDeltaExtensions {
namespace {

TEST(TimeDeltaExtensions, NamesTheTwoLargestParts) {
  GameDriver play("Farm_Earth");
  const struct {
    float Days, Hours, Minutes, Seconds;
    const char *Short, *WithDays, *HoursAndMinutes;
  } cases[] = {
      {1, 2, 5, 0, "26h 5m", "1d 2h", "26:05"}, {0, 3, 0, 0, "3h", "3h", "03:00"},
      {0, 0, 7, 59, "7m", "0h 7m", "00:07"},    {2, 0, 30, 0, "48h 30m", "2d", "48:30"},
      {0, 0, 0, 45, "0h", "0h", "00:00"},
  };
  for (const auto& each : cases) {
    const TimeDelta span = TimeDelta::FromValues(each.Days, each.Hours, each.Minutes, each.Seconds);
    EXPECT_EQ(PrettyShort(span), each.Short);
    EXPECT_EQ(PrettyShortWithDays(span), each.WithDays);
    EXPECT_EQ(PrettyHm(span), each.HoursAndMinutes);
  }
}

TEST(TimeDeltaExtensions, CountsDownFromTheFullTimeToTheEnd) {
  GameDriver play("Farm_Earth");
  const std::pair<float, const char*> cases[] = {{75, "75s"}, {74.9F, "75s"}, {0.1F, "1s"}, {0, "0s"}, {-5, "-5s"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(PrettySec(TimeDelta::FromSec(seconds)), text);
}

}  // namespace
}  // namespace Verdalis::TimeDeltaExtensions
