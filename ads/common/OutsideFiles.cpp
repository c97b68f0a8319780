#include "ads/common/OutsideFiles.h"

#include <SDL_image.h>
#include <stb_image.h>

namespace Tovarel::AdCommon {

std::shared_ptr<engine::Sprite> DecodePicture(const std::string& bytes) {
  int width = 0, height = 0, channels = 0;
  const int size = static_cast<int>(bytes.size());
  if (!stbi_info_from_memory(reinterpret_cast<const stbi_uc*>(bytes.data()), size, &width, &height, &channels) ||
      std::max(width, height) > LargestPicture)
    return nullptr;
  const auto texture = engine::Texture::FromSurface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), size), 1));
  return texture ? std::make_shared<engine::Sprite>(texture, texture->Size()) : nullptr;
}

bool IsPlainFileName(std::string_view name) {
  return !name.empty() && name != "." && name != ".." && name.find_first_of({"/\\\0", 3}) == name.npos;
}

}  // namespace Tovarel::AdCommon
