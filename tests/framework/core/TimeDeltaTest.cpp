#include "engine/base/Fields.h"
#include "framework/core/TimeDelta.h"

namespace VQ {
namespace {

TEST(TimeDelta, IsMadeOfWholeMillisecondsRoundedAwayFromZero) {
  EXPECT_EQ(TimeDelta::FromSec(0.0005f).MsLong(), 1);
  EXPECT_EQ(TimeDelta::FromSec(-0.0005f).MsLong(), -1);
  EXPECT_TRUE(TimeDelta::FromSec(0.0004f).IsZero());
  EXPECT_EQ(TimeDelta::FromSec(1.0005f).MsLong(), 1000);
  EXPECT_EQ(TimeDelta::FromHours(1.5f), TimeDelta::FromMin(90));
  EXPECT_EQ((TimeDelta::FromMsLong(16'777'217) * 1).MsLong(), 16'777'216);
  EXPECT_THROW(TimeDelta::FromSec(NAN), std::invalid_argument);
  EXPECT_THROW(TimeDelta::FromSec(1e12f), std::overflow_error);
  EXPECT_THROW(TimeDelta::FromSpan({INT64_MAX}) + TimeDelta::FromSpan({1}), std::overflow_error);
}

TEST(TimeDelta, HasItsTexts) {
  struct Case {
    TimeDelta Delta;
    const char *Pretty, *Auto, *Text, *Complex, *Seconds;
  };
  for (const Case& each : std::initializer_list<Case>{
           {TimeDelta::FromValues(1, 2, 3, 4.5f), "26:03:04", "1:02:03:04", "(93784500)", "1d 2h 3m 4.5s", "93784.5s"},
           {TimeDelta::FromHours(100), "100:00:00", "4:04:00:00", "(360000000)", "4d 4h", "360000s"},
           {TimeDelta::FromSec(-90), "00:-01:-30", "00:-01:-30", "(-90000)", "", "-90s"},
           {TimeDelta::FromSpan({5000}), "00:00:00", "00:00:00", "(0)", "", "0.0005s"},
           {TimeDelta::Zero, "00:00:00", "00:00:00", "(0)", "0s", "0s"}}) {
    EXPECT_EQ(each.Delta.Pretty(), each.Pretty);
    EXPECT_EQ(each.Delta.PrettyAuto(), each.Auto);
    EXPECT_EQ(each.Delta.ToString(), each.Text);
    EXPECT_EQ(TimeDelta::ToComplexString(each.Delta), each.Complex);
    EXPECT_EQ(TimeDelta::ToSecondsString(each.Delta), each.Seconds);
  }
}

TEST(TimeDelta, IsReadFromItsComplexForm) {
  for (auto [text, seconds] : std::initializer_list<std::pair<const char*, std::optional<float>>>{
           {"1d 2h 3m 4.5s", 93784.5f},
           {"1h30m", 5400},
           {"2.5h", 9000},
           {"-1h", -3600},
           {"1,5s", 15},
           {"1h 2h", 3600},
           {"abc", 0},
           {"0s", 0},
           {"", {}},
           {"10ms", {}},
           {"5 m", {}},
           {"2days", {}},
           {"1:30m", {}},
           {"1..5s", {}},
           {"99999999999d", {}}}) {  // longer than any span: no failure of whoever reads a configuration
    TimeDelta delta = TimeDelta::FromSec(7);
    EXPECT_EQ(TimeDelta::TryParse(text, delta), seconds.has_value()) << text;
    EXPECT_EQ(delta, TimeDelta::FromSec(seconds.value_or(0))) << text;
  }
}

TEST(TimeDelta, IsSavedInMillisecondsAndReadInBothForms) {
  const engine::ValueType& type = engine::ValueTypeOf<TimeDelta>();
  TimeDelta delta = TimeDelta::FromSec(-1.5f);
  EXPECT_EQ(type.Print(&delta), "-1500");
  EXPECT_TRUE(type.Parse("90000", &delta));
  EXPECT_EQ(delta, TimeDelta::FromSec(90));
  EXPECT_TRUE(type.Parse("5m", &delta));
  EXPECT_EQ(delta, TimeDelta::FromMin(5));
  EXPECT_FALSE(type.Parse("9223372036854775807", &delta));
  EXPECT_EQ(delta, TimeDelta::FromMin(5));
}

}  // namespace
}  // namespace VQ
