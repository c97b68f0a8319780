/*
 * Asks the device for its storage sizes and the file system for the data folder. The questions run
 * inside SafeCallWrapper, which turns a failure into a default answer.
 */
#include "framework/device/DiskUtils.h"

#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "framework/core/SafeCallWrapper.h"

namespace VQ::Utils {
namespace {

template <class F>
uint64_t Ask(F&& question, std::string_view methodName) {
  return SafeCallWrapper::Call(question, methodName).ValueOrDefault(UINT64_MAX);
}

}  // namespace

uint64_t DiskUtils::CheckAvailableSpace() {
  return Ask(engine::Device::Current().FreeStorage, "DiskUtilsUnsafe.CheckAvailableSpace");
}

uint64_t DiskUtils::CheckTotalSpace() {
  return Ask(engine::Device::Current().TotalStorage, "DiskUtilsUnsafe.CheckTotalSpace");
}

uint64_t DiskUtils::CheckBusySpace() {
  const engine::Device& device = engine::Device::Current();
  // Both sizes are read within one wrapped call, so if either fails, no difference is formed from
  // a default. With 100 bytes in all and 30 free the answer is 70.
  return Ask([&] { return device.TotalStorage() - device.FreeStorage(); }, "DiskUtilsUnsafe.CheckBusySpace");
}

std::string AndroidFsWrapper::GetFilesDir() {
  // canonical resolves symbolic links and throws when the folder doesn't exist, which ends in an
  // empty string.
  return SafeCallWrapper::Call([] { return std::filesystem::canonical(engine::Files::DataFolder()).string(); })
      .ValueOrDefault();
}

std::string AndroidFsWrapper::GetExternalFilesDir() { return {}; }

}  // namespace VQ::Utils
