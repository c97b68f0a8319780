#include "framework/core/Guid.h"

#include <array>

#include "engine/base/Random.h"

namespace VQ {

std::string NewGuid() {
  std::array<std::byte, 16> bytes;
  engine::Random::Bytes(bytes);
  bytes[6] = (bytes[6] & std::byte{0x0F}) | std::byte{0x40};  // the mark of random ones
  bytes[8] = (bytes[8] & std::byte{0x3F}) | std::byte{0x80};
  std::string text;
  for (size_t i = 0; i < bytes.size(); ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    for (int shift : {4, 0}) text += "0123456789abcdef"[std::to_integer<int>(bytes[i]) >> shift & 15];
  }
  return text;
}

}  // namespace VQ
