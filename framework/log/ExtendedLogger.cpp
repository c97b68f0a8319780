/*
 * Asks a report's waiting functions for their values and puts them into a copy, so the given info
 * stays unchanged.
 */
#include "framework/log/ExtendedLogger.h"

namespace VQ::Utils::Logger {

ExtendedInfo ExtendedInfo::ApplyMainThreadKeys(const ExtendedInfo& info) {
  ExtendedInfo applied{info.IndependentKeyValues, {}};
  for (const auto& [key, ask] : info.MainThreadKeyValues) {
    // The try sits inside the loop, so a failing value costs only its own key.
    try {
      if (applied.IndependentKeyValues.Has(key)) throw engine::Exception("The key '" + key + "' is there already");
      applied.IndependentKeyValues.Set(key, ask());
    } catch (...) {
      engine::Console::Write(engine::LogType::Error, {}, engine::Capture()->Describe());
    }
  }
  return applied;
}

}  // namespace VQ::Utils::Logger
