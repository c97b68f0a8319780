#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/Results.h"

namespace VQ {

class EncodingResult : public CustomResult {
 public:
  static EncodingResult Encoded(std::string value) { return {true, nullptr, std::move(value)}; }
  static EncodingResult Failed(engine::ExceptionPtr exception) { return {false, std::move(exception), {}}; }

  std::string Value;

 private:
  EncodingResult(bool success, engine::ExceptionPtr exception, std::string value)
      : CustomResult(success, std::move(exception)), Value(std::move(value)) {}
};

// Texts in UTF-8 and in Base64: one line, filled up with "=". Blanks in an encoded text don't matter.
namespace EncodingUtils {

std::string StringFromBytes(std::string_view bytes);  // bad UTF-8 becomes the replacement character
std::string StringToBase64(std::string_view text);
EncodingResult TryToDecodeStringFromBase64(std::string_view base64);
bool IsValidBase64Char(char16_t character);
int GetInvalidBase64CharIndex(std::string_view value);  // -1 when there is none; 0 for a text without content

}  // namespace EncodingUtils

namespace HashUtils {

// Over the text's UTF-16 units from the last to the first, each with its high byte first; 0 for the empty text.
uint32_t Crc32String(std::string_view text);
uint32_t Updc32(uint8_t octet, uint32_t crc);

}  // namespace HashUtils
}  // namespace VQ
