#pragma once

#include "framework/deep_links/DeepLinkService.h"
#include "game/records/RewardInfo.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

ENUM(DeepLinkType, Unknown, Reward, StartDeeplinkQuest)

struct DeepLinkRewardResponse : VQ::BaseDeepLinkResponse<DeepLinkType> {
  int Hard = 0;
  std::optional<engine::OrderedMap<BoosterType, int>> Boosters;  // must be there
  void Describe(engine::Fields& f);
};
struct DeepLinkStartQuestResponse : VQ::BaseDeepLinkResponse<DeepLinkType> {
  int QuestLevelTarget = 0;  // the level number to be reached
  void Describe(engine::Fields& f);
};

// What links from outside bring the player: rewards, and quests for the world map. Each link counts once. What came
// waits here until a scene has shown it and says so; rewards do so one after the other, and are kept with the game.
class DeepLinkController final : public BaseStateController {
 public:
  explicit DeepLinkController(IGameState& owner);

  VQ::EventBus<RewardInfo> OnDeepLinkReward;
  VQ::EventBus<int> OnRequestedQuest;

  bool CanUseDeepLink(std::string_view id) const;  // it neither has been applied nor waits
  void HandlePendingDeepLink();                    // tells again what waits
  const std::string& NextRewardId() const { return _pendingRewards.front().Id; }  // whose turn it is
  void ApplyDeepLinkReward();                                                     // the player has got it
  void ApplyDeeplinkQuestResponse();                                              // the world map has taken the quest

  void Init() override { _service.Init(); }
  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;
  void Reset() override { _service.Reset(); }

 private:
  void HandleDeepLinkReward(const DeepLinkRewardResponse& response);
  void TellOfReward();
  void HandleDeepLinkStartQuest(const DeepLinkStartQuestResponse& response);
  template <class Link>
  void ApplyDeepLink(const std::optional<Link>& link);
  static void ReportActivation(const VQ::BaseDeepLinkResponse<DeepLinkType>& link);

  std::vector<std::string> _appliedLinks;  // their ids
  VQ::DeepLinkService<DeepLinkType> _service;
  std::vector<DeepLinkRewardResponse> _pendingRewards;
  std::optional<DeepLinkStartQuestResponse> _pendingStartQuestLink;
};

}  // namespace Verdalis
