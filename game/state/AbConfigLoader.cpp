#include "game/state/AbConfigLoader.h"

#include "game/state/AbTestController.h"

namespace Verdalis {

VQ::IConfigsLoader::Config AbConfigLoaderWrapper::GetLatest(const VQ::ConfigType& type, std::string_view variant) {
  if (!variant.empty()) return _loader.GetLatest(type, variant);
  return _loader.GetLatest(type, _abTestController.GetAbTestConfigSuffix(type.Name));
}

}  // namespace Verdalis
