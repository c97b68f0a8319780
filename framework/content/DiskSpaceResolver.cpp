/*
 * Puts a disk space check into words and into an exception, which carries the numbers in `Result`
 * besides the text.
 */
#include "framework/content/DiskSpaceResolver.h"

#include "engine/base/Format.h"
#include "framework/xml/FileUtils.h"

namespace VQ {

// The verdict is worked out from the same three numbers at each call, not stored.
std::string CheckDiskSpaceResult::ToString() const {
  return engine::Format("IsEnough: {0}, Needed: {1}, Available: {2}, Threshold: {3}", IsEnough(),
                        FileUtils::FormatSize(NeededBytes, 2), FileUtils::FormatSize(AvailableBytes, 2),
                        FileUtils::FormatSize(ThresholdBytes, 2));
}

CheckDiskSpaceException::CheckDiskSpaceException(const CheckDiskSpaceResult& result)
    : ExceptionOf("Not enough disk space: " + result.ToString()), Result(result) {}

}  // namespace VQ
