// What no screen has now: sections of the shop, and controls for upgrades and rewards.
#include "engine/files/Files.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/state/BalanceController.h"
#include "game/ui/NumberTexts.h"
#include "game/windows/UpgradeControls.h"
#include "game/windows/shop/PackSections.h"
#include "game/windows/shop/PurchaseWindows.h"
#include "tools/look/Samples.h"

namespace Verdalis {
namespace {

engine::Object& Make(Driver& play, engine::Object& below, const std::string& content) {
  const auto folder = play.Folder() / "spare";
  std::filesystem::create_directories(folder);
  engine::Files::Write(folder / "Spare.xml", content);
  const auto package = engine::Packages::Open(folder);
  play.RunUntil([&] { return !package->Done.IsPending(); });
  engine::Object* made = engine::Packages::Find<engine::Template>("Spare")->Copy(&below);
  play.Step();
  return *made;
}
std::string TextOf(const engine::Handle<engine::Label>& label) { return label->Text(); }

TEST(PackSections, SellCoinsAndShowChests) {
  Stage play("Farm_Earth", {540, 960});
  auto& defs = Player<DefsController>();
  const_cast<std::vector<ShopSoftPackInfo>&>(defs.GetShopSoftPackInfos()) = {{VQ::TimeDelta::FromHours(2), 30},
                                                                             {VQ::TimeDelta::FromHours(1), 20}};
  engine::Object& canvas = *engine::Object::Make("Sections");
  canvas.Add<engine::Canvas>()->SetKind(engine::CanvasKind::Screen);
  engine::Object& section = Make(play, canvas, R"(<object>
      <ShopSoftPackViewsController name="Coins" SoftPackViews="./*"> <ShopCard template="ShopItem" name="Card" repeat="3"/> </ShopSoftPackViewsController>
      <ShopChestViewsController name="Chests" ChestViews="./*"> <ShopCard template="ShopItem" name="Card" repeat="1"/> </ShopChestViewsController>
    </object>)");
  auto& coins = *section.GetBelow<ShopSoftPackViewsController>();
  coins.Start(play.Scope());
  section.GetBelow<ShopChestViewsController>()->Start(play.Scope());
  engine::Changes::Note();
  play.Step();
  EXPECT_FALSE(coins.SoftPackViews[2]->Owner().IsActive());
  const auto& price = *coins.SoftPackViews[0]->Owner().Find("Buy/Price/Text")->Get<engine::Label>();
  EXPECT_EQ(price.Text(), "20") << "the shorter time first";

  const SoftCurrency value = play.Scope().FarmInfoProvider.GetTimeWarpMoney(VQ::TimeDelta::FromHours(1), false, true);
  coins.SoftPackViews[0]->Owner().Find("Buy")->Get<engine::Button>()->Click();
  play.Run(1);
  const SoftCurrency before = play.Scope().FarmInfoProvider.CurSoft();
  play.Find<engine::Button>("ConfirmPurchaseButton").Click();
  EXPECT_EQ(play.Scope().FarmInfoProvider.CurSoft(), before + value);
}

TEST(UpgradeControls, SayWhatTheyOfferAndWhatWasChosen) {
  GameDriver play;
  engine::Object& top = Make(play, play.MakeStage().Owner(), R"(<object size="400, 100">
      <BuyUpgradeButton name="Upgrade" size="100, 100" LevelsNumberText="Levels" UpgradePriceText="Price">
        <Image/> <Button/> <Label name="Levels"/> <Label name="Price"/>
      </BuyUpgradeButton>
      <MultiplierChoice name="Choice" Multipliers="Buttons/*" SelectedIcon="Mark">
        <object name="Mark"/>
        <object name="Buttons">
          <MultiplierButton name="One" MultValue="1" MultText="Text" SelectPos="Place" size="10, 10"> <Image/> <Button/> <Label name="Text"/> <object name="Place"/> </MultiplierButton>
          <MultiplierButton name="Most" MultValue="-1" MultText="Text" SelectPos="Place" size="10, 10"> <Image/> <Button/> <Label name="Text"/> <object name="Place"/> </MultiplierButton>
        </object>
      </MultiplierChoice>
      <AdBoosterCheckpointView name="Checkpoint" RewardText="Text" size="10, 10"> <Label name="Text"/> </AdBoosterCheckpointView>
      <QuestRewardBlock name="Reward" Counter="Text" size="10, 10"> <Label name="Text"/> </QuestRewardBlock>
      <NumericIndicator name="Number" Text="Text" size="10, 10"> <Label name="Text"/> </NumericIndicator>
    </object>)");

  auto& upgrade = *top.GetBelow<BuyUpgradeButton>();
  int bought = 0;
  for (bool isActive : {false, true}) {
    upgrade.RefreshInfo(5, 1500, isActive, [&] { ++bought; });
    upgrade.Get<engine::Button>()->Click();
    EXPECT_EQ(upgrade.UpgradePriceText->Color == engine::Color(), isActive);
  }
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(TextOf(upgrade.LevelsNumberText), "x5");
  EXPECT_EQ(TextOf(upgrade.UpgradePriceText), SoftCurrency(1500).ToString());

  auto& choice = *top.GetBelow<MultiplierChoice>();
  std::vector<int> chosen;
  choice.Init([&](int value) { chosen.push_back(value); });
  EXPECT_EQ(TextOf(choice.Multipliers[1]->MultText), "max");
  for (size_t each : {0, 1, 1}) choice.Multipliers[each]->Get<engine::Button>()->Click();
  EXPECT_THAT(chosen, testing::ElementsAre(-1));
  EXPECT_EQ(choice.CurMult(), -1);
  EXPECT_EQ(choice.SelectedIcon->Parent(), choice.Multipliers[1]->SelectPos.Get());

  auto& checkpoint = *top.GetBelow<AdBoosterCheckpointView>();
  checkpoint.Init(VQ::TimeDelta::FromMin(5), 70, 0.75F);
  EXPECT_FLOAT_EQ(checkpoint.Owner().LocalPosition().X, 100);
  EXPECT_EQ(TextOf(checkpoint.RewardText), "70");

  auto& reward = *top.GetBelow<QuestRewardBlock>();
  EXPECT_FALSE(reward.TryShow(0));
  EXPECT_FALSE(reward.Owner().IsActive());
  EXPECT_TRUE(reward.TryShow(3));
  EXPECT_EQ(TextOf(reward.Counter), "x3");
  EXPECT_TRUE(reward.TryShow(SoftCurrency(40)));
  EXPECT_EQ(TextOf(reward.Counter), "40");

  auto& indicator = *top.GetBelow<NumericIndicator>();
  indicator.Refresh(0);
  EXPECT_FALSE(indicator.Owner().IsActive());
  indicator.Refresh(12);
  EXPECT_TRUE(indicator.Owner().IsActive());
  EXPECT_EQ(TextOf(indicator.Text), "12");
}

TEST(LevelProgressBar, FollowsTheQuestsAndGivesWayToTheShop) {
  Stage play("Farm_Earth", {540, 960});
  engine::Object& canvas = *engine::Object::Make("Hud");
  canvas.Add<engine::Canvas>()->SetKind(engine::CanvasKind::Screen);
  const auto& bar =
      *Make(play, canvas,
            R"(<LevelProgressBar Root="Root" LevelText="Root/Level" ProgressText="Root/Share" ProgressBar="Root/Bar">
      <object name="Root">
        <Label name="Level"/> <Label name="Share"/>
        <ProgressBar name="Bar" Foreground="Fill"> <Image name="Fill"/> </ProgressBar>
      </object>
    </LevelProgressBar>)")
           .Get<LevelProgressBar>();
  const FarmInfoProvider& info = play.Farm().FarmInfoProvider;
  const auto expectShare = [&] {
    const float share = static_cast<float>(info.GetEndedQuestsNum()) / static_cast<float>(info.GetQuestsNum());
    EXPECT_FLOAT_EQ(bar.ProgressBar->Progress(), share);
    EXPECT_EQ(TextOf(bar.ProgressText), PrintFixed(share * 100, 0) + "%");
  };
  EXPECT_EQ(TextOf(bar.LevelText), engine::Print(info.LevelId().GlobalIndex() + 1));
  expectShare();
  const int ended = info.GetEndedQuestsNum();
  FarmQuestsManager& quests = play.Farm().FarmManager.FarmQuestsManager();
  quests.CompleteAllActiveQuests();
  EXPECT_TRUE(quests.TryEndQuest(info.GetCurrentQuest()->QuestIndex, true, nullptr));
  play.Step();
  EXPECT_GT(info.GetEndedQuestsNum(), ended);
  expectShare();

  play.Windows().TryShowShopWindow();
  play.Run(1);
  EXPECT_FALSE(bar.Root->IsActive());
  play.PressBack();
  play.Run(1);
  EXPECT_TRUE(bar.Root->IsActive());
}

}  // namespace
}  // namespace Verdalis
