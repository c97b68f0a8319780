#include "tools/look/Samples.h"

#include "engine/device/Device.h"
#include "engine/frames/Frames.h"
#include "game/ads/AdvertisementController.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/DroneController.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/windows/fair/RobotFairWindow.h"
#include "game/world_map/IsoGrid.h"

using namespace Verdalis;

namespace {

const std::string OnFarm = "Farm_Earth", OnMap = "WorldMap";

RewardInfo SomeReward() {
  RewardInfo reward;
  reward.Hard = 15;
  reward.Boosters.push_back({BoosterType::Income, 2});
  reward.RobotStates.push_back(Player<RobotsController>().GenerateRobotState(2));
  return reward;
}

std::string SomeRobot() { return Player<RobotsController>().AllStates().front()->Name; }

void Fight(Stage& on, int points) {
  on.Windows().ShowRobotsFairWindow();
  on.Run(1);
  on.Tap("RobotFairWindow/Choose");
  on.Run(1);
  on.Tap("Cards/Robot 0");
  on.Tap("SelectAndCloseWindow");
  on.Run(3);
  on.Find<RobotFairWindow>("RobotFairWindow").PlayerRobot->Points = points;
  on.Tap("BattleButton");
}

}  // namespace

// One line for each picture. A window is opened as the game opens it.
const std::vector<Sample>& Samples() {
  static const std::vector<Sample> samples = {
      {"Farm", OnFarm},
      {"Paddock", OnFarm, [](Stage& on) { on.Tap("ToPaddock"); }},
      {"WorldMap", OnMap},

      // Everywhere
      {"SettingsWindow", OnFarm, [](Stage& on) { on.Windows().TryShowSettingsWindow(); }},
      {"QuitWindow", OnFarm, [](Stage& on) { on.Windows().ShowQuitWindow(); }},
      {"MessageWindow", OnFarm, [](Stage& on) { on.Windows().TryShowNoInternetWindow(); }},
      {"ShopWindow", OnFarm, [](Stage& on) { on.Windows().TryShowShopWindow(); }},
      {"ShopWindow, tokens", OnFarm, [](Stage& on) { on.Windows().ShowShopWindowAndScrollToTokens(); }, 2},
      {"ShopQuantitySelectionWindow", OnFarm,
       [](Stage& on) { on.Windows().TryShowBoosterQuantitySelectionWindow(BoosterType::Income); }},
      {"ConfirmPurchaseWindow", OnFarm, [](Stage& on) { on.Windows().ShowShopRefreshWindow(); }},
      {"SuccessfulPurchaseWindow", OnFarm,
       [](Stage& on) { on.Windows().TryShowSuccessfulBoosterPurchaseWindow(BoosterType::Income, 3); }},
      {"RewardWindow, chest", OnFarm, [](Stage& on) { on.Windows().TryShowRewardWindow(SomeReward(), "look"); }},
      {"RewardWindow", OnFarm,
       [](Stage& on) {
         on.Windows().TryShowRewardWindow(SomeReward(), "look");
         on.Run(2);
         on.Tap("ChestImage");
       },
       6},
      {"AdWindow", OnFarm,
       [](Stage&) {
         auto& isReachable = engine::Device::Current().Reachability;
         const auto before = std::exchange(isReachable, [] { return engine::Reachability::LocalNetwork; });
         Player<AdvertisementController>().ShowVideoAd("look", [](bool) {});
         isReachable = before;
       },
       7},
      {"ConfirmBoostWindow", OnFarm,
       [](Stage& on) {
         on.Windows().ConfirmBooster(on.Farm().FarmManager.BoostersManager(), BoosterType::LevelSkip, {});
       }},

      // On the farm
      {"OfflineIncomeWindow", OnFarm,
       [](Stage&) {
         engine::Frames::SetPaused(true);
         engine::Clock::Advance(7200);
         engine::Frames::SetPaused(false);
       }},
      {"RobotInfoWindow", OnFarm, [](Stage& on) { on.Windows().ShowRobotInfoWindow(SomeRobot()); }},
      {"RobotInfoWindow, ability", OnFarm,
       [](Stage& on) {
         on.Windows().ShowRobotInfoWindow(Player<RobotsController>().AllStates().at(2)->Name);
         on.Run(1);
         on.Tap("Line 0");
       }},
      {"RobotInfoWindow, dismantling", OnFarm,
       [](Stage& on) {
         on.Windows().ShowRobotInfoWindow(SomeRobot());
         on.Run(1);
         on.Tap("Upgrade/Dismantle");
       }},
      {"SelectAbilityWindow", OnFarm, [](Stage& on) { on.Windows().TryShowAbilitySelectionWindow(SomeRobot()); }},
      {"RobotReplaceWindow", OnFarm,
       [](Stage& on) { on.Windows().AskRobotReplace(0, Player<RobotsController>().AllStates().back()->Name); }},
      {"DroneRewardWindow", OnFarm,
       [](Stage& on) { on.Windows().ShowDroneRewardWindow(on.Find<DroneController>("Flyers")); }},
      {"BalloonRewardWindow", OnFarm,
       [](Stage& on) { on.Windows().ShowBalloonRewardWindow(on.Find<DroneController>("Flyers")); }},
      {"LevelCompleteWindow", OnFarm, [](Stage& on) { on.Windows().TryShowLevelRewardConfirmWindow(false); }},

      // At the fair
      {"RobotFairWindow", OnFarm, [](Stage& on) { on.Windows().ShowRobotsFairWindow(); }},
      {"RobotFairWindow, fight", OnFarm, [](Stage& on) { Fight(on, 100); }, 5.5F},
      {"RobotFairWindow, tomatoes", OnFarm, [](Stage& on) { Fight(on, -100); }, 8},
      {"PlayerRobotsWindow", OnFarm, [](Stage& on) { on.Windows().ShowPlayerRobotsWindow({}, {}); }},
      {"RobotFairWinWindow", OnFarm, [](Stage& on) { on.Windows().ShowRobotsFairWinWindow(); }},
      {"RobotFairLoseWindow", OnFarm, [](Stage& on) { on.Windows().ShowRobotsFairLoseWindow(); }},
      {"RobotFairExitWindow", OnFarm, [](Stage& on) { on.Windows().ShowRobotsFairConfirmSkipWindow(); }},

      // On the map
      {"StartLevelWindow", OnMap, [](Stage& on) { on.Map().WindowsHelper.ShowStartLevelWindow([] {}); }},
      {"UnlockZoneWindow", OnMap,
       [](Stage& on) {
         on.Map().WindowsHelper.ShowUnlockZoneWindow({1, -1});
       }},
      {"MergeWindow", OnMap,
       [](Stage& on) {
         const auto& placed = Player<MetaController>().PlacedObjectStates();
         on.Map().MetaBuildManager.TrySelect(placed.at(0)->Id);
         on.Map().MetaBuildManager.TryPlaceSelectedObject(IsoGrid::GridToCart(placed.at(1)->Coords));
         on.Map().WindowsHelper.ShowMergeWindow();
       }},
      {"NewOpenedFieldWindow", OnMap,
       [](Stage& on) { on.Map().WindowsHelper.ShowOrEnqueueNewOpenedFieldWindow("mill", 3); }},
  };
  return samples;
}

Stage::Stage(const std::string& scene, engine::Vector2 screen) : GameDriver("EntryPoint", screen) {
  RunUntil([] { return engine::Scenes::Active()->Name() == OnFarm; });
  Player<BalanceController>().HardBalanceController.AddHard(250, "look");
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(900);
  Player<BoostersController>().TryAddBooster(BoosterType::Income, 3);
  Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
  auto& robots = Player<RobotsController>();
  for (int i = 0; i < 6; ++i) robots.TryAddRobotState(robots.GenerateRobotState(1 + i % 3));
  Player<GameplayController>().SetCurLevelId({1, 0});
  GoTo(scene);
  if (scene == OnFarm) {
    Farm().FarmManager.TryOpenFieldSoft(0);
    Player<BalanceController>().CoreSoftBalanceController.AddSoft({1, 0}, 1250);
    auto& quests = Farm().FarmManager.FarmQuestsManager();
    while (Farm().FarmInfoProvider.GetOpenFieldsNum() < 4 && quests.EndAllActiveQuests()) Run(0.1F);
    for (int field = 0; field < 2; ++field)
      Farm().FarmManager.RobotsManager().TryAutomateField(robots.AllStates()[field]->Name, field);
  }
  if (scene == OnMap) {
    Player<MetaController>().StoreObject("bakery", 0, 4);
    for (int i = 0; i < 2; ++i) {
      Map().MetaBuildManager.TryPlaceStorageItem("bakery", 0, IsoGrid::GridToCart({i, 0}));
      Map().MetaBuildManager.TryFinishPlacing(true);
    }
    Run(3);
    Tap("ChestImage");  // it greets who comes for the first time
    Run(6);
    Tap("ContinueButton");
  }
  Run(3);
}

void Stage::GoTo(const std::string& scene) {
  auto& loading = VerdalisContext::Instance().LoadingService;
  RunUntil([&] { return !loading.IsActive(); });
  loading.LoadScene(scene);
  RunUntil([&] { return engine::Scenes::Active()->Name() == scene && !loading.IsActive(); });
}

FarmScope& Stage::Farm() { return FarmStarter::Of(Find("Farm")).Scope(); }
FarmWindowsHelper& Stage::Windows() { return Farm().WindowsHelper; }
MapScope& Stage::Map() { return MetaStarter::Of(Find("Valley")).Scope(); }

void Stage::ShowAlone(const std::string& name) {
  const auto source = engine::Packages::Find<engine::Template>(name);
  if (!source) return Load(name);
  for (engine::Object* each : engine::Scenes::Active()->Roots())
    if (each->Name() != "Starter" && each->Name() != "Camera") each->SetActive(false);
  engine::Object& ground = *engine::Object::Make("Alone");
  if (source->Get<engine::Layout>()) ground.Add<engine::Canvas>()->SetKind(engine::CanvasKind::Screen);
  source->Copy(&ground, engine::CopyPlace::Own);
}
