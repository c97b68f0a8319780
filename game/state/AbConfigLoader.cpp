#include "game/state/AbConfigLoader.h"

#include "game/state/AbTestController.h"

namespace Verdalis {

VQ::IConfigsLoader::Config AbConfigLoaderWrapper::GetLatest(const VQ::ConfigType& type, std::string_view variant) {
  return _loader.GetLatest(type, variant.empty() ? _abTestController.GetAbTestConfigSuffix(type.Name) : variant);
}

}  // namespace Verdalis
