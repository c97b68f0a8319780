/*
 * Chooses the mode whose addresses are used: the one stored on the device if it is known, else the
 * initial one. A change is stored first and then read back through Load, so start and change take
 * the same path.
 */
#include "framework/content/ApiSettings.h"

#include <algorithm>

#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "framework/core/Collections.h"
#include "framework/core/ProjectContext.h"

namespace VQ {

constexpr std::string_view modeKey = "api_mode";

ApiSettings::ApiSettings(std::string initialMode, engine::OrderedMap<std::string, ApiSetup> setups)
    : _initialMode(std::move(initialMode)), _setups(std::move(setups)) {
  Load();
}

void ApiSettings::Load() {
  // Has to come before AvailableModes, which reads the setup of the current mode. If the initial
  // mode offers no others, a stored one is ignored.
  _currentMode = _initialMode;
  if (AvailableModes().empty()) return;
  std::string stored = ProjectContextResolver::DeviceStorage()->GetString(modeKey);
  // An unknown or missing stored mode leaves the initial one in force.
  const ApiSetup* setup = _setups.Find(stored);
  if (!setup) return;
  _currentMode = stored;
  std::string message = engine::Format("New Api Mode is '{0}'", stored);
  for (const auto& [service, url] : setup->ServicesBase) message += engine::Format("\n'{0}' => '{1}'", service, url);
  engine::Console::Write(engine::LogType::Log, {}, message);
}

void ApiSettings::SetCurrentMode(const std::string& mode) {
  // What can be chosen depends on the mode in force now, not on all the setups.
  std::vector<std::string> available = AvailableModes();
  if (std::find(available.begin(), available.end(), mode) == available.end()) return;
  ProjectContextResolver::DeviceStorage()->SetString(modeKey, mode);
  Load();
}

std::vector<std::string> ApiSettings::AvailableModes() const {
  return DictionaryExtensions::GetOrDefault(_setups, _currentMode).AvailableModes;
}

std::string ApiSettings::GetBaseUrl(const std::string& service) const {
  return DictionaryExtensions::GetOrEmpty(DictionaryExtensions::GetOrDefault(_setups, _currentMode).ServicesBase,
                                          service);
}

}  // namespace VQ
