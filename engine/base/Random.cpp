#include "engine/base/Random.h"

#include <algorithm>
#include <cstdint>
#include <random>

namespace engine::Random {
namespace {

std::mt19937_64& Machine() {
  static std::mt19937_64 machine{std::random_device{}()};
  return machine;
}

std::function<double()>& Scripted() {
  static std::function<double()> next;
  return next;
}

double Next() {
  if (Scripted()) return std::clamp(Scripted()(), 0.0, 1.0);
  return static_cast<double>(Machine()() >> 11) / static_cast<double>((uint64_t{1} << 53) - 1);
}

}  // namespace

int Int(int from, int to) {
  if (to <= from) return from;
  int64_t count = int64_t{to} - from;
  return static_cast<int>(from + std::min(count - 1, static_cast<int64_t>(Next() * static_cast<double>(count))));
}

float Float(float from, float to) { return from + static_cast<float>(Next()) * (to - from); }

void Bytes(std::span<std::byte> to) {
  for (std::byte& each : to) each = static_cast<std::byte>(Int(0, 256));
}

void Script(std::function<double()> next) { Scripted() = std::move(next); }
void Seed(uint64_t seed) { Machine().seed(seed); }

}  // namespace engine::Random
