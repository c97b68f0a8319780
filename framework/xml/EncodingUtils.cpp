/*
 * Turns text into Base64 and back with OpenSSL, and computes a CRC-32 of text. Decoding drops
 * white space, checks length and alphabet, decodes, cuts the padding and repairs the UTF-8, in
 * that order; malformed input comes back as a failed result.
 */
#include "framework/xml/EncodingUtils.h"

#include <openssl/evp.h>

namespace VQ {

namespace EncodingUtils {

std::string StringFromBytes(std::string_view bytes) { return engine::RepairUtf8(bytes); }

std::string StringToBase64(std::string_view text) {
  // Each 3 bytes begun take 4 characters: 4 bytes need 8, plus one for the closing zero, which the
  // resize below cuts off.
  std::string base64((text.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
  int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(base64.data()),
                             reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  base64.resize(static_cast<size_t>(size));
  return base64;
}

EncodingResult TryToDecodeStringFromBase64(std::string_view base64) {
  std::string dense(base64);
  std::erase_if(dense, [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); });
  // Must come before the checks: GetInvalidBase64CharIndex gives 0 for empty text, which would
  // turn it into a failure.
  if (dense.empty()) return EncodingResult::Encoded({});
  if (dense.size() % 4 != 0 || GetInvalidBase64CharIndex(dense) >= 0)
    return EncodingResult::Failed(std::make_shared<engine::Exception>("The text is no Base64"));
  std::string bytes(dense.size() / 4 * 3, '\0');
  EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(dense.data()),
                  static_cast<int>(dense.size()));
  // The library decodes padding as zero bytes: "TWE=" fills 3 bytes, one is taken off for the sign
  // at the end, and "Ma" remains.
  bytes.resize(bytes.size() - static_cast<size_t>(std::count(dense.end() - 2, dense.end(), '=')));
  return EncodingResult::Encoded(StringFromBytes(bytes));
}

bool IsValidBase64Char(char16_t c) {
  return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '+' || c == '/';
}

int GetInvalidBase64CharIndex(std::string_view value) {
  // At most two padding signs are taken off; a third one is reported as invalid.
  for (int i = 0; i < 2 && value.ends_with('='); ++i) value.remove_suffix(1);
  if (value.empty()) return 0;
  auto invalid = std::find_if_not(value.begin(), value.end(),
                                  [](char c) { return IsValidBase64Char(static_cast<unsigned char>(c)); });
  return invalid == value.end() ? -1 : static_cast<int>(invalid - value.begin());
}

}  // namespace EncodingUtils

namespace HashUtils {
namespace {

constexpr std::array<uint32_t, 256> Crc32Table = [] {
  std::array<uint32_t, 256> table{};
  for (uint32_t i = 0; i < 256; ++i) {
    uint32_t entry = i;
    for (int bit = 0; bit < 8; ++bit) entry = entry & 1 ? 0xEDB88320 ^ (entry >> 1) : entry >> 1;
    table[i] = entry;
  }
  return table;
}();

}  // namespace

uint32_t Updc32(uint8_t octet, uint32_t crc) { return Crc32Table[(crc ^ octet) & 0xFF] ^ (crc >> 8); }

uint32_t Crc32String(std::string_view text) {
  if (text.empty()) return 0;
  std::u16string units = engine::ToUtf16(text);
  uint32_t crc = 0xFFFFFFFF;
  // Runs from the last unit to the first, high byte before low: "AB" is fed in as 00 42 00 41.
  // Another order would give other checksums for the same text.
  for (size_t i = units.size(); i-- > 0;)
    crc = Updc32(static_cast<uint8_t>(units[i]), Updc32(static_cast<uint8_t>(units[i] >> 8), crc));
  return ~crc;
}

}  // namespace HashUtils
}  // namespace VQ
