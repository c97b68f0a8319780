#pragma once

#include <string>

namespace VQ {

// A new name that nothing else has: "0b5c0f6e-93d1-4a6e-8f0e-2c5b7a1d9e34".
std::string NewGuid();

}  // namespace VQ
