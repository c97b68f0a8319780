#pragma once

#include "game/values/SoftCurrency.h"

namespace Verdalis {

class Field;

// The farm level as its machines see it.
class IFarm {
 public:
  virtual ~IFarm() = default;
  virtual Field* GetField(int fieldIndex) = 0;  // null for one that isn't open, and while the farm is being built
  virtual void AddMoney(const SoftCurrency& money) = 0;
};

}  // namespace Verdalis
