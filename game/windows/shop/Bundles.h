// What is sold for real money and holds several things: the sale and the specials.
#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "game/configs/SalesConfig.h"
#include "game/ui/View.h"

namespace Verdalis {

struct RewardInfo;
struct SceneScope;

// Hands something to the store, by the call that answers whether it took it, or says why that can't be.
void BuyForMoney(SceneScope& scope, const std::function<bool()>& handOver);
// For its button: "…" while the store is selling it.
std::string PriceOf(const PurchaseableItem& item);
std::shared_ptr<engine::Sprite> PictureOf(const ShopHardPackInfo& pack);  // one of the configuration's own

// One thing of a bundle and how many there are. A tap explains it.
class RewardView final : public GameComponent {
 public:
  struct Line {
    std::shared_ptr<engine::Sprite> Icon;
    std::string Value;  // none for what there is only once
    std::function<void()> Explain;
  };
  engine::Handle<engine::Image> RewardIcon;
  engine::Handle<engine::Label> RewardValue;
  engine::Handle<engine::Object> CounterRoot;
  engine::Handle<engine::Button> Button;
  void Describe(engine::Fields& f) override { FIELDS(f, RewardIcon, RewardValue, CounterRoot, Button) }

  void Show(Line line);

 protected:
  void WhenCreated() override;

 private:
  void Explain();
  std::function<void()> _explain;
};

class RewardViewsContainer final : public GameComponent {
 public:
  std::vector<engine::Handle<RewardView>> RewardViews;
  void Describe(engine::Fields& f) override { f("RewardViews", RewardViews); }

  void Show(std::vector<RewardView::Line> lines);
  // Three or more kinds of boosters share a line.
  static std::vector<RewardView::Line> LinesOf(const RewardInfo& reward, SceneScope& scope);
};

// The sale's price beside the one that it would have without a sale.
class BuySaleButton final : public GameComponent {
 public:
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Label> NewPrice, OldPrice, SaleText;
  void Describe(engine::Fields& f) override { FIELDS(f, Button, NewPrice, OldPrice, SaleText) }

  void Show(const SaleInfo& sale);
  // Empty where the store writes no number that can be read, or the discount leaves nothing of it.
  static std::string PriceWithoutSale(const std::string& price, double amount, int discount);
};

// A special and its button with the price.
class SpecialRewardViewsContainer final : public GameComponent {
 public:
  engine::Handle<engine::Label> BundleName, HardValue, PriceText, RobotsAmount, MetaBuildingsAmount;
  engine::Handle<RewardViewsContainer> Rewards;
  engine::Handle<engine::Button> BuyButton;
  void Describe(engine::Fields& f) override;

  void Show(const ShopSpecialInfo& special, const std::string& name, SceneScope& scope);

 protected:
  void WhenCreated() override;

 private:
  void Buy();
  ShopSpecialInfo _special;
  SceneScope* _scope = nullptr;  // which outlives the window
};

// The shop's specials. While there is one for a short time, the others are folded away.
class ShopSpecialViewController final : public View {
 public:
  std::vector<engine::Handle<SpecialRewardViewsContainer>> SpecialRewardViewsViews;
  engine::Handle<SpecialRewardViewsContainer> TimedSpecialRewardViewsView;
  engine::Handle<engine::Object> AllPacksRect, ShowMoreSprite, ShowLessSprite;
  engine::Handle<engine::Label> TimerText;
  engine::Handle<engine::Button> ShowMoreButton;
  void Describe(engine::Fields& f) override;

  void Start(SceneScope& scope);
  bool HasSpecials() const;  // that this player can buy

 protected:
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void ShowMore() { _isUnfolded = !_isUnfolded; }
  void BeginWithTimed();
  const ShopSpecialInfo* TimedSpecial() const;
  SceneScope* _scope = nullptr;
  bool _isUnfolded = false;
};

}  // namespace Verdalis
