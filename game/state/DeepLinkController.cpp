#include "game/state/DeepLinkController.h"

#include "framework/log/Log.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/Reports.h"

namespace Verdalis {

void DeepLinkRewardResponse::Describe(engine::Fields& f) {
  BaseDeepLinkResponse::Describe(f);
  f("Hard", Hard);
  f("Boosters", Boosters);
}

void DeepLinkStartQuestResponse::Describe(engine::Fields& f) {
  BaseDeepLinkResponse::Describe(f);
  f("QuestLevelTarget", QuestLevelTarget);
}

DeepLinkController::DeepLinkController(IGameState& owner)
    : BaseStateController(owner), _service([this](const std::string& id) { return CanUseDeepLink(id); }) {
  _service.RegisterDeepLinkType<DeepLinkRewardResponse>(
      DeepLinkType::Reward, [this](const auto& response) { HandleDeepLinkReward(response); }, false);
  _service.RegisterDeepLinkType<DeepLinkStartQuestResponse>(
      DeepLinkType::StartDeeplinkQuest, [this](const auto& response) { HandleDeepLinkStartQuest(response); }, false);
}

bool DeepLinkController::CanUseDeepLink(std::string_view id) const {
  return std::ranges::count(_appliedLinks, id) == 0;
}

void DeepLinkController::HandlePendingDeepLink() {
  if (_pendingRewardDeepLink)
    OnDeepLinkReward.Fire(_pendingReward);
  else if (_pendingStartQuestLink)
    OnRequestedQuest.Fire(_pendingStartQuestLink->QuestLevelTarget);
  else
    _service.HandlePendingDeepLink();
}

void DeepLinkController::HandleDeepLinkReward(const DeepLinkRewardResponse& response) {
  ReportActivation(response);
  if (!response.Boosters)
    throw VQ::InvalidDeepLinkException("No boosters defined for deepLink ID: '" + response.Id + "'");
  RewardInfo reward;
  reward.Hard = response.Hard;
  for (const auto& [type, amount] : *response.Boosters) reward.Boosters.push_back({type, amount});
  if (reward.Hard < 0 || std::ranges::any_of(reward.Boosters, [](const auto& each) { return each.Amount < 0; }))
    throw VQ::InvalidDeepLinkException("DeepLink ID: '" + response.Id + "' takes instead of giving");
  _pendingReward = std::move(reward);
  _pendingRewardDeepLink = response;
  OnDeepLinkReward.Fire(_pendingReward);
}

void DeepLinkController::HandleDeepLinkStartQuest(const DeepLinkStartQuestResponse& response) {
  ReportActivation(response);
  _pendingStartQuestLink = response;
  OnRequestedQuest.Fire(response.QuestLevelTarget);
}

void DeepLinkController::ApplyDeepLinkReward() {
  ApplyDeepLink(_pendingRewardDeepLink);
  if (!_pendingRewardDeepLink) return;
  Reports().LogEvent(Events::Analytics::DeepLinkRewardReceivedEvent(*_pendingRewardDeepLink));
  _pendingReward = {};
  _pendingRewardDeepLink.reset();
}

void DeepLinkController::ApplyDeeplinkQuestResponse() {
  ApplyDeepLink(_pendingStartQuestLink);
  if (!_pendingStartQuestLink) return;
  Reports().LogEvent(Events::Analytics::DeepLinkQuestStartEvent(*_pendingStartQuestLink));
  _pendingStartQuestLink.reset();
}

template <class Link>
void DeepLinkController::ApplyDeepLink(const std::optional<Link>& link) {
  if (!link) {
    VQ::Log::TraceError(VQ::LogTag::DeepLink, "DeepLinkController.ApplyDeepLink: no pending deepLinks");
    return;
  }
  if (CanUseDeepLink(link->Id)) {
    _appliedLinks.push_back(link->Id);
    Owner().Save();
  } else {
    VQ::Log::TraceErrorFormat(VQ::LogTag::DeepLink, "DeepLinkController.ApplyDeepLink: deepLink '{0}' already recorded",
                              link->Id);
  }
  _service.ApplyDeepLink(link->Id);
}

void DeepLinkController::ReportActivation(const VQ::BaseDeepLinkResponse<DeepLinkType>& link) {
  Reports().LogEvent(Events::Analytics::DeepLinkActivatedEvent(link.Type, link.Id));
}

void DeepLinkController::Load(VQ::XmlNode node) {
  _appliedLinks.clear();
  for (VQ::XmlNode link : node.Children("deep_link"))
    if (std::string id = VQ::GetAttrValue(link, "name", ""); !id.empty()) _appliedLinks.push_back(id);
}

void DeepLinkController::Save(VQ::XmlElement element) {
  for (const std::string& id : _appliedLinks) VQ::AddKeyedChild(element, "deep_link", id);
}

}  // namespace Verdalis
