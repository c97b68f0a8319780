#include "game/state/DeepLinkController.h"

#include "framework/log/Log.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/Reports.h"

namespace Verdalis {
namespace {

// Anybody can write a link. Throws for one that promises what can't be given.
void CheckReward(const DeepLinkRewardResponse& link) {
  if (!link.Boosters) throw VQ::InvalidDeepLinkException("No boosters defined for deepLink ID: '" + link.Id + "'");
  if (link.Hard < 0 || std::ranges::any_of(*link.Boosters, [](const auto& each) { return each.second < 0; }))
    throw VQ::InvalidDeepLinkException("DeepLink ID: '" + link.Id + "' takes instead of giving");
  const auto isKnown = [](const auto& each) {
    return std::ranges::count(BoosterTypeGroups::Names, each.first, &BoosterTypeGroups::BoosterName::Type) > 0;
  };
  if (!std::ranges::all_of(*link.Boosters, isKnown))
    throw VQ::InvalidDeepLinkException("DeepLink ID: '" + link.Id + "' names boosters that don't exist");
}

}  // namespace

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
  return std::ranges::count(_appliedLinks, id) == 0 &&
         std::ranges::count(_pendingRewards, id, &DeepLinkRewardResponse::Id) == 0;
}

void DeepLinkController::HandlePendingDeepLink() {
  if (!_pendingRewards.empty())
    TellOfReward();
  else if (_pendingStartQuestLink)
    OnRequestedQuest.Fire(_pendingStartQuestLink->QuestLevelTarget);
  else
    _service.HandlePendingDeepLink();
}

void DeepLinkController::HandleDeepLinkReward(const DeepLinkRewardResponse& response) {
  ReportActivation(response);
  CheckReward(response);
  _pendingRewards.push_back(response);
  Owner().Save();
  if (_pendingRewards.size() == 1) TellOfReward();
}

void DeepLinkController::TellOfReward() {
  const DeepLinkRewardResponse& link = _pendingRewards.front();
  RewardInfo reward;
  reward.Hard = link.Hard;
  for (const auto& [type, amount] : *link.Boosters) reward.Boosters.push_back({type, amount});
  OnDeepLinkReward.Fire(reward);
}

void DeepLinkController::HandleDeepLinkStartQuest(const DeepLinkStartQuestResponse& response) {
  ReportActivation(response);
  _pendingStartQuestLink = response;
  OnRequestedQuest.Fire(response.QuestLevelTarget);
}

void DeepLinkController::ApplyDeepLinkReward() {
  std::optional<DeepLinkRewardResponse> link;
  if (!_pendingRewards.empty()) {
    link = _pendingRewards.front();
    _pendingRewards.erase(_pendingRewards.begin());
  }
  ApplyDeepLink(link);
  if (link) Reports().LogEvent(Events::Analytics::DeepLinkRewardReceivedEvent(*link));
  if (!_pendingRewards.empty()) TellOfReward();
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
  _pendingRewards.clear();
  for (VQ::XmlNode link : node.Children("waiting"))
    engine::Guarded([&] {
      auto reward = VQ::JsonTextSerializer().ToObject<DeepLinkRewardResponse>(VQ::GetAttrValue(link, "link", ""));
      CheckReward(reward);
      if (CanUseDeepLink(reward.Id)) _pendingRewards.push_back(std::move(reward));
    });
}

void DeepLinkController::Save(VQ::XmlElement element) {
  for (const std::string& id : _appliedLinks) VQ::AddKeyedChild(element, "deep_link", id);
  for (const DeepLinkRewardResponse& each : _pendingRewards)
    VQ::AddAttrValue(element.AddChild("waiting"), "link", VQ::JsonTextSerializer().ToJson(each));
}

}  // namespace Verdalis
