#include <csignal>

#include "framework/core/ProjectContext.h"
#include "framework/device/AppDetect.h"
#include "game/ads/AdvertisementController.h"
#include "game/configs/AdConfig.h"
#include "game/dev_menus/DebugGuiController.h"
#include "game/dev_menus/DebugGuiUtils.h"
#include "game/dev_menus/SharedCheats.h"
#include "game/events/MetaEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/AbTestController.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/LatestConfig.h"
#include "game/state/TimeController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/world_map/MapScope.h"

namespace Verdalis {
namespace {

using namespace DebugGuiUtils;
using engine::Format;

template <class Menu>
void OpenOnPress(DebugGuiController& holder, const char* text) {
  if (Button(text)) holder.Open(std::make_unique<Menu>());
}

std::optional<int> AsNumber(std::string_view text) {
  int number = 0;
  return engine::Parse(text, number) ? std::optional(number) : std::nullopt;
}

// --- Opened from the main menus

class CrashlyticsMenu final : public BaseMenu {
  void Draw(DebugGuiController&) override {
    if (Button("force crash Access Violation")) std::raise(SIGSEGV);
    if (Button("force crash Fatal error")) std::terminate();
    if (Button("force crash Pure virtual call")) Finished();
    if (Button("force crash Abort")) std::abort();
  }

  struct Unfinished {
    Unfinished() { CallIt(*this); }
    virtual ~Unfinished() = default;
    static void CallIt(Unfinished& self) { self.Missing(); }
    virtual void Missing() = 0;
  };
  struct Finished final : Unfinished {
    void Missing() override {}
  };
};

class AbTestMenu final : public BaseMenu {
  void Draw(DebugGuiController&) override {
    auto& tests = Player<AbTestController>();
    const auto infos = tests.AbConfig().AbTestInfos;
    for (const AbTestInfo& test : infos)
      TextArea(Format("Test {0}: {1}", test.Name, tests.GetSegmentForAnalytics(test.Name).value_or("None")));
    for (const AbTestInfo& test : infos)
      if (Button(Format("change group in {0}", test.Name))) {
        tests.SetNextSegment(test.Name);
        return SharedCheats::Restart();
      }
  }
};

class RobotCheatMenu final : public BaseMenu {
  void Draw(DebugGuiController&) override {
    auto& robots = Player<RobotsController>();
    const auto infos = robots.GetRobotInfos();
    for (const auto& [name, info] : infos)
      if (name != RobotsController::ConveyorsRobotType && name != RobotsController::TruckRobotType &&
          name != RobotsController::DefaultRobotName && Button(Format("level up {0}", name)))
        robots.TryUpgradeRobotCheat(name);
  }
};

class GameplayMenu final : public BaseMenu {
  void Draw(DebugGuiController& holder) override {
    auto& boosters = Player<BoostersController>();
    std::string running;
    for (const auto& [name, value] : engine::EnumOf<BoosterType>().Members)
      if (boosters.IsBoosterActive(static_cast<BoosterType>(value))) running += Format(" {0}", name);
    TextArea("Running boosters:" + running);
    OpenOnPress<RobotCheatMenu>(holder, "Robot levelup menu");
    if (Button("Buy super barn")) boosters.TryActiveBarnBooster();
    if (Button("Add every booster"))
      for (const auto& [name, value] : engine::EnumOf<BoosterType>().Members)
        if (const auto type = static_cast<BoosterType>(value); type != BoosterType::Unknown)
          boosters.TryAddBooster(type, 1);
    SoftCurrency money;
    if (TextFieldWithButton(_money, "$") && SoftCurrency::TryParse(_money, money))
      Player<BalanceController>().CoreSoftBalanceController.AddSoft(Player<GameplayController>().CurLevelId(), money,
                                                                    true);
    TextArea("Fake block for size");
  }
  std::string _money = "100ba";
};

class AdvertisementDebugMenu final : public BaseMenu {
  void Draw(DebugGuiController&) override {
    auto& ads = Player<AdvertisementController>();
    auto* providers = dynamic_cast<AdSystemAdProviderWrapper*>(&ads.ActiveProvider());
    TextArea(Format("IsProviderInitialized: {0}", ads.IsProviderInitialized()));
    TextArea(Format("AdSystem_Enabled: {0}", ads.IsAdSystemEnabled()));
    TextArea(Format("AdSystem_IsStateMigrated: {0}", ads.IsUserPropertiesMigrated()));
    TextArea(Format("AdSystem_TotalWatchedAd: {0}", ads.AdSystem().TotalAdWatchedCount()));
    TextArea(Format("AdSystem_TotalWatchedInterstitialAd: {0}", ads.AdSystem().TotalAdInterstitialWatchedCount()));
    TextArea(Format("AdSystem_TotalWatchedRewardedVideoAd: {0}", ads.AdSystem().TotalAdRewardedWatchedCount()));
    TextArea(Format("CanShowRewardedVideoAd: {0}", ads.CanShowVideoAd()));
    TextArea(Format("CanShowRewardedVideoAd_AdSystem: {0}",
                    providers && providers->AdSystemProvider().CanShowAd(AdType::RewardAd)));
    TextArea(Format("CanShowRewardedVideoAd_ThirdParty: {0}",
                    providers && providers->ThirdPartyProvider().CanShowAd(AdType::RewardAd)));
    TextArea(Format("AdNetwork_Enabled: {0}", Player<DefsController>().IsFeatureAvailable("ad_network")));
    Switch("AdNetwork_TestMode", ads.AdNetworkTestMode);
    Switch("AdNetwork_DebugMode", ads.AdNetworkDebugMode);
    if (Button("Try the ad system alone")) SharedCheats::OpenAdExample("AdSystemExample");
    if (Button("Try the ad network alone")) SharedCheats::OpenAdExample("AdNetworkExample");
  }
  void Switch(std::string_view name, bool& isOn) {
    TextArea(Format("{0}: {1}", name, isOn));
    if (Button(Format("Switch {0}", name))) isOn = !isOn;
  }
};

class AppDetectDebugMenu final : public BaseMenu {
  void Draw(DebugGuiController&) override {
    for (const std::string& app : VQ::AppDetect::AppDetect::AvailableAppIds())
      Button(Format("{0}: {1}", app, VQ::AppDetect::AppDetect::IsAppInstalled(app)));
  }
};

// --- The main menus

class FarmCheatsMenu final : public BaseMenu {
  void Draw(DebugGuiController& holder) override {
    FarmScope& farm = FarmStarter::Of(holder.Owner()).Scope();
    const auto& time = Player<TimeController>();
    if (Button("End tutorial")) SharedCheats::EndTutorial();
    OpenOnPress<CrashlyticsMenu>(holder, "Show crashlytics menu");
    if (Button("Reload config")) {
      auto& configs = *VerdalisContext::Instance().Content.ConfigsLoader;
      configs.ClearEmbeddedConfigs();
      configs.DownloadNewestConfigs().Then([] { SharedCheats::Restart(); });
    }
    if (Button("Reset progress")) return SharedCheats::ResetProgress();
    if (Button("Complete all active quests")) farm.FarmManager.FarmQuestsManager().EndAllActiveQuests();
    if (Button("Complete all quests")) farm.FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
    TextArea(Format("Time: {0}", time.Now()));
    TextArea(Format("Server Time: {0}", time.ServerTime()));
    TextArea(
        Format("Active tutorial: {0}. Step {1}", TutorialManager::CurTutorialName(), TutorialManager::CurrentStep()));
    if (TextFieldWithButton(_level, "Jump to")) {
      SharedCheats::JumpToLevel(_level);
      return SharedCheats::LoadEntryScene();
    }
    if (TextFieldWithButton(_robotLevel, "Create robot with level"))
      if (const auto level = AsNumber(_robotLevel))
        if (auto robot = Player<RobotsController>().GenerateRobotState(*level))
          Player<RobotsController>().TryAddRobotState(std::move(robot));
    OpenOnPress<GameplayMenu>(holder, "Gameplay cheat menu");
    OpenOnPress<AbTestMenu>(holder, "AB tests menu");
    OpenOnPress<AdvertisementDebugMenu>(holder, "Ad menu");
    if (Button("Frame rate")) holder.ToggleFrameRate();
    TextArea(Format("Build version: {0}\nBalance version: {1}\nDrone config version: {2}\nAd config version: {3}",
                    VQ::ProjectContextResolver::Version().ClientVerString(), Player<FarmController>().GetFarmVersion(),
                    Player<DefsController>().GetDroneConfigVersion(),
                    LatestConfig<AdConfig>(*VerdalisContext::Instance().Content.ConfigsLoader)->Version.Value),
             2);
  }
  std::string _level = "5", _robotLevel = "10";
};

class MetaCheatsMenu final : public BaseMenu {
  void Draw(DebugGuiController& holder) override {
    MapScope& map = MetaStarter::Of(holder.Owner()).Scope();
    if (Button("skip start anim")) VQ::EventManager::Fire(Events::StartAnimationSkip{});
    for (const auto& [text, type] :
         {std::pair("add income booster", BoosterType::Income),
          std::pair("add delivery booster", BoosterType::Delivery), std::pair("add price booster", BoosterType::Price)})
      if (Button(text)) Player<BoostersController>().TryAddBooster(type, 1);
    if (Button("complete active quests")) map.MetaQuestManager.CompleteAllActiveQuests();
    if (Button("complete meta free chest")) Player<MetaController>().CompleteFreeChestTimer();
    if (_stored.empty())
      for (const MetaObjectInfo& each :
           LatestConfig<MetaConfig>(*VerdalisContext::Instance().Content.ConfigsLoader)->ObjectInfos)
        _stored.emplace_back(each.Type, "0");
    for (auto& [building, level] : _stored)
      if (TextFieldWithButton(level, Format("add {0} to storage", building)))
        if (const auto number = AsNumber(level)) Player<MetaController>().StoreObject(building, *number, 1);
    SoftCurrency money;
    if (TextFieldWithButton(_money, "add cash") && SoftCurrency::TryParse(_money, money))
      Player<BalanceController>().MetaBalanceController.AddMetaSoft(money);
    if (Button("end tutorial")) SharedCheats::EndTutorial();
    if (TextFieldWithButton(_level, "jump to")) {
      SharedCheats::JumpToLevel(_level);
      return SharedCheats::LoadEntryScene();
    }
    Button(Format("builder state {0}", map.MetaBuildManager.CurMode()));
    if (Button("reset progress")) return SharedCheats::ResetProgress();
    OpenOnPress<AbTestMenu>(holder, "AB tests menu");
    OpenOnPress<AppDetectDebugMenu>(holder, "AppDetect menu");
    if (Button("Frame rate")) holder.ToggleFrameRate();
  }
  std::string _money = "100ba", _level = "5";
  std::vector<std::pair<std::string, std::string>> _stored;  // a building and the level to be written
};

class AdExampleMenu final : public BaseMenu {
  void Draw(DebugGuiController&) override {
    if (Button("Back to the game")) SharedCheats::LoadEntryScene();
  }
};

}  // namespace

std::unique_ptr<BaseMenu> MakeMainMenu(std::string_view scene) {
  if (scene == "WorldMap") return std::make_unique<MetaCheatsMenu>();
  if (scene == "Farm_Earth") return std::make_unique<FarmCheatsMenu>();
  return std::make_unique<AdExampleMenu>();
}

}  // namespace Verdalis
