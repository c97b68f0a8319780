#pragma once

#include "game/configs/SparrowConfig.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

struct RewardInfo;

struct SparrowState {
  MEMBER_ENUM(State, Spawning, Flying, Sitting, None)

  State CurState = State::None;  // no visit is planned
  float Progress = 0;            // of the wait for the next visit, or of the time it sits
  void Describe(engine::Fields& f);
};

// The sparrow's visits to the farm. Whoever lets it fly writes its state.
class SparrowController final : public BaseStateController {
 public:
  SparrowController(IGameState& owner, VQ::IConfigsLoader& configsLoader)
      : BaseStateController(owner), _configsLoader(configsLoader) {}

  Verdalis::SparrowState SparrowState;

  const SparrowInfo& Info() const { return _config->SparrowInfo; }
  const std::string& GetConfigVersion() const { return _config->Version.Value; }
  float GenerateDelayTime() const;  // seconds until the next visit, drawn anew by each call
  int GetMinLevel() const { return Info().StartLevel; }
  VQ::TimeDelta GetSittingTime() const { return Info().SittingTime; }
  RewardInfo GenerateReward() const;

  void Init() override { TryRefreshConfig(); }
  void TryRefreshConfig() override;
  void Describe(engine::Fields& f) override { SparrowState.Describe(f); }

 private:
  VQ::IConfigsLoader& _configsLoader;
  std::shared_ptr<const SparrowConfig> _config = std::make_shared<SparrowConfig>();
};

}  // namespace Verdalis
