#include "game/windows/robots/AbilityTexts.h"

#include "game/records/AbilityStates.h"
#include "game/ui/NumberTexts.h"
#include "game/ui/Texts.h"

namespace Verdalis {
namespace {

constexpr std::string_view NoDescription = "///";

// "speed_boost" has its texts under "SpeedBoost".
std::string KeyOf(const BaseAbilityState& ability) {
  std::string key;
  for (bool isFirst = true; char each : ability.Name) {
    if (each != '_') key += isFirst ? engine::ToUpper({&each, 1}) : std::string(1, each);
    isFirst = each == '_';
  }
  return key;
}

// Texts ask for the percents of a factor with "{0:Percent}".
std::string FormatFactor(const std::string& text, float factor, const std::string& percents) {
  return engine::Format(engine::Replace(text, "{0:Percent}", percents), factor);
}

// From 2 on it isn't a factor, but percents already.
int GetParameter(float value) {
  const double exact = static_cast<double>(value);
  return engine::ToInt32(engine::RoundTo(value < 2 ? std::abs(1 - exact) * 100 : exact, 0));
}

}  // namespace

std::string GetAbilityNameText(const BaseAbilityState& ability) {
  const std::string key = KeyOf(ability), text = Trans("Gameplay.RobotAbilityNames." + key);
  return text == "---" ? key : text;
}

std::string GetAbilityDescriptionText(const BaseAbilityState& ability) {
  const std::string id = "Gameplay.RobotAbilities." + KeyOf(ability);
  if (const auto* levels = dynamic_cast<const UpgradeOnPlaceState*>(&ability))
    return TransFormat(id, levels->Parameter);
  if (const auto* number = dynamic_cast<const IntOneParameterState*>(&ability))
    return TransFormat(id, number->Parameter);
  if (const auto* factor = dynamic_cast<const FloatOneParameterState*>(&ability))
    return FormatFactor(Trans(id), factor->Parameter, PrintFixed(std::abs(1 - factor->Parameter) * 100, 0));
  if (const auto* both = dynamic_cast<const SpeedAndIncomeBoostState*>(&ability))
    return FormatFactor(Trans(id), both->SpeedState.Parameter, engine::Print(GetParameter(both->SpeedState.Parameter)));
  if (const auto* timed = dynamic_cast<const TimedUpgradeState*>(&ability))
    return TransFormat(id, engine::RoundTo(static_cast<double>(timed->Period.Minutes()), 1), timed->Parameter);
  return std::string(NoDescription);
}

}  // namespace Verdalis
