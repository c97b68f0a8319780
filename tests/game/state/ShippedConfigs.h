#pragma once

#include "game/content/GameContent.h"
#include "tests/game/state/TestConfigs.h"

namespace Verdalis {

// Gives the documents that come with the game, unless the test has written its own.
struct ShippedConfigs final : TestConfigs {
  Config GetLatest(const VQ::ConfigType& type, std::string_view variant) override {
    Config& config = Configs[{std::string(type.Name), std::string(variant)}];
    if (config) return config;
    if (!_content) _content = std::make_unique<GameContent>(VQ::EngineContext::Instance());
    return config = _content->ConfigsLoader->GetLatest(type, variant);
  }

 private:
  std::unique_ptr<GameContent> _content;
};

}  // namespace Verdalis
