#include "game/state/BalanceController.h"
#include "game/state/BaseStateController.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/state/RobotsController.h"
#include "game/windows/shop/ShopWindow.h"
#include "game/world_map/IsoGrid.h"
#include "tools/look/Samples.h"

namespace Verdalis {
namespace {

// What the player pays with, and what he gets for it.
struct Possessions {
  std::string Money, Goods;
  bool operator==(const Possessions&) const = default;

  static Possessions Now() {
    const auto& balance = Player<BalanceController>();
    const auto& meta = Player<MetaController>();
    const auto& shop = Player<ShopController>().GetRobotsState();
    std::string goods;
    const auto add = [&](const auto&... values) { ((goods += engine::Print(values) + " "), ...); };
    for (const auto& each : BoosterTypeGroups::Names) add(Player<BoostersController>().GetBoosterAmount(each.Type));
    for (const auto& each : Player<RobotsController>().AllStates()) add(each->Name, each->Level);
    for (const auto& each : shop.RobotsOnSale) add(each->Name);
    for (const std::string& each : shop.PurchasedRobots) add(each);
    for (const auto& each : meta.PlacedObjectStates()) add(each->Type, each->Level);
    add(meta.GetStoredObjectAmount("bakery", 0), meta.GetZoneStatus({1, -1}));
    add(Player<PurchasesController>().HadIap());
    return {engine::Format("{0} {1}", balance.HardBalanceController.Hard(),
                           balance.MetaBalanceController.MetaSoft().ToString()),
            goods};
  }
};

std::ostream& operator<<(std::ostream& out, const Possessions& each) {
  return out << each.Money << " | " << each.Goods;
}

// Writes down what is in each save: what the player has if the game is killed after it.
class Witness final : public BaseStateController {
 public:
  using BaseStateController::BaseStateController;
  std::vector<Possessions> Saved;
  void Save(VQ::XmlElement) override { Saved.push_back(Possessions::Now()); }
};

struct Purchase {
  const char* Name;
  const char* Scene;
  std::function<void(Stage&)> Prepare;
  std::function<void(Stage&)> Pay;
};

void PrintTo(const Purchase& purchase, std::ostream* out) { *out << purchase.Name; }

void Click(Stage& on, const char* button) { on.Find<engine::Button>(button).Click(); }

const Purchase Purchases[] = {
    {"Boosters", "Farm_Earth",
     [](Stage& on) { on.Windows().TryShowBoosterQuantitySelectionWindow(BoosterType::Income); },
     [](Stage& on) { Click(on, "BuyButton"); }},
    {"Robot", "Farm_Earth",
     [](Stage& on) {
       on.Windows().TryShowShopWindow();
       on.Step();
       Click(on, "Content/Robots/Cards/Card 0/Buy");
     },
     [](Stage& on) { Click(on, "ConfirmPurchaseButton"); }},
    {"OtherRobots", "Farm_Earth",
     [](Stage& on) {
       on.Windows().TryShowShopWindow();
       on.Step();
       on.Windows().ShowShopRefreshWindow();
     },
     [](Stage& on) { Click(on, "ConfirmPurchaseButton"); }},
    {"Tokens", "WorldMap",
     [](Stage& on) {
       on.Windows().TryShowConfirmMetaSoftPackPurchaseWindow(Player<DefsController>().GetShopMetaPackInfos().front(),
                                                             nullptr);
     },
     [](Stage& on) { Click(on, "ConfirmPurchaseButton"); }},
    {"GemsForMoney", "WorldMap", [](Stage& on) { on.OpenStore(); },
     [](Stage& on) { on.Scope().ShopManager.TryBuyHardPack(Player<DefsController>().GetShopHardPackInfos().front()); }},
    {"RobotLevel", "Farm_Earth",
     [](Stage& on) {
       on.Farm().WindowsHelper.ShowRobotInfoWindow(Player<RobotsController>().AllStates().front()->Name);
     },
     [](Stage& on) { Click(on, "Upgrade/Button"); }},
    {"Land", "WorldMap",
     [](Stage& on) {
       on.Map().WindowsHelper.ShowUnlockZoneWindow({1, -1});
     },
     [](Stage& on) { Click(on, "BuyZoneButton"); }},
    {"Merge", "WorldMap",
     [](Stage& on) {
       const auto& placed = Player<MetaController>().PlacedObjectStates();
       on.Map().MetaBuildManager.TrySelect(placed.at(0)->Id);
       on.Map().MetaBuildManager.TryPlaceSelectedObject(IsoGrid::GridToCart(placed.at(1)->Coords));
       on.Map().WindowsHelper.ShowMergeWindow();
     },
     [](Stage& on) { Click(on, "BuyFieldButton"); }},
};

struct PurchasesTest : testing::TestWithParam<Purchase> {};

TEST_P(PurchasesTest, ASaveHasTheMoneyOrTheGoods) {
  Stage play(GetParam().Scene, {540, 960});
  GetParam().Prepare(play);
  play.Run(1);
  auto witness = std::make_unique<Witness>(GameState::Instance());
  std::vector<Possessions>& saved = witness->Saved;
  GameState::Instance().AddController("witness", std::move(witness));
  const Possessions before = Possessions::Now();

  GetParam().Pay(play);
  play.Run(1.5F);  // a store takes its time
  const Possessions after = Possessions::Now();
  EXPECT_NE(after.Money, before.Money);
  const bool isExchange = GetParam().Name == std::string_view("Tokens");
  EXPECT_EQ(after.Goods == before.Goods, isExchange);
  EXPECT_THAT(saved, testing::Each(testing::AnyOf(before, after)));
  GameState::Instance().Reload();
  EXPECT_EQ(Possessions::Now(), after) << "the purchase was not saved";
  TakeErrors();
}

INSTANTIATE_TEST_SUITE_P(, PurchasesTest, testing::ValuesIn(Purchases),
                         [](const auto& each) { return each.param.Name; });

}  // namespace
}  // namespace Verdalis
