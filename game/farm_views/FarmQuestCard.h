#pragma once

#include "game/farm_views/FieldPlacesController.h"

namespace Verdalis {

// The quest that is to be done next. It stands on the field that it opens, or where the road goes on.
class FarmQuestCard final : public FarmView {
 public:
  engine::Handle<FieldPlacesController> Fields;
  engine::Handle<engine::Object> Card, ActiveRoot, CompleteRoot, RoadPlace;
  engine::Handle<engine::Image> Icon, ProgressBar;
  engine::Handle<engine::Label> DescriptionText, ProgressText, RewardText;
  engine::Handle<engine::Button> CompleteButton;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Complete();
  void OnQuestCompleted();
  std::string FieldTypeOf(const FarmQuestState& state) const;  // empty for a quest of the whole farm
  std::string Describe(const FarmQuestState& state) const;

  std::shared_ptr<FarmQuestState> _quest;
  bool _wasComplete = false;
};

}  // namespace Verdalis
