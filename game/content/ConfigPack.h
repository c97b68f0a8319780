#pragma once

#include "engine/base/Enum.h"

namespace Verdalis {

// Configurations that change together. The folder of those that come with the game, and an archive on the server.
ENUM(ConfigPack, Main, Locales, Balance, AbTests, Ad, Meta)

}  // namespace Verdalis
