#include "engine/base/Time.h"

#include <chrono>
#include <cstdio>

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr int64_t EpochDays = DateTime::UnixEpoch / TimeSpan::PerDay;

year_month_day Calendar(DateTime time) {
  return year_month_day(sys_days(days(time.Ticks / TimeSpan::PerDay - EpochDays)));
}

int Digits(std::string_view text, size_t from, size_t count) {
  int value = 0;
  for (char c : text.substr(from, count)) {
    if (c < '0' || c > '9') return -1;
    value = value * 10 + (c - '0');
  }
  return value;
}

}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
  sys_days date = std::chrono::year(year) / month / day;
  return {(date.time_since_epoch().count() + EpochDays) * TimeSpan::PerDay + hour * TimeSpan::PerHour +
          minute * TimeSpan::PerMinute + second * TimeSpan::PerSecond};
}

int64_t DateTime::UnixSeconds() const {
  // Ticks are never negative, so dividing before the subtraction rounds down on both sides of 1970.
  return Ticks / TimeSpan::PerSecond - UnixEpoch / TimeSpan::PerSecond;
}

int DateTime::Year() const { return static_cast<int>(Calendar(*this).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).day())); }
int DateTime::Hour() const { return static_cast<int>(Ticks / TimeSpan::PerHour % 24); }
int DateTime::Minute() const { return static_cast<int>(Ticks / TimeSpan::PerMinute % 60); }
int DateTime::Second() const { return static_cast<int>(Ticks / TimeSpan::PerSecond % 60); }

bool Parse(std::string_view text, DateTime& value) {
  bool withTime = text.size() == 16;
  if (!withTime && text.size() != 10) return false;
  if (text[4] != '-' || text[7] != '-' || (withTime && (text[10] != ' ' || text[13] != '-'))) return false;
  int year = Digits(text, 0, 4), month = Digits(text, 5, 2), day = Digits(text, 8, 2);
  int hour = withTime ? Digits(text, 11, 2) : 0, minute = withTime ? Digits(text, 14, 2) : 0;
  if (year < 1 || month < 1 || day < 1 || hour < 0 || hour > 23 || minute < 0 || minute > 59) return false;
  if (!(std::chrono::year(year) / month / day).ok()) return false;
  value = DateTime::Of(year, month, day, hour, minute);
  return true;
}

std::string Print(DateTime value) {
  char text[80];
  std::snprintf(text, sizeof(text), "%04d-%02d-%02d %02d:%02d:%02d", value.Year(), value.Month(), value.Day(),
                value.Hour(), value.Minute(), value.Second());
  return text;
}

}  // namespace engine
