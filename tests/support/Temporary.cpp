#include "engine/objects/Scenes.h"
namespace engine::Scenes { __attribute__((weak)) void Load(std::string) {} }
