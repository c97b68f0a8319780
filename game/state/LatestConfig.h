#pragma once

#include "framework/content/IConfigsLoader.h"

namespace Verdalis {

// The newest document; a new configuration stands in for a missing one.
template <class Config>
std::shared_ptr<const Config> LatestConfig(VQ::IConfigsLoader& loader, std::string_view variant = {}) {
  std::shared_ptr<const Config> config = loader.GetLatest<Config>(variant);
  return config ? config : std::make_shared<const Config>();
}

}  // namespace Verdalis
