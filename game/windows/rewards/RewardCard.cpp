#include "game/windows/rewards/RewardCard.h"

#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void RewardCard::Describe(engine::Fields& f) {
  FIELDS(f, TitleText, RewardAmountText, AdText, RewardIconImage, Robot, AdButton, InfoButton)
}

void RewardCard::WhenCreated() {
  GameComponent::WhenCreated();
  InfoButton->Clicked.Add({this, &RewardCard::OnInfoClicked});
}

void RewardCard::Explain(std::function<void()> explain) {
  _explain = std::move(explain);
  InfoButton->Owner().SetActive(_explain != nullptr);
}

void RewardCard::Show(const RewardInfo& reward, const RewardPart& part) {
  const auto& sprites = Player<SpriteSetupController>();
  auto shared = sprites.SharedSpriteSetup();
  const auto show = [&](std::string title, std::string amount, std::shared_ptr<engine::Sprite> picture) {
    TitleText->SetText(std::move(title));
    RewardAmountText->SetText(std::move(amount));
    RewardIconImage->Sprite = std::move(picture);
  };
  const auto plain = [&](std::string_view title, std::string amount, SharedSpriteType picture) {
    show(Trans(title), std::move(amount), shared ? shared->GetSharedSprite(picture) : nullptr);
  };

  AdButton->Withdraw();
  Robot->Owner().SetActive(part.Type == RewardType::Robot);
  RewardIconImage->SetEnabled(part.Type != RewardType::Robot);
  switch (part.Type) {
    case RewardType::SuperBarn:
      plain("Gameplay.ItemInfoWindow.Title.SuperBarn", Trans("Gameplay.RewardWindow.Persistent"),
            SharedSpriteType::RewardIcon_SuperBarn);
      break;
    case RewardType::MetaSoft:
      plain("Gameplay.ShopWindow.MetaSoftPacks.Title", reward.MetaSoft.ToString(),
            SharedSpriteType::RewardIcon_MetaSoft);
      break;
    case RewardType::Soft:
      plain("Gameplay.ItemInfoWindow.Title.Soft", reward.Soft.ToString(), SharedSpriteType::RewardIcon_Soft);
      break;
    case RewardType::Hard:
      plain("Gameplay.ItemInfoWindow.Title.Hard", engine::Print(reward.Hard), SharedSpriteType::RewardIcon_Diamonds);
      break;
    case RewardType::MetaBuilding: {
      const MetaBuildingInfo& building = reward.MetaBuildings.at(part.Index);
      auto buildings = sprites.MetaObjectsSetup();
      show(Trans(engine::Format("Gameplay.Meta.FieldNames.{0}.level{1}", building.Type, building.Level)),
           engine::Format("x{0}", building.Amount),
           buildings ? buildings->GetCardIcon(building.Type, building.Level) : nullptr);
      break;
    }
    case RewardType::Booster: {
      const BoosterRewardInfo& booster = reward.Boosters.at(part.Index);
      show(Trans("Gameplay.Boosters." + engine::Print(booster.Type)), engine::Format("x{0}", booster.Amount),
           shared ? shared->GetBoosterRewardSprite(booster.Type) : nullptr);
      break;
    }
    case RewardType::Robot: {
      const RobotState& robot = *reward.RobotStates.at(part.Index);
      TitleText->SetText(robot.Name);
      RewardAmountText->SetText(Player<RobotsController>().IsMaxedLevel(robot.Level)
                                    ? Trans("Gameplay.RobotCard.MaxLevel")
                                    : TransFormat("Common.LevelTitle", robot.Level));
      Dress(*Robot, robot);
      break;
    }
  }
}

void RewardCard::OfferAd(const std::string& source, std::string text, std::function<void()> pay,
                         std::function<void()> show) {
  AdText->SetText(std::move(text));
  AdButton->Offer(source, std::move(pay), [show = std::move(show)](bool isRewarded) {
    if (isRewarded) show();
  });
}

}  // namespace Verdalis
