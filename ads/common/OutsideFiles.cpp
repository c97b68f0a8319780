#include "ads/common/OutsideFiles.h"

#include <SDL_image.h>
#include <stb_image.h>

namespace Tovarel::AdCommon {

std::shared_ptr<engine::Sprite> DecodePicture(const std::string& bytes) {
  const int size = static_cast<int>(bytes.size());
  const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> source(SDL_RWFromConstMem(bytes.data(), size), &SDL_RWclose);
  // The decoder is that of the format that has been measured: another one could find another picture in the same bytes.
  const auto load = IMG_isPNG(source.get()) ? &IMG_LoadPNG_RW : IMG_isJPG(source.get()) ? &IMG_LoadJPG_RW : nullptr;
  int width = 0, height = 0, channels = 0;
  if (!load || !stbi_info_from_memory(reinterpret_cast<const stbi_uc*>(bytes.data()), size, &width, &height, &channels))
    throw engine::Exception("It is no PNG or JPEG");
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
