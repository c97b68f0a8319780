#include "ads/common/OutsideFiles.h"

#include <SDL_image.h>
#include <stb_image.h>

namespace Tovarel::AdCommon {
namespace {

// The decoder reads on where a PNG breaks off, and may never come back.
bool IsWholePng(std::string_view bytes) {
  constexpr size_t Signature = 8, Around = 12;  // bytes of a chunk beside its data
  for (std::string_view left = bytes.substr(Signature); left.size() >= Around;) {
    uint32_t length = 0;
    for (const char each : left.substr(0, 4)) length = length << 8 | static_cast<uint8_t>(each);
    if (length > left.size() - Around) return false;
    if (left.substr(4, 4) == "IEND") return true;
    left.remove_prefix(Around + length);
  }
  return false;
}

}  // namespace

std::shared_ptr<engine::Sprite> DecodePicture(const std::string& bytes) {
  const int size = static_cast<int>(bytes.size());
  const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> source(SDL_RWFromConstMem(bytes.data(), size), &SDL_RWclose);
  // The decoder is that of the format that has been measured: another one could find another picture in the same bytes.
  const auto load = IMG_isPNG(source.get()) ? &IMG_LoadPNG_RW : IMG_isJPG(source.get()) ? &IMG_LoadJPG_RW : nullptr;
  int width = 0, height = 0, channels = 0;
  if (!load || !stbi_info_from_memory(reinterpret_cast<const stbi_uc*>(bytes.data()), size, &width, &height, &channels))
    throw engine::Exception("It is no PNG or JPEG");
  if (load == &IMG_LoadPNG_RW && !IsWholePng(bytes)) throw engine::Exception("The PNG breaks off");
  if (std::max(width, height) > LargestPicture)
    throw engine::Exception(engine::Format("{0} by {1} pixels are too many", width, height));
  const auto texture = engine::Texture::FromSurface(load(source.get()));
  if (!texture) throw engine::Exception(IMG_GetError());
  return std::make_shared<engine::Sprite>(texture, texture->Size());
}

bool IsPlainFileName(std::string_view name) {
  return !name.empty() && name != "." && name != ".." && name.find_first_of({"/\\\0", 3}) == name.npos;
}

}  // namespace Tovarel::AdCommon
