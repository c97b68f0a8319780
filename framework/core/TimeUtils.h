#pragma once

#include <optional>
#include <string>

#include "engine/base/Clock.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// Calendar moments as counts since the start of 1970. Moments before the year 1 or after 9999 throw std::out_of_range.
class TimeUtils {
 public:
  static engine::DateTime GetOriginTime() { return {engine::DateTime::UnixEpoch}; }
  // Near midnight it goes over to the next day up to 84 seconds early.
  static int GetDateTimeDay(engine::DateTime time);
  static engine::DateTime ConvertFromUnixTimestamp(int64_t seconds);
  static engine::DateTime ConvertFromUnixMsTimestamp(int64_t milliseconds);
  static int64_t ConvertToUnixTimestamp(engine::DateTime time) { return time.UnixSeconds(); }  // rounded down
  static int64_t ConvertToUnixMsTimestamp(engine::DateTime time);
  static int FromHoursToMinutes(int hours) { return hours * 60; }
};

// How long something takes, from its making until `Dispose`.
class Benchmark {
 public:
  explicit Benchmark(std::string name) : _name(std::move(name)) {}
  static Benchmark Start(std::string name) { return Benchmark(std::move(name)); }

  void Dispose() { _end = GetInterval(); }
  engine::TimeSpan GetInterval() const { return _end ? *_end : engine::TimeSpan::FromSeconds(_watch.Seconds()); }
  std::string GetReport() const;  // "loading: 00:01:01.5000000"

 private:
  std::string _name;
  engine::Stopwatch _watch;
  std::optional<engine::TimeSpan> _end;
};

}  // namespace VQ::Utils
