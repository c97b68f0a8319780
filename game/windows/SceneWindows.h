// Opens windows that need no more of their scene than its scope. Each answers whether its window will be shown, now or
// later. Those that lead out of the game need an address to lead to: see OutsideLinks.h.
#pragma once

#include <functional>
#include <string_view>

#include "game/values/Kinds.h"

namespace Verdalis {

struct PurchaseableItem;
struct RewardInfo;
struct SaleInfo;
struct SceneScope;

bool ShowMigrationInformationWindow(SceneScope& scope);
bool ShowOrEnqueueSurveyWindow(SceneScope& scope);
bool ShowOrEnqueueSurveyCompleteWindow(SceneScope& scope);
bool ShowOrEnqueueRateMeWindow(SceneScope& scope);
bool ShowDeeplinkEndQuestWindow(SceneScope& scope);
bool ShowOrEnqueueCompleteAllLevelsWindow(SceneScope& scope);

// Shows a reward's buildings and grants all of it; one without buildings comes in a chest.
bool ShowOrEnqueueMetaRewardWindow(SceneScope& scope, const RewardInfo& reward, std::string_view source,
                                   std::function<void(const RewardInfo&)> whenTaken = {});

// The sale that runs, where a store sells it.
const SaleInfo* GetActiveSale();
bool IsSold(const PurchaseableItem& item);
bool ShowSaleWindow(SceneScope& scope, const SaleInfo& sale);

// What things are, for whoever taps their picture
bool TryShowRobotCardItemInfoWindow(SceneScope& scope);
bool TryShowGuaranteeRandomRobotCardItemInfoWindow(SceneScope& scope, int count);
bool TryShowPossibleRandomRobotCardItemInfoWindow(SceneScope& scope, int probability);  // in percent
bool TryShowCombinedBoosterItemInfoWindow(SceneScope& scope);
bool TryShowBoosterItemInfoWindow(SceneScope& scope, BoosterType type);
bool TryShowSoftItemInfoWindow(SceneScope& scope);
bool TryShowSuperBarnItemInfoWindow(SceneScope& scope);
bool TryShowHardItemInfoWindow(SceneScope& scope);

}  // namespace Verdalis
