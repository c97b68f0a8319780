#include "engine/base/Numbers.h"

#include <charconv>
#include <cmath>
#include <cstdio>
#include <limits>

#include "engine/base/Text.h"

namespace engine {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

bool TakeApart(std::string_view text, Decimal& number) {
  text = Trim(text);
  bool signSeen = false;
  if (text.size() > 2 && text.front() == '(' && text.back() == ')') {
    number.Negative = signSeen = true;
    text = Trim(text.substr(1, text.size() - 2));
  }
  constexpr std::string_view currency = "\u00A4";
  auto takeMarks = [&](bool atStart) {
    for (bool found = true; found && !text.empty();) {
      found = false;
      char c = atStart ? text.front() : text.back();
      if (!signSeen && (c == '-' || c == '+')) {
        number.Negative = c == '-';
        signSeen = found = true;
        text = atStart ? text.substr(1) : text.substr(0, text.size() - 1);
      } else if (atStart ? text.starts_with(currency) : text.ends_with(currency)) {
        found = true;
        text = atStart ? text.substr(currency.size()) : text.substr(0, text.size() - currency.size());
      }
      text = Trim(text);
    }
  };
  takeMarks(true);
  takeMarks(false);

  size_t i = 0;
  bool any = false, fraction = false;
  for (; i < text.size(); ++i) {
    char c = text[i];
    if (IsDigit(c)) {
      any = true;
      if (fraction) --number.Exponent;
      if (c != '0' || !number.Digits.empty()) number.Digits += c;
    } else if (c == '.' && !fraction) {
      fraction = true;
    } else if (c != ',' || !any || fraction) {
      break;
    }
  }
  if (!any) return false;
  if (i < text.size()) {
    if (text[i] != 'e' && text[i] != 'E') return false;
    std::string_view power = text.substr(i + 1);
    if (power.starts_with('+')) power.remove_prefix(1);
    int exponent = 0;
    auto [end, error] = std::from_chars(power.data(), power.data() + power.size(), exponent);
    if (power.empty() || end != power.data() + power.size()) return false;
    if (error == std::errc::result_out_of_range) exponent = power.front() == '-' ? -100000 : 100000;
    number.Exponent += exponent;
  }
  return true;
}

// Nearly all numbers are digits, perhaps with a minus or a point: these need no taking apart.
template <class T>
bool ParsePlain(std::string_view text, T& value) {
  if (text.empty() || !IsDigit(text.back()) || !IsDigit(text[text.front() == '-'])) return false;
  T result = 0;
  auto parsed = std::from_chars(text.data(), text.data() + text.size(), result);
  if (parsed.ec != std::errc() || parsed.ptr != text.data() + text.size()) return false;
  value = result;
  return true;
}

template <class T>
bool ParseWhole(std::string_view text, T& value) {
  if (ParsePlain(text, value)) return true;
  Decimal number;
  if (!TakeApart(text, number)) return false;
  for (; number.Exponent < 0 && !number.Digits.empty(); ++number.Exponent) {
    if (number.Digits.back() != '0') return false;
    number.Digits.pop_back();
  }
  if (number.Digits.empty()) {
    value = 0;
    return true;
  }
  if (static_cast<int64_t>(number.Digits.size()) + number.Exponent > 20) return false;
  number.Digits.append(static_cast<size_t>(number.Exponent), '0');
  if (number.Negative) number.Digits.insert(0, "-");
  T result = 0;
  const char* end = number.Digits.data() + number.Digits.size();
  if (auto parsed = std::from_chars(number.Digits.data(), end, result); parsed.ec != std::errc() || parsed.ptr != end)
    return false;
  value = result;
  return true;
}

template <class T>
bool ParseReal(std::string_view text, T& value) {
  if (ParsePlain(text, value)) return true;
  Decimal number;
  if (!TakeApart(text, number)) return false;
  std::string digits = (number.Digits.empty() ? "0" : number.Digits) + "e" + std::to_string(number.Exponent);
  T result = 0;
  auto parsed = std::from_chars(digits.data(), digits.data() + digits.size(), result);
  if (parsed.ec == std::errc::result_out_of_range) {
    if (static_cast<int64_t>(number.Digits.size()) + number.Exponent > 0) return false;
    result = 0;
  }
  value = number.Negative ? -result : result;
  return true;
}

template <class T>
std::string PrintReal(const char* format, T value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  char text[48];
  std::snprintf(text, sizeof(text), format, static_cast<double>(value));
  return text;
}

}  // namespace

bool Parse(std::string_view text, int32_t& value) { return ParseWhole(text, value); }
bool Parse(std::string_view text, uint32_t& value) { return ParseWhole(text, value); }
bool Parse(std::string_view text, int64_t& value) { return ParseWhole(text, value); }
bool Parse(std::string_view text, uint64_t& value) { return ParseWhole(text, value); }
bool Parse(std::string_view text, float& value) { return ParseReal(text, value); }
bool Parse(std::string_view text, double& value) { return ParseReal(text, value); }

bool Parse(std::string_view text, Decimal& value) {
  Decimal number;
  if (!TakeApart(text, number)) return false;
  value = std::move(number);
  return true;
}

bool Parse(std::string_view text, bool& value) {
  text = Trim(text);
  bool isTrue = EqualsIgnoringCase(text, "true");
  if (!isTrue && !EqualsIgnoringCase(text, "false")) return false;
  value = isTrue;
  return true;
}

bool Parse(std::string_view text, std::string& value) {
  value = text;
  return true;
}

std::string Print(int32_t value) { return std::to_string(value); }
std::string Print(uint32_t value) { return std::to_string(value); }
std::string Print(int64_t value) { return std::to_string(value); }
std::string Print(uint64_t value) { return std::to_string(value); }
std::string Print(float value) { return PrintReal("%.7G", value); }
std::string Print(double value) { return PrintReal("%.15G", value); }
std::string Print(bool value) { return value ? "true" : "false"; }

std::string PrintExact(float value) {
  char text[32];
  return std::string(text, std::to_chars(text, text + sizeof(text), value).ptr);
}

double ToDouble(float value) {
  double exact = value;  // what is no number stays none
  Parse(PrintExact(value), exact);
  return exact;
}

double RoundTo(double value, int digits) {
  if (!(std::abs(value) < 1e16)) return value;
  double scale = std::pow(10.0, digits);
  return std::nearbyint(value * scale) / scale;
}

int32_t ToInt32(double value) {
  using Limits = std::numeric_limits<int32_t>;
  if (std::isnan(value)) return 0;
  if (value <= Limits::min()) return Limits::min();
  if (value >= Limits::max()) return Limits::max();
  return static_cast<int32_t>(value);
}

}  // namespace engine
