#pragma once

#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace VQ {

struct ApiSetup {
  engine::OrderedMap<std::string, std::string> ServicesBase;  // base addresses by the service's name
  std::vector<std::string> AvailableModes = {};               // that can be changed to
};

// The addresses of a group of services, by mode. The device remembers a mode that was changed to. Derive one for each
// group.
class ApiSettings {
 public:
  const std::string& CurrentMode() const { return _currentMode; }
  void SetCurrentMode(const std::string& mode);  // does nothing for one that isn't available
  std::vector<std::string> AvailableModes() const;

 protected:
  ApiSettings(std::string initialMode, engine::OrderedMap<std::string, ApiSetup> setups);
  std::string GetBaseUrl(const std::string& service) const;  // empty for an unknown one

 private:
  void Load();

  std::string _initialMode, _currentMode;
  engine::OrderedMap<std::string, ApiSetup> _setups;
};

}  // namespace VQ
