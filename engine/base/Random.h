#pragma once

#include <cstddef>
#include <functional>
#include <span>

namespace engine {

// The one source of chance.
namespace Random {

int Int(int from, int to);            // without `to`; `from` when the range is empty
float Float(float from, float to);    // with both ends
void Bytes(std::span<std::byte> to);  // good enough for identifiers, not for secrets

// What gives the next number from 0 to 1, both ends included; null brings chance back. For tests.
void Script(std::function<double()> next);
void Seed(uint64_t seed);

}  // namespace Random
}  // namespace engine
