#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "engine/controls/Performers.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

struct RobotState;

// The robot himself, or the picture of whatever else it is.
void ShowGoods(engine::Image& image, std::shared_ptr<engine::Sprite> picture, engine::FigureGraphic& figure,
               const RobotState* robot);

// Something that the shop has: its name, its picture or the robot itself, and the button with its price.
class ShopCard final : public GameComponent {
 public:
  struct Offer {
    std::string Title = {};
    std::shared_ptr<engine::Sprite> Picture = {};
    std::string Price = {};
    std::function<void()> Buy = {};
    std::shared_ptr<const RobotState> Robot = {};
    bool CanBuy = true, IsTooDear = false, IsBought = false, IsForMoney = false;
    bool IsExplained = false;  // by a window, which also opens for who can't buy it
  };

  void Show(Offer offer);
  static void ShowAll(const std::vector<engine::Handle<ShopCard>>& cards, std::vector<Offer> offers);
  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void BuyIt();

  engine::Handle<engine::Label> Title, PriceText;
  engine::Handle<engine::Image> Picture;
  engine::Handle<engine::Button> Buy;
  engine::Handle<engine::Object> Coin, BoughtMark;
  engine::Handle<engine::FigureGraphic> Robot;
  std::function<void()> _buy;
};

}  // namespace Verdalis
