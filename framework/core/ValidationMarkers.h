// What a validator of the content must find in a field of a component. The markers only say it.
#pragma once

#include <cstdint>

#include "framework/core/Namespaces.h"

namespace VQ::Utils::CommonValidator::Attributes {

struct BaseGameComponentAttribute {
  bool CheckTemplate = true;  // in templates too, not only in scenes
};

// The number of items; -1 sets no bound.
struct CountAttribute : BaseGameComponentAttribute {
  int MinCount = -1, MaxCount = -1, ExactCount = -1;

  CountAttribute(int minCount, int maxCount, bool checkTemplate = true)
      : BaseGameComponentAttribute{checkTemplate}, MinCount(minCount), MaxCount(maxCount) {}
  explicit CountAttribute(int exactCount, bool checkTemplate = true)
      : BaseGameComponentAttribute{checkTemplate}, ExactCount(exactCount) {}
};

struct EnumNotEqualsAttribute : BaseGameComponentAttribute {
  int EnumIntValue = 0;  // the member that must not be chosen

  explicit EnumNotEqualsAttribute(int enumIntValue, bool checkTemplate = true)
      : BaseGameComponentAttribute{checkTemplate}, EnumIntValue(enumIntValue) {}
};

struct NotNullOrEmptyCollectionAttribute : BaseGameComponentAttribute {
  bool AllowNullNodes = false;
  uint32_t MinCollectionSize = 1;

  explicit NotNullOrEmptyCollectionAttribute(bool allowNullNodes = false, bool checkTemplate = true)
      : BaseGameComponentAttribute{checkTemplate}, AllowNullNodes(allowNullNodes) {}
};

struct IsTrueAttribute : BaseGameComponentAttribute {};
struct NotNullAttribute : BaseGameComponentAttribute {};
struct NotNullOrEmptyStringAttribute : BaseGameComponentAttribute {};

}  // namespace VQ::Utils::CommonValidator::Attributes
