#pragma once

#include "game/farm_views/FieldPlacesController.h"
#include "game/ui/kit/FarmQuestIconBlock.h"
#include "game/ui/kit/QuestBubbleView.h"
#include "game/ui/kit/ScrollRectController.h"

namespace Verdalis {

struct RewardInfo;

// The quest that is to be done next. It stands on the field that it opens, or where the road goes on. A tap on its icon
// tells how it is done; when it is, the reward can be taken.
class FarmQuestCard final : public FarmView {
 public:
  engine::Handle<FieldPlacesController> Fields;
  engine::Handle<ScrollRectController> Pages;
  engine::Handle<engine::Object> Card, ActiveRoot, CompleteRoot, RoadPlace;
  engine::Handle<FarmQuestIconBlock> IconBlock;
  engine::Handle<Verdalis::QuestBubbleView> QuestBubbleView;
  engine::Handle<engine::Image> ProgressBar, RewardIcon;
  std::shared_ptr<engine::Sprite> CoinSprite, GemSprite, RobotSprite;
  engine::Handle<BalanceUpdateAnimation> ProgressText;
  engine::Handle<engine::Label> DescriptionText, RewardText;
  engine::Handle<engine::Button> CompleteButton;

  void ShowIcon(FarmQuestIconBlock& icon) const;  // of the quest, here or elsewhere
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void Complete();
  void OnDescriptionShown();
  void ShowComplete(bool isComplete);
  void ShowNew();
  void Jump();
  void GoTo(const engine::Object& place);
  void ShowReward(const RewardInfo& reward);
  std::string Tell(std::string_view text, const FarmQuestState& state) const;

  std::shared_ptr<FarmQuestState> _quest;
  engine::Handle<const engine::Object> _place;  // where it stands
  bool _isComplete = false, _isCompleteShown = false;
  engine::Tween _jump;
};

}  // namespace Verdalis
