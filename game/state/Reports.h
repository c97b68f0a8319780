#pragma once

#include "framework/core/Json.h"

namespace Verdalis {

// What the player's game reports of itself. The analytics client listens.
class IReports {
 public:
  virtual ~IReports() = default;
  virtual void LogEvent(std::string_view name, const VQ::Json& properties) = 0;
  virtual void SetUserProperty(std::string_view name, std::string_view value) = 0;
};

IReports& Reports();
void SetReports(IReports* reports);  // null: what is reported goes nowhere, as before the first call

}  // namespace Verdalis
