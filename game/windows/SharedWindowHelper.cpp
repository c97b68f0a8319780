#include "game/windows/SharedWindowHelper.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/SceneScope.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/SettingsWindow.h"
#include "game/windows/rewards/RewardWindow.h"

namespace Verdalis {

SharedWindowHelper::SharedWindowHelper(SceneScope& scope)
    : _scope(scope), _windows(VerdalisContext::Instance().WindowManager) {}

std::shared_ptr<SceneScope> SharedWindowHelper::Scope() const { return _scope.shared_from_this(); }

bool SharedWindowHelper::ShowQuitWindow() { return ShowWindow<QuitWindow>(); }

bool SharedWindowHelper::TryShowSettingsWindow() { return ShowWindow<SettingsWindow>(); }
// --- Rewards

namespace {

auto FillReward(const RewardInfo& reward, std::string_view source, SharedWindowHelper::WhenTaken whenTaken,
                std::string_view chestType, bool skipsChest) {
  return [ready = WithReadyRobots(reward), source = std::string(source), whenTaken = std::move(whenTaken),
          chestType = std::string(chestType), skipsChest](RewardWindow& window) {
    window.Reward = ready;
    window.Source = source;
    window.WhenTaken = whenTaken;
    window.ChestType = chestType;
    window.SkipsChest = skipsChest;
  };
}

}  // namespace

bool SharedWindowHelper::TryShowRewardWindow(const RewardInfo& reward, std::string_view source, WhenTaken whenTaken,
                                             std::string_view chestType, bool skipsChest) {
  return ShowWindow<RewardWindow>(FillReward(reward, source, std::move(whenTaken), chestType, skipsChest));
}

bool SharedWindowHelper::TryShowEnqueueRewardWindow(const RewardInfo& reward, std::string_view source,
                                                    WhenTaken whenTaken, std::string_view chestType, bool skipsChest) {
  return ShowOrEnqueueWindow<RewardWindow>(FillReward(reward, source, std::move(whenTaken), chestType, skipsChest));
}

bool SharedWindowHelper::TryShowRewardWindowViewOnly(const RewardInfo& reward, std::string_view chestType) {
  return ShowWindow<RewardWindow>([reward, chestType = std::string(chestType)](RewardWindow& window) {
    window.Reward = reward;
    window.ChestType = chestType;
    window.IsViewOnly = true;
  });
}

}  // namespace Verdalis
