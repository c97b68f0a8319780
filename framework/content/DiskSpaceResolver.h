#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <string>

#include "framework/core/WrapperException.h"

namespace VQ {

struct CheckDiskSpaceResult {
  uint64_t NeededBytes = 0;
  uint64_t AvailableBytes = 0;
  uint64_t ThresholdBytes = 0;  // stays free in any case

  bool IsEnough() const { return AvailableBytes > ThresholdBytes && AvailableBytes - ThresholdBytes > NeededBytes; }
  std::string ToString() const;
};

class CheckDiskSpaceException : public WrapperExceptionOf<CheckDiskSpaceException> {
 public:
  explicit CheckDiskSpaceException(const CheckDiskSpaceResult& result);
  CheckDiskSpaceResult Result;
};

// Says before a download whether the device has room for it.
class DiskSpaceResolver {
 public:
  DiskSpaceResolver(std::function<uint64_t()> getAvailableSpace, uint64_t threshold)
      : _getAvailableSpace(std::move(getAvailableSpace)), _threshold(threshold) {}

  // What needs nothing has room on a full disk too: the game starts there with what it brought along.
  CheckDiskSpaceResult GetResult(uint64_t neededBytes) const {
    if (neededBytes == 0) return GetAlwaysEnough();
    return {neededBytes, _getAvailableSpace(), _threshold};
  }
  static CheckDiskSpaceResult GetAlwaysEnough() { return {0, std::numeric_limits<uint64_t>::max(), 0}; }

 private:
  std::function<uint64_t()> _getAvailableSpace;
  uint64_t _threshold;
};

}  // namespace VQ
