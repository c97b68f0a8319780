#include "engine/base/Fields.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {
namespace {

SoftCurrency Amount(std::string_view text) {
  SoftCurrency amount;
  EXPECT_TRUE(Parse(text, amount)) << text;
  return amount;
}
SoftCurrency PowerOfTen(int power) { return Amount("1" + std::string(static_cast<size_t>(power), '0')); }

TEST(SoftCurrency, IsShownWithFourDigitsAndNeverRoundedUp) {
  for (auto [exact, shown] :
       std::initializer_list<std::pair<std::string, std::string>>{{"0", "0"},
                                                                  {"999", "999"},
                                                                  {"1000", "1000"},
                                                                  {"99999", "99999"},
                                                                  {"100000", "100K"},
                                                                  {"123456", "123.4K"},
                                                                  {"999999", "999.9K"},
                                                                  {"1234567", "1.234M"},
                                                                  {"12345678", "12.34M"},
                                                                  {"1500000000", "1.5B"},
                                                                  {"-5", "-5"},
                                                                  {"-999999", "-999999"},
                                                                  {"-1234567", "-1.23M"},
                                                                  {"1" + std::string(12, '0'), "1T"},
                                                                  {"1" + std::string(15, '0'), "1aa"},
                                                                  {"1234" + std::string(15, '0'), "1.234ab"},
                                                                  {"1" + std::string(90, '0'), "1az"},
                                                                  {"1" + std::string(93, '0'), "1ba"}}) {
    EXPECT_EQ(Amount(exact).ToString(), shown);
    EXPECT_EQ(Print(Amount(exact)), exact);
  }
}

TEST(SoftCurrency, IsReadInBothForms) {
  for (auto [text, exact] : std::initializer_list<std::pair<const char*, std::string>>{
           {" -5 ", "-5"},
           {"+7", "7"},
           {"1.5B", "1500000000"},
           {"1.5b", "1500000000"},
           {"2k", "2000"},
           {"1.2349K", "1234"},
           {"1.005M", "1005000"},
           {"1.15aa", "115" + std::string(13, '0')},
           {"1.169AA", "116" + std::string(13, '0')},  // letters keep two decimals
           {"-1.5K", "-1500"},
           {"0.0001K", "0"}})
    EXPECT_EQ(Print(Amount(text)), exact) << text;
  for (const char* text : {"", "12X", "K", "1,5", "1.5", "a1", "1e999999999K", "--5", "5 5"}) {
    SoftCurrency amount = 77;
    EXPECT_FALSE(Parse(text, amount)) << text;
    EXPECT_EQ(amount, 77);
    EXPECT_FALSE(SoftCurrency::TryParse(text, amount));
    EXPECT_EQ(amount, SoftCurrency::Zero);
  }
}

// Through every size at which the digits move to another place.
TEST(SoftCurrency, ComputesExactlyAtEverySize) {
  SoftCurrency factorial = 1;
  for (int i = 1; i <= 100; ++i) factorial = factorial * i;
  EXPECT_EQ(factorial.ToString(), "93.32bv");
  SoftCurrency down = factorial;
  for (int i = 100; i > 1; --i) {
    SoftCurrency next = down / i;
    EXPECT_EQ(next * i, down);
    EXPECT_LT(next, down);
    EXPECT_GT(SoftCurrency::Zero - next, SoftCurrency::Zero - down);
    EXPECT_EQ(down + next - down, next);
    EXPECT_EQ(Amount(Print(next)), next);
    EXPECT_EQ(std::hash<SoftCurrency>()(Amount(Print(next))), std::hash<SoftCurrency>()(next));
    down = next;
  }
  EXPECT_EQ(down, 1);
  EXPECT_EQ(SoftCurrency(-7) / 2, -3);
  EXPECT_EQ(SoftCurrency(INT64_MIN), Amount("-9223372036854775808"));
  EXPECT_THROW(factorial / SoftCurrency::Zero, std::domain_error);
}

TEST(SoftCurrency, FactorsAreMultipliedAsFloats) {
  using S = SoftCurrency;
  EXPECT_EQ(S::Multiply(1000, 1.5f), 1500);
  EXPECT_EQ(S(1'000'000) * 1.15f, 1'150'000);
  EXPECT_EQ(S::Multiply(1'000'000, 17.1f), 17'100'000);
  EXPECT_EQ(S::Multiply(100, 1.15f, 3), 152);
  EXPECT_EQ(S::Multiply(100, 1.15f, 3, true), 153);
  EXPECT_EQ(S::Multiply(5, 1.07f, 0), 5);
  EXPECT_EQ(S::Divide(1000, 3.f), 333);
  EXPECT_EQ(S::Divide(1000, 0.5f), 2000);
  EXPECT_EQ(S::Divide(PowerOfTen(40), 2.f), PowerOfTen(39) * 5);
  EXPECT_EQ(S::Divide(PowerOfTen(40) * 5, 2.f), PowerOfTen(39) * 25);
  EXPECT_EQ(S::Divide(PowerOfTen(40) * -5, 2.f), PowerOfTen(39) * -25);
  for (float bad : {0.f, INFINITY, NAN}) EXPECT_THROW(S::Multiply(5, 1 / bad * bad), std::domain_error);
  EXPECT_THROW(S::Divide(5, 0.f), std::domain_error);
  EXPECT_EQ(S(2.9f), 2);
  EXPECT_EQ(S(-2.9f), -2);
}

// With double factors 96 of these 201 prices lose a unit.
TEST(SoftCurrency, PricesOfTwoDecimalsAreExact) {
  for (int hundredths = 100; hundredths <= 300; ++hundredths) {
    float factor = static_cast<float>(hundredths) / 100;
    EXPECT_EQ(SoftCurrency::Multiply(1000, factor, 1), hundredths * 10) << factor;
  }
}

TEST(SoftCurrency, TurnsIntoTheNearestFloat) {
  EXPECT_EQ(static_cast<float>(SoftCurrency(16'777'217)), 16'777'216.f);
  EXPECT_EQ(static_cast<float>(SoftCurrency(16'777'219)), 16'777'220.f);
  EXPECT_EQ(static_cast<float>(SoftCurrency(-16'777'219)), -16'777'220.f);
  EXPECT_EQ(static_cast<float>(SoftCurrency::MAXFloatSc), FLT_MAX);
  EXPECT_EQ(static_cast<float>(SoftCurrency::MAXFloatSc * 2), INFINITY);
  EXPECT_EQ(SoftCurrency(FLT_MAX), SoftCurrency::MAXFloatSc);
  EXPECT_EQ(SoftCurrency(-FLT_MAX), SoftCurrency::MINFloatSc);
  // Just above the middle between two floats, by the lowest bit of a number of three limbs; and exactly on it.
  SoftCurrency unit = SoftCurrency(int64_t{1} << 62) * (int64_t{1} << 62);  // 2^124
  SoftCurrency middle = unit + unit / (1 << 24);
  EXPECT_EQ(static_cast<float>(middle), std::ldexp(1.f, 124));
  EXPECT_GT(static_cast<float>(middle + 1), std::ldexp(1.f, 124));
}

TEST(SoftCurrency, RatiosOfEndlessAmountsHaveThreeDecimals) {
  EXPECT_EQ(SoftCurrency::DivideFloat(1, 4), 0.25f);
  EXPECT_EQ(SoftCurrency::DivideFloat(PowerOfTen(60) * 2, PowerOfTen(60) * 3), 0.666f);
}

TEST(SoftCurrency, TiesGiveTheFirstAndTheUpperBoundWins) {
  SoftCurrency a = 5, b = 5, others[] = {7, 3, 9};
  EXPECT_EQ(&SoftCurrency::Max(a, b), &a);
  EXPECT_EQ(&SoftCurrency::Min(a, b), &a);
  EXPECT_EQ(SoftCurrency::Min(a, others), 3);
  EXPECT_EQ(SoftCurrency::Clamp(5, 10, 3), 3);
  std::optional<SoftCurrency> none, other, some = a;
  EXPECT_FALSE(none == other);
  EXPECT_TRUE(none != other);
  EXPECT_TRUE(some == std::optional(b));
}

TEST(SoftCurrency, IsAPlainFieldWithAllItsDigits) {
  SoftCurrency amount = 1'234'567;
  const engine::ValueType& type = engine::ValueTypeOf<SoftCurrency>();
  EXPECT_EQ(type.Shape, engine::ValueShape::Plain);
  EXPECT_EQ(type.Print(&amount), "1234567");
}

}  // namespace
}  // namespace Verdalis
