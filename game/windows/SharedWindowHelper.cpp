#include "game/windows/SharedWindowHelper.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/SceneScope.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/SettingsWindow.h"

namespace Verdalis {

SharedWindowHelper::SharedWindowHelper(SceneScope& scope)
    : _scope(scope), _windows(VerdalisContext::Instance().WindowManager) {}

std::shared_ptr<SceneScope> SharedWindowHelper::Scope() const { return _scope.shared_from_this(); }

bool SharedWindowHelper::ShowQuitWindow() { return ShowWindow<QuitWindow>(); }

bool SharedWindowHelper::TryShowSettingsWindow() { return ShowWindow<SettingsWindow>(); }

}  // namespace Verdalis
