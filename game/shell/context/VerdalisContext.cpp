#include "game/shell/context/VerdalisContext.h"

#include "engine/files/Files.h"
#include "framework/crash_reports/CrashlyticsLogger.h"
#include "game/ads/AdIntegrationsController.h"
#include "game/ads/AdvertisementController.h"
#include "game/robots/RobotStateGenerator.h"
#include "game/services/AnalyticsController.h"
#include "game/services/HelpshiftController.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BundleController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/values/LogTags.h"

namespace Verdalis {

VQ::ProjectContext VerdalisContext::MakeProjectContext() {
  using namespace VQ::CrashlyticsSupport;
  auto crashes = std::make_shared<FileCrashReporter>(engine::Files::DataFolder() / "crash_report.txt");
  return {.Version = {0, 22, 0, 4},
          .LogTags = &VerdalisLogTag::Table(),
          .Logger = std::make_shared<VQ::CrashLogger>(
              std::vector<std::shared_ptr<VQ::IExtendedLogger>>{std::make_shared<CrashlyticsLogger>(crashes)}),
          .DeviceStorage = std::make_shared<VQ::KeyValueStorage>(),
          .LogRoot = "_AUTOBUILD_LOGS"};
}

VerdalisContext::VerdalisContext() {
  const auto logger = std::dynamic_pointer_cast<VQ::CrashLogger>(VQ::ProjectContextResolver::Logger());
  if (auto* crashes = logger ? logger->GetLogger<VQ::CrashlyticsSupport::CrashlyticsLogger>() : nullptr)
    crashes->Init(Content.EngineContext, [this](bool isAvailable) {
      GameAnalytics.Firebase.LoggerInitCallback(isAvailable);
    });
}

void VerdalisContext::TryCreateGame() {
  GameState::TryCreate(
      {*Content.ConfigsLoader,
       Content.EngineContext,
       [](const RobotsController& robots) {
         auto& game = static_cast<GameState&>(robots.Owner());
         return std::make_unique<RobotStateGenerator>(robots, game.Get<SpriteSetupController>());
       },
       {{"sprites",
         [this](GameState& game) {
           return std::make_unique<SpriteSetupController>(game, *Content.BundlesLoader, game.Get<FarmController>(),
                                                          game.Get<GameplayController>());
         }},
        {"advertisement",
         [this](GameState& game) {
           return std::make_unique<AdvertisementController>(game, game.Get<DefsController>(), Ads.AdSystem(),
                                                            CreateAdProvider(game, Ads.AdSystem()));
         }},
        {"ad_integration",
         [this](GameState& game) { return std::make_unique<AdIntegrationsController>(game, *Content.ConfigsLoader); }},
        {"analytics",
         [this](GameState& game) { return std::make_unique<AnalyticsController>(game, *Content.ConfigsLoader); }},
        {"helpshift",
         [](GameState& game) {
           const ConfigSettings settings = Configs::Current();
           return std::make_unique<HelpshiftController>(
               game, std::make_unique<SupportPage>(),
               ISupportDesk::Account{settings.HelpshiftApiKey, settings.HelpshiftDomainName, settings.HelpshiftAppId});
         }},
        {"tutorials", [this](GameState& game) {
           return std::make_unique<TutorialController>(game, *Content.BundlesLoader, game.Get<DefsController>(),
                                                       game.Get<BundleController>());
         }}}});
  SoundHelper::Instance();
}

}  // namespace Verdalis
