#pragma once

#include <cstdint>
#include <string>

#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// Bytes of the storage that holds the game's data. A failure is reported and answered with the largest number, so that
// whoever needs room tries to write.
class DiskUtils {
 public:
  static uint64_t CheckAvailableSpace();
  static uint64_t CheckTotalSpace();
  static uint64_t CheckBusySpace();
};

// The folders that the system gives to the game, for reports about its files. Empty when there is none.
class AndroidFsWrapper {
 public:
  static std::string GetFilesDir();
  static std::string GetExternalFilesDir();  // on a removable card, which a desktop doesn't have
};

}  // namespace VQ::Utils
