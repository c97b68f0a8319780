#pragma once

#include <memory>
#include <string>

#include "engine/drawing/Sprite.h"

namespace Tovarel::AdCommon {

constexpr int LargestPicture = 4096;  // pixels on a side

// A PNG or JPEG from outside, decoded at once, so that its file may go. Throws when it is none or damaged, or so large
// that decoding it would take the memory of the game.
std::shared_ptr<engine::Sprite> DecodePicture(const std::string& bytes);

// A name from outside that may become that of a file: one plain part of a path.
bool IsPlainFileName(std::string_view name);

}  // namespace Tovarel::AdCommon
