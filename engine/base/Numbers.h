// Numbers as text, the same on every machine whatever its language.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// A number as it is written, for whoever needs it exactly: Digits × 10^Exponent, without leading zeros; none for 0.
struct Decimal {
  bool Negative = false;
  std::string Digits;
  int64_t Exponent = 0;
};

// Blanks around the number, a sign before or behind it, parentheses for a negative one, "," between groups, "." and an
// exponent are understood. A whole number accepts a fraction of zeros. False, and the value unchanged, for everything
// else and for what is out of range.
bool Parse(std::string_view text, int32_t& value);
bool Parse(std::string_view text, uint32_t& value);
bool Parse(std::string_view text, int64_t& value);
bool Parse(std::string_view text, uint64_t& value);
bool Parse(std::string_view text, float& value);
bool Parse(std::string_view text, double& value);
bool Parse(std::string_view text, Decimal& value);
bool Parse(std::string_view text, bool& value);  // "true" or "false" in any letter case
bool Parse(std::string_view text, std::string& value);

std::string Print(int32_t value);
std::string Print(uint32_t value);
std::string Print(int64_t value);
std::string Print(uint64_t value);
std::string Print(float value);   // 7 significant digits at most: 0.1, 1.234568E+07
std::string Print(double value);  // 15
std::string Print(bool value);
inline std::string Print(const std::string& value) { return value; }
inline std::string Print(std::string_view value) { return std::string(value); }
inline std::string Print(const char* value) { return value ? value : ""; }

// The shortest text that reads back as the same number.
std::string PrintExact(float value);
// The number that this text says: 0.3, and not the 0.30000001192092896 that a plain conversion gives.
double ToDouble(float value);

// Rounded to that many decimal digits, halves to even.
double RoundTo(double value, int digits);

// The nearest value that the type can hold; not a number becomes 0.
int32_t ToInt32(double value);

}  // namespace engine
