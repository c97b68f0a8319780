#pragma once

#include <string>

namespace Verdalis {

struct BaseAbilityState;

std::string GetAbilityNameText(const BaseAbilityState& ability);         // "Quick hands"
std::string GetAbilityDescriptionText(const BaseAbilityState& ability);  // what it does, with its values

}  // namespace Verdalis
