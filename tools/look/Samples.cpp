#include "tools/look/Samples.h"

#include "engine/controls/Input.h"
#include "engine/device/Device.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "framework/core/ProjectContext.h"
#include "framework/scenes/EngineContext.h"
#include "game/ads/AdvertisementController.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/DroneController.h"
#include "game/farm_views/FarmQuestCard.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/state/ShopController.h"
#include "game/state/TimeController.h"
#include "game/ui/Texts.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialStepView.h"
#include "game/windows/fair/RobotFairWindow.h"
#include "game/windows/shop/PackSections.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MapHud.h"
#include "tests/game/FullFarm.h"
#include "tests/game/world_map/Town.h"

using namespace Verdalis;

namespace {

const std::string OnFarm = "Farm_Earth", OnMap = "WorldMap", Everywhere;

RewardInfo SomeReward() {
  RewardInfo reward;
  reward.Hard = 15;
  reward.Boosters.push_back({BoosterType::Income, 2});
  reward.RobotStates.push_back(Player<RobotsController>().GenerateRobotState(2));
  return reward;
}

RewardInfo Buildings(size_t kinds) {
  RewardInfo reward;
  reward.MetaSoft = 120;
  for (const char* type : {"bakery", "mill", "dairy", "florist", "juicery", "bakery"})
    if (reward.MetaBuildings.size() < kinds)
      reward.MetaBuildings.push_back({type, static_cast<int>(reward.MetaBuildings.size()), 2});
  return reward;
}

// Something of everything, and large numbers.
RewardInfo BigReward() {
  RewardInfo reward = Buildings(2);
  reward.SuperBarn = true;
  reward.Soft = SoftCurrency(999'999'999);
  reward.Hard = 99'999;
  for (BoosterType type : {BoosterType::Income, BoosterType::InstantConveyor, BoosterType::LevelSkip})
    reward.Boosters.push_back({type, 999});
  reward.RobotStates.push_back(Player<RobotsController>().GenerateRobotState(10));
  return reward;
}

// Of a high level, with all abilities that it can have.
std::string GreatRobot() {
  auto& robots = Player<RobotsController>();
  auto robot = robots.GenerateRobotState(12);
  robot->FairWins = 2;
  robots.TryAddRobotState(robot);
  return robot->Name;
}

// With the highest hat.
std::shared_ptr<RobotState> TallRobot() {
  auto robot = Player<RobotsController>().GenerateRobotState(2);
  robot->RobotParts[RobotPartType::Decor] = "plum-decor";
  return robot;
}

void BecomePoor() {
  auto& balance = Player<BalanceController>();
  balance.HardBalanceController.SubHard(balance.HardBalanceController.Hard());
  balance.MetaBalanceController.TrySubMetaSoft(balance.MetaBalanceController.MetaSoft(), "look");
}

std::string SomeRobot() { return Player<RobotsController>().AllStates().front()->Name; }

void ScrollTo(Stage& on, float height) {
  on.Find<engine::ScrollArea>("Farm/Main").SetVerticalPosition(height);
  on.Run(0.2F);
}

void ShowFullFarm(Stage& on, LevelId level, float height) {
  Player<GameplayController>().SetCurLevelId(level);
  on.GoTo(OnFarm);
  on.Run(3);
  GrowFarm(on);
  ScrollTo(on, height);
}

void ShowBoosters(Stage& on, LevelId level) {
  ShowFullFarm(on, level, 1);
  for (BoosterType type : {BoosterType::Income, BoosterType::Delivery, BoosterType::Price, BoosterType::InstantTruck,
                           BoosterType::InstantConveyor}) {
    Player<BoostersController>().TryAddBooster(type, 1);
    Player<BoostersController>().TryActivateBooster(type);
  }
}

void OpenPanel(Stage& on, const std::string& machine) {
  ScrollTo(on, 1);
  on.Tap(on.Find(machine + "/SmallRoot/SmallButton"));
}

void Carry(Stage& on, size_t building, GridCoords cell) {
  MetaBuildManager& builder = on.Map().MetaBuildManager;
  builder.TrySelect(Player<MetaController>().PlacedObjectStates().at(building)->Id);
  builder.TryPlaceSelectedObject(IsoGrid::GridToCart(cell));
}
void Merge(Stage& on) {
  Carry(on, 0, Player<MetaController>().PlacedObjectStates().at(1)->Coords);
  on.Map().WindowsHelper.ShowMergeWindow();
}

void Teach(Stage& on, const std::string& lesson, int step) {
  const auto tutorial = Player<TutorialController>().GetTutorialDescFromCache(lesson);
  auto& view = on.Find<TutorialStepView>("StepView");
  view.Owner().SetActive(true);
  view.InitStep(tutorial->Steps.at(static_cast<size_t>(step)), tutorial->TutorialName, step);
}

void ShowStartOf(Stage& on, LevelId level) {
  Player<GameplayController>().SetCurLevelId(level);
  on.Map().WindowsHelper.ShowStartLevelWindow([] {});
}

using enum QuestType;
const std::vector<QuestType> AboutMoneyAndFields = {CollectSoft,  SpendSoft,       SpendHard, CollectSoftFromField,
                                                    UpgradeField, UpgradeAnyField, BuyField,  BuyFields};
const std::vector<QuestType> AboutRobotsAndMachines = {
    SetRobotOnFieldWithLevel, HireManager, AutomateAllOpenedFields, UpgradeRobot, UpgradeTruck, UpgradeConveyor};

// The next quest's card for each of these kinds, below each other. It is about sunflowers and the big truck, whose
// names are the longest.
void ShowQuestCards(Stage& on, const std::vector<QuestType>& kinds) {
  Player<GameplayController>().SetCurLevelId({0, 2});
  on.GoTo(OnFarm);
  on.Farm().FarmManager.TryOpenFieldSoft(0);
  on.Farm().FarmManager.TryUpgradeSoft({AreaType::Truck}, 50, {});
  on.Run(3);
  const auto quest = on.Farm().FarmInfoProvider.GetCurrentQuest();
  const auto& shown = on.Find<FarmQuestCard>("Quest");
  engine::Object& all = *engine::Object::Make("Quests");
  float height = 1150;
  for (const QuestType each : kinds) {
    quest->QuestType = each;
    quest->Target = 100;
    quest->BalanceTarget = SoftCurrency(123'456'789);
    quest->BalanceProgress = quest->BalanceTarget - 1;
    quest->RobotLevel = 10;
    quest->FieldIndex = 0;
    all.SetActive(false);  // until the card knows where it stands
    auto& card = *engine::Packages::Find<engine::Template>("QuestCard")->Copy<FarmQuestCard>(&all);
    card.Fields = shown.Fields;
    card.Pages = shown.Pages;
    card.RoadPlace = shown.RoadPlace;
    all.SetActive(true);
    on.Run(0.1F);
    card.SetEnabled(false);  // the next kind is for another one
    card.Owner().SetPosition({205, height, 0});
    height -= 2400 / static_cast<float>(kinds.size());
  }
  all.SetPosition(on.Find("Camera").Position().Flat());
  for (const char* each : {"Farm", "Hud"}) on.Find(each).SetActive(false);
}

void ExplainQuestCards(Stage& on, const std::vector<QuestType>& kinds) {
  ShowQuestCards(on, kinds);
  for (FarmQuestCard* each : on.Find("Quests").GetAllBelow<FarmQuestCard>())
    each->QuestBubbleView->ShowDescButton->Clicked.Fire();
}

// The map's quests, each about the building with the longest name.
void ShowMapQuestCards(Stage& on) {
  auto& meta = Player<MetaController>();
  engine::Object& all = *engine::Object::Make("Quests");
  all.Add<engine::Canvas>()->SetKind(engine::CanvasKind::Screen);
  for (const MetaQuestIndex& active : on.Map().MetaQuestManager.GetActiveQuestsIndexes()) {
    const auto quest = meta.GetQuestState(active);
    for (int i = 0; i < meta.GetQuestNumInGroup(active.GroupIndex); ++i) {
      quest->QuestIndex = {active.GroupIndex, i};
      quest->BalanceTarget = SoftCurrency(12'345'678);
      quest->BalanceProgress = quest->BalanceTarget - 1;
      const std::string names =
          "Gameplay.Meta.FieldNamesForQuests.AccusativeCase." + meta.GetQuestInfo(quest->QuestIndex)->BuildingType;
      const auto length = [&](int level) { return Trans(engine::Format("{0}.level{1}", names, level)).size(); };
      quest->ParametricBuildingLevel = std::ranges::max({1, 2, 3, 4, 5}, {}, length);
      auto& card = *engine::Packages::Find<engine::Template>("MapQuestCard")->Copy<MetaQuestCard>(&all);
      card.GroupIndex = active.GroupIndex;
      on.Run(0.1F);
      card.SetEnabled(false);
      card.Owner().SetLocalPosition(
          {static_cast<float>(active.GroupIndex - 1) * 600, 1200 - 370 * static_cast<float>(i), 0});
    }
  }
  for (const char* each : {"Valley", "Hud"}) on.Find(each).SetActive(false);
}

void ChooseForFair(Stage& on) {
  on.Farm().WindowsHelper.ShowRobotsFairWindow();
  on.Run(1);
  on.Tap("Show/Choose");
  on.Run(1);
  on.Tap("Cards/Robot 0");
  on.Tap("SelectAndCloseWindow");
  on.Run(3);
}

void Fight(Stage& on, int points) {
  ChooseForFair(on);
  on.Find<RobotFairWindow>("RobotFairWindow").PlayerRobot->Points = points;
  on.Tap("BattleButton");
}

// One line for each picture. A window is opened as the game opens it. One that needs nothing but its scene needs no
// line.
std::vector<Sample> Listed() {
  return {
      {"Loading_Farm_Earth", OnFarm, [](Stage& on) { on.ShowAlone("Loading_Farm_Earth"); }},
      {"Loading_WorldMap", OnFarm, [](Stage& on) { on.ShowAlone("Loading_WorldMap"); }},
      {"Farm", OnFarm},
      {"Paddock", OnFarm, [](Stage& on) { on.Tap("ToPaddock"); }},
      {"Paddock, on the way there", OnFarm, [](Stage& on) { on.Tap("ToPaddock"); }, 0.15F},
      {"Paddock, more than it shows", OnFarm,
       [](Stage& on) {
         for (int i = 0; i < 12; ++i) GreatRobot();
         on.Tap("ToPaddock");
       }},
      {"Farm, new level", OnFarm,
       [](Stage& on) {
         Player<GameplayController>().SetCurLevelId({0, 3});
         on.GoTo(OnFarm);
       },
       3},
      {"Farm, region 0", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {0, 4}, 1);
       }},
      {"Farm, region 1", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {1, 4}, 1);
       }},
      {"Farm, region 2", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {2, 4}, 1);
       }},
      {"Farm, festival", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {1, 2}, 1);
       }},
      {"Farm, rain", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {0, 2}, 1);
       }},
      {"Farm, evening", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {0, 3}, 1);
       }},
      {"Farm, scarecrow", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {2, 1}, 1);
       }},
      {"Farm, region 2, road", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {2, 4}, 0);
       }},
      {"Farm, field panel", OnFarm, [](Stage& on) { OpenPanel(on, "Field 0/Field/OpenRoot/Hud/FieldUpgradeButton"); }},
      {"Farm, field panel, poor", OnFarm,
       [](Stage& on) {
         Player<BalanceController>().CoreSoftBalanceController.SubSoft({1, 0}, on.Farm().FarmInfoProvider.CurSoft());
         OpenPanel(on, "Field 0/Field/OpenRoot/Hud/FieldUpgradeButton");
       },
       0.2F},
      {"Farm, truck panel", OnFarm, [](Stage& on) { OpenPanel(on, "TruckUpgrade"); }},
      {"Farm, conveyors panel", OnFarm, [](Stage& on) { OpenPanel(on, "ConveyorsUpgrade"); }},
      {"Farm, robot in hand", OnFarm,
       [](Stage& on) {
         on.Tap("ToPaddock");
         on.Run(1);
         on.Press("Content/Robot 0/Touch");
         on.Run(0.4F);
         on.Move({-750, 0});
         on.Run(0.7F);
         on.Move("Field 3/Field/OpenRoot/Touch");
       }},
      {"Farm, quest explained", OnFarm, [](Stage& on) { on.Tap("Quest/Card/IconBlock"); }},
      {"Farm, boosters at work", OnFarm,
       [](Stage& on) {
         ShowBoosters(on, {0, 4});
       },
       8},
      {"Farm, boosters at work, region 1", OnFarm,
       [](Stage& on) {
         ShowBoosters(on, {1, 4});
       },
       8},
      {"Farm, boosters at work, region 2", OnFarm,
       [](Stage& on) {
         ShowBoosters(on, {2, 4});
       },
       8},
      {"Farm, skips for the first time", OnFarm,
       [](Stage&) { Player<BoostersController>().TryAddBooster(BoosterType::QuestSkip, 1); }},
      {"Farm, quests about money and fields", OnFarm, [](Stage& on) { ShowQuestCards(on, AboutMoneyAndFields); }},
      {"Farm, quests about money and fields, explained", OnFarm,
       [](Stage& on) { ExplainQuestCards(on, AboutMoneyAndFields); }},
      {"Farm, quests about robots and machines", OnFarm, [](Stage& on) { ShowQuestCards(on, AboutRobotsAndMachines); }},
      {"Farm, quests about robots and machines, explained", OnFarm,
       [](Stage& on) { ExplainQuestCards(on, AboutRobotsAndMachines); }},
      {"Farm, lesson", OnFarm, [](Stage& on) { Teach(on, "Farm_in_the_hills", 0); }},
      {"Farm, rain on the quest", OnFarm,
       [](Stage& on) {
         ShowFullFarm(on, {0, 2}, 0);
       }},
      {"Farm, at its end", OnFarm,
       [](Stage& on) {
         on.GoTo(OnMap);
         ShowFullFarm(on, {0, 0}, 0);
         on.Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
       },
       3},
      {"Farm, visitors and a sale", OnFarm,
       [](Stage& on) {
         on.OpenStore();
         ScrollTo(on, 1);
         for (const char* flyer : {"Drone", "Balloon", "Bird"}) on.Find(flyer).SetActive(true);
         on.Find("Balloon").SetLocalPosition({400, 0, 0});
       }},
      {"WorldMap", OnMap},
      {"WorldMap, empty", OnMap, [](Stage&) { BuildTown(0, 0); }},
      {"WorldMap, half built", OnMap, [](Stage&) { BuildTown(9, 8); }, 40},
      {"WorldMap, full", OnMap,
       [](Stage& on) {
         BuildTown(24, 27);
         on.Find("Camera").SetPosition({850, 450});
       },
       40},
      {"WorldMap, building in hand", OnMap,
       [](Stage& on) {
         BuildTown(9, 8);
         Carry(on, 4, {2, 0});
       }},
      {"WorldMap, over its like", OnMap,
       [](Stage& on) {
         BuildTown(9, 8);
         on.Map().MetaBuildManager.TryPlaceStorageItem("bakery", 0, IsoGrid::GridToCart({0, 0}));
       }},
      {"WorldMap, quests done", OnMap,
       [](Stage& on) {
         for (const MetaQuestIndex& each : on.Map().MetaQuestManager.GetActiveQuestsIndexes()) {
           MetaQuestState& quest = *Player<MetaController>().GetQuestState(each);
           quest.Progress = quest.Target;
         }
         GameState::Instance().Save();
       }},
      {"WorldMap, free chest", OnMap, [](Stage&) { Player<MetaController>().CompleteFreeChestTimer(); }},
      {"WorldMap, all quests", OnMap, ShowMapQuestCards},
      {"WorldMap, quest explained", OnMap, [](Stage& on) { on.Tap("Quest 1/Card/ActiveRoot"); }},
      {"WorldMap, champions explained", OnMap, [](Stage& on) { on.Tap("Champions/Panel/Back"); }},
      {"WorldMap, building explained", OnMap,
       [](Stage& on) {
         on.Tap(IsoGrid::GridToCart({0, 0}));
       }},
      {"WorldMap, lesson", OnMap, [](Stage& on) { Teach(on, "Meta_intro", 1); }},
      {"WorldMap, from afar", OnMap,
       [](Stage& on) {
         engine::Input::TurnWheel(-10);
         on.Run(2);
         on.Find("Camera").SetPosition({1700, -250});
       }},
      {"WorldMap, all levels done", OnMap,
       [](Stage& on) {
         auto& gameplay = Player<GameplayController>();
         gameplay.SetCurLevelId({2, 4});
         gameplay.StartLevel();
         gameplay.TryEndLevel(true);
         on.GoTo(OnMap);
         on.Run(4);
         on.Tap("CollectButton");
         on.Run(3);
         on.Windows().TryHideWindow();
       }},

      // Everywhere
      {"SettingsWindow, most", Everywhere,
       [](Stage& on) {
         on.Set("privacy_address", "https://pages.example/privacy");
         on.Windows().ShowWindow("SettingsWindow");
       }},
      {"MessageWindow", Everywhere, [](Stage& on) { on.Windows().TryShowNoInternetWindow(); }},
      {"MessageWindow, praise", OnMap, [](Stage& on) { on.Map().WindowsHelper.ShowCompleteAllLevelsWindow(); }},
      {"ShopWindow", Everywhere, [](Stage& on) { on.Windows().TryShowShopWindow(); }},
      {"ShopWindow, tokens", Everywhere, [](Stage& on) { on.Windows().ShowShopWindowAndScrollToTokens(); }, 2},
      {"ShopWindow, ability", Everywhere,
       [](Stage& on) {
         on.Windows().ShowShopWindowAndScrollToTokens();
         on.Run(2);
         on.Tap("RobotOfTheDay/Abilities/Line 0");
       }},
      {"ShopWindow, poor", Everywhere,
       [](Stage& on) {
         BecomePoor();
         on.Windows().TryShowShopWindow();
       }},
      {"ShopQuantitySelectionWindow", Everywhere,
       [](Stage& on) { on.Windows().TryShowBoosterQuantitySelectionWindow(BoosterType::Income); }},
      {"ConfirmPurchaseWindow", Everywhere, [](Stage& on) { on.Windows().ShowShopRefreshWindow(); }},
      {"ConfirmPurchaseWindow, a booster", Everywhere,
       [](Stage& on) { on.Windows().TryShowConfirmBoosterPurchaseWindow(BoosterType::InstantTruck); }},
      {"ConfirmPurchaseWindow, a robot", Everywhere,
       [](Stage& on) { on.Windows().ShowConfirmRobotPurchaseWindow(TallRobot(), 40); }},
      {"SuccessfulPurchaseWindow", Everywhere,
       [](Stage& on) { on.Windows().TryShowSuccessfulBoosterPurchaseWindow(BoosterType::Income, 3); }},
      {"ShopChestWindow", Everywhere,
       [](Stage& on) {
         VerdalisContext::Instance().WindowManager.ShowWindow<ShopChestWindow>([&](ShopChestWindow& window) {
           window.Scope = on.Scope().shared_from_this();
           window.ChestType = "silver";
           window.Chest.Price = 40;
           window.Chest.RewardInfo = std::make_shared<const RewardInfo>(SomeReward());
         });
       }},
      {"RewardWindow, chest", Everywhere, [](Stage& on) { on.Windows().TryShowRewardWindow(SomeReward(), "look"); }},
      {"RewardWindow", Everywhere,
       [](Stage& on) {
         on.Windows().TryShowRewardWindow(SomeReward(), "look");
         on.Run(2);
         on.Tap("ChestImage");
       },
       6},
      {"RewardWindow, a robot", Everywhere,
       [](Stage& on) {
         RewardInfo reward;
         reward.RobotStates.push_back(TallRobot());
         on.Windows().TryShowRewardWindow(reward, "look");
         on.Run(2);
         on.Tap("ChestImage");
       },
       6},
      {"AdWindow", Everywhere,
       [](Stage&) {
         auto& isReachable = engine::Device::Current().Reachability;
         const auto before = std::exchange(isReachable, [] { return engine::Reachability::LocalNetwork; });
         Player<AdvertisementController>().ShowVideoAd(
             "look", [] {}, [](bool) {});
         isReachable = before;
       },
       7},
      {"RewardWindow, most", Everywhere,
       [](Stage& on) {
         on.Windows().TryShowRewardWindow(BigReward(), "look", {}, "golden", true);
         for (int i = 0; i < 20; ++i) on.Tap("SkipButton");
       }},
      {"ItemInfoWindow", Everywhere,
       [](Stage& on) { on.Windows().TryShowBoosterItemInfoWindow(BoosterType::TimeSkip); }},
      {"SaleWindow", Everywhere,
       [](Stage& on) {
         on.OpenStore();
         on.Windows().ShowSaleWindow(Player<ShopController>().Sales().front());
       }},
      {"SaleWindow, most", Everywhere,
       [](Stage& on) {
         on.OpenStore();
         SaleInfo sale = Player<ShopController>().Sales().front();
         sale.Pack = std::make_shared<const RewardInfo>(BigReward());
         on.Windows().ShowSaleWindow(sale);
       }},
      {"ShopWindow, for money", Everywhere,
       [](Stage& on) {
         on.OpenStore();
         on.Windows().TryShowShopWindow();
       }},
      {"ShopWindow, gems", Everywhere,
       [](Stage& on) {
         on.OpenStore();
         on.Windows().ShowShopWindowAndScrollToHard();
       },
       2},
      {"ShopWindow, store at work", Everywhere,
       [](Stage& on) {
         on.OpenStore();
         on.Windows().ShowShopWindowAndScrollToHard();
         on.Run(2);
         on.Tap("Content/Gems/Cards/Card 1/Buy");
       },
       0.5F},
      {"ShopWindow, special of the season", Everywhere,
       [](Stage& on) {
         on.BeginSeason();
         on.OpenStore();
         on.Windows().TryShowShopWindow();
       }},
      {"SurveyWindow", Everywhere,
       [](Stage& on) {
         on.Set("survey_address", "https://questions.example");
         on.Windows().ShowOrEnqueueSurveyWindow();
       }},
      {"MigrationInformationWindow", Everywhere, [](Stage& on) { on.Windows().ShowMigrationInformationWindow(); }, 4},

      // On the farm
      {"ConfirmBoostWindow", OnFarm, [](Stage& on) { on.AskForBooster(BoosterType::LevelSkip); }},
      {"ConfirmBoostWindow, time", OnFarm, [](Stage& on) { on.AskForBooster(BoosterType::TimeSkip); }},
      {"ConfirmBoostWindow, quest", OnFarm, [](Stage& on) { on.AskForBooster(BoosterType::QuestSkip); }},
      {"ConfirmBoostWindow, truck", OnFarm, [](Stage& on) { on.AskForBooster(BoosterType::InstantTruck); }},
      {"OfflineIncomeWindow", OnFarm,
       [](Stage&) {
         engine::Frames::SetPaused(true);
         engine::Clock::Advance(7200);
         engine::Frames::SetPaused(false);
       }},
      {"RobotInfoWindow", OnFarm, [](Stage& on) { on.Farm().WindowsHelper.ShowRobotInfoWindow(SomeRobot()); }},
      {"RobotInfoWindow, most", OnFarm,
       [](Stage& on) {
         const std::string robot = GreatRobot();
         BecomePoor();
         on.Farm().WindowsHelper.ShowRobotInfoWindow(robot);
       }},
      {"RobotInfoWindow, ability", OnFarm,
       [](Stage& on) {
         on.Farm().WindowsHelper.ShowRobotInfoWindow(Player<RobotsController>().AllStates().at(2)->Name);
         on.Run(1);
         on.Tap("Line 0");
       }},
      {"RobotInfoWindow, dismantling", OnFarm,
       [](Stage& on) {
         on.Farm().WindowsHelper.ShowRobotInfoWindow(SomeRobot());
         on.Run(1);
         on.Tap("Upgrade/Dismantle");
       }},
      {"SelectAbilityWindow", OnFarm, [](Stage& on) { on.Windows().TryShowAbilitySelectionWindow(SomeRobot()); }},
      {"RobotReplaceWindow", OnFarm,
       [](Stage& on) {
         on.Farm().WindowsHelper.AskRobotReplace(0, Player<RobotsController>().AllStates().back()->Name);
       }},
      {"RobotReplaceWindow, most", OnFarm,
       [](Stage& on) {
         on.Farm().FarmManager.RobotsManager().TryAutomateField(GreatRobot(), 0);
         on.Farm().WindowsHelper.AskRobotReplace(0, GreatRobot());
       }},
      {"DroneRewardWindow", OnFarm,
       [](Stage& on) { on.Farm().WindowsHelper.ShowDroneRewardWindow(on.Find<DroneController>("Flyers")); }},
      {"BalloonRewardWindow", OnFarm,
       [](Stage& on) { on.Farm().WindowsHelper.ShowBalloonRewardWindow(on.Find<DroneController>("Flyers")); }},
      {"LevelCompleteWindow", OnFarm,
       [](Stage& on) { on.Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(false); }},
      {"LevelCompleteWindow, last", OnFarm,
       [](Stage& on) {
         Player<GameplayController>().SetCurLevelId({2, 4});
         on.GoTo(OnFarm);
         on.Run(3);
         on.Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(false);
       }},

      // At the fair
      {"RobotFairWindow", OnFarm, [](Stage& on) { on.Farm().WindowsHelper.ShowRobotsFairWindow(); }},
      {"RobotFairWindow, chosen", OnFarm, ChooseForFair},
      {"RobotFairWindow, fight", OnFarm, [](Stage& on) { Fight(on, 100); }, 5.5F},
      {"RobotFairWindow, tomatoes", OnFarm, [](Stage& on) { Fight(on, -100); }, 8},
      {"PlayerRobotsWindow", OnFarm, [](Stage& on) { on.Farm().WindowsHelper.ShowPlayerRobotsWindow({}, {}); }},
      {"PlayerRobotsWindow, most", OnFarm,
       [](Stage& on) {
         for (int i = 0; i < 6; ++i) GreatRobot();
         on.Farm().WindowsHelper.ShowPlayerRobotsWindow(Player<RobotsController>().AllStates().front(), {});
       }},
      {"PlayerRobotsWindow, champions", OnFarm,
       [](Stage& on) {
         for (const auto& robot : Player<RobotsController>().AllStates())
           robot->FairWins = Player<RobotsController>().MaxRobotWins();
         on.Farm().WindowsHelper.ShowPlayerRobotsWindow({}, {});
       }},
      {"RobotFairWinWindow", OnFarm, [](Stage& on) { on.Farm().WindowsHelper.ShowRobotsFairWinWindow(); }},
      {"RobotFairLoseWindow", OnFarm, [](Stage& on) { on.Farm().WindowsHelper.ShowRobotsFairLoseWindow(); }},
      {"RobotFairExitWindow", OnFarm, [](Stage& on) { on.Farm().WindowsHelper.ShowRobotsFairConfirmSkipWindow(); }},

      // On the map
      {"MetaRewardWindow", OnMap,
       [](Stage& on) { on.Map().WindowsHelper.ShowOrEnqueueMetaRewardWindow(Buildings(1), "look"); }},
      {"MetaRewardWindow, most", OnMap,
       [](Stage& on) { on.Map().WindowsHelper.ShowOrEnqueueMetaRewardWindow(Buildings(6), "look"); }},
      {"RateMeWindow", OnMap,
       [](Stage& on) {
         on.Set("store_address", "https://store.example/verdalis");
         on.Map().WindowsHelper.ShowOrEnqueueRateMeWindow();
       }},
      {"DeeplinkQuestCompleteWindow", OnMap,
       [](Stage& on) {
         on.Set("sibling_game_address", "https://store.example/sibling");
         on.Map().WindowsHelper.ShowDeeplinkEndQuestWindow();
       }},
      {"StartLevelWindow", OnMap, [](Stage& on) { on.Map().WindowsHelper.ShowStartLevelWindow([] {}); }},
      {"StartLevelWindow, large chest", OnMap,
       [](Stage& on) {
         ShowStartOf(on, {0, 4});
       }},
      {"StartLevelWindow, before the shop", OnMap,
       [](Stage& on) {
         ShowStartOf(on, {0, 1});
       }},
      {"UnlockZoneWindow", OnMap,
       [](Stage& on) {
         on.Map().WindowsHelper.ShowUnlockZoneWindow({1, -1});
       }},
      {"UnlockZoneWindow, poor", OnMap,
       [](Stage& on) {
         BecomePoor();
         on.Map().WindowsHelper.ShowUnlockZoneWindow({1, -1});
       }},
      {"MergeWindow", OnMap, Merge},
      {"MergeWindow, poor", OnMap,
       [](Stage& on) {
         BecomePoor();
         Merge(on);
       }},
      {"NewOpenedFieldWindow", OnMap,
       [](Stage& on) {
         Player<GameplayController>().AddMergeRewardState({"mill", 3});
         on.Map().WindowsHelper.ShowOrEnqueueNewOpenedFieldWindow("mill", 3);
       }},
  };
}

}  // namespace

std::set<std::string> WindowNames() {
  std::set<std::string> names;
  for (const auto& file : std::filesystem::recursive_directory_iterator(engine::Files::ContentFolder() / "bundles/HD"))
    if (file.path().extension() == ".xml" && file.path().stem().string().ends_with("Window"))
      names.insert(file.path().stem());
  return names;
}

const std::vector<Sample>& Samples() {
  static const std::vector<Sample> samples = [] {
    std::vector<Sample> all = Listed();
    std::set<std::string> others = WindowNames();
    for (const Sample& each : all) others.erase(each.Name);
    for (const std::string& name : others)
      all.push_back({name, Everywhere, [name](Stage& on) { on.Windows().ShowWindow(name); }});
    return all;
  }();
  return samples;
}

Stage::Stage(const std::string& scene, engine::Vector2 screen) : GameDriver("EntryPoint", screen) {
  for (const char* each : {"store_address", "survey_address", "sibling_game_address", "privacy_address", "test_store"})
    VQ::ProjectContextResolver::DeviceStorage()->DeleteKey(each);
  RunUntil([] { return engine::Scenes::Active()->Name() == OnFarm; });
  Player<BalanceController>().HardBalanceController.AddHard(250, "look");
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(900);
  Player<BoostersController>().TryAddBooster(BoosterType::Income, 3);
  Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
  auto& robots = Player<RobotsController>();
  for (int i = 0; i < 6; ++i) robots.TryAddRobotState(robots.GenerateRobotState(1 + i % 3));
  Player<GameplayController>().SetCurLevelId({1, 0});
  GoTo(scene.empty() ? OnFarm : scene);
  if (scene != OnMap) {
    Farm().FarmManager.TryOpenFieldSoft(0);
    Player<BalanceController>().CoreSoftBalanceController.AddSoft({1, 0}, 1250);
    auto& quests = Farm().FarmManager.FarmQuestsManager();
    while (Farm().FarmInfoProvider.GetOpenFieldsNum() < 4 && quests.EndAllActiveQuests()) Run(0.1F);
    for (int field = 0; field < 2; ++field)
      Farm().FarmManager.RobotsManager().TryAutomateField(robots.AllStates()[field]->Name, field);
  } else {
    Player<MetaController>().StoreObject("bakery", 0, 4);
    for (int i = 0; i < 2; ++i) {
      Map().MetaBuildManager.TryPlaceStorageItem("bakery", 0, IsoGrid::GridToCart({i, 0}));
      Map().MetaBuildManager.TryFinishPlacing(true);
    }
    Run(3);
    Tap("CollectButton");  // it greets who comes for the first time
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
SceneScope& Stage::Scope() {
  if (engine::Scenes::Active()->Name() == OnMap) return Map();
  return Farm();
}
void Stage::Set(std::string_view setting, std::string_view value) {
  VQ::ProjectContextResolver::DeviceStorage()->SetString(setting, value);
}
void Stage::OpenStore() {
  Step();  // the game reads the clock
  VQ::ProjectContextResolver::DeviceStorage()->SetBool("test_store", true);
  engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  auto& shop = Player<ShopController>();
  shop.StartSale(shop.Sales().front().PurchaseTag, Player<TimeController>().Now());
  VQ::EngineContext::Instance().OnPause.Fire(false);  // the shop looks how long it still lasts
  Run(0.1F);
}
void Stage::BeginSeason() {
  SetTime(Player<DefsController>().GetTimedSpecialInfos().front().StartTime + VQ::TimeDelta::FromHours(60).Span);
}
void Stage::AskForBooster(BoosterType type) {
  Player<BoostersController>().TryAddBooster(type, 1);
  Farm().WindowsHelper.ConfirmBooster(type, {});
}
MapScope& Stage::Map() { return MetaStarter::Of(Find("Valley")).Scope(); }

void Stage::ShowAlone(const std::string& name) {
  const auto examples = engine::Packages::Open(engine::Files::ContentFolder() / "examples");
  RunUntil([&] { return !examples->Done.IsPending(); });
  const auto source = engine::Packages::Find<engine::Template>(name);
  if (!source) return Load(name);
  for (engine::Object* each : engine::Scenes::Active()->Roots())
    if (each->Name() != "Starter" && each->Name() != "Camera") each->SetActive(false);
  engine::Object& ground = *engine::Object::Make("Alone");
  if (source->Get<engine::Layout>()) ground.Add<engine::Canvas>()->SetKind(engine::CanvasKind::Screen);
  source->Copy(&ground, engine::CopyPlace::Own);
}
