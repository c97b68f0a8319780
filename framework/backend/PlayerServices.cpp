/*
 * Turns calls about friends and the player's own profile into named backend operations with JSON
 * arguments. Friend requests go straight to the runner, whereas changes to the profile first pass
 * a check of login and connection. Reading another player's entity runs a script on the backend
 * instead and has no such check here.
 */
#include "framework/backend/PlayerServices.h"

namespace VQ::Backend {
namespace {

constexpr const char* Friends = "BrainCloudFriend";

}  // namespace

engine::Promise<PlayerFriends> FriendService::ListFriends(FriendPlatform platform, bool includeSummaryData) const {
  // The platform travels as the text that Print makes of it, not as a number.
  return _api.Read<PlayerFriends>(
      Friends, "ListFriends",
      {{"friendPlatform", engine::Print(platform)}, {"includeSummaryData", includeSummaryData}});
}
engine::Promise<> FriendService::AddFriends(const std::vector<std::string>& brainCloudIds) const {
  return _api.Do(Friends, "AddFriends", {{"profileIds", brainCloudIds}});
}
engine::Promise<> FriendService::RemoveFriends(const std::vector<std::string>& brainCloudIds) const {
  return _api.Do(Friends, "RemoveFriends", {{"profileIds", brainCloudIds}});
}

engine::Promise<> PlayerInfoService::DoWhenReady(const std::string& operation, const Json& arguments) const {
  // The order decides which error the caller sees. IsReady also looks at the user info, but past
  // this line that is known to be there, so the next check can fail for the connection alone.
  if (!_userInfo) return engine::Promise<>::Rejected(std::make_shared<NotLoggedInException>());
  if (!IsReady()) return engine::Promise<>::Rejected(std::make_shared<NotConnectedException>());
  return _api.Do("BrainCloudPlayerState", operation, arguments);
}

engine::Promise<> PlayerInfoService::TryChangePlayerName(const std::string& localPlayerName) const {
  // IsReady comes first because it guards the access to the user info; when it is false,
  // DoWhenReady does the refusing. The comparison is with the name last given to UpdateUserInfo,
  // as a successful change isn't stored here.
  if (IsReady() && _userInfo->playerName == localPlayerName) return engine::Promise<>::Resolved();
  return DoWhenReady("UpdateName", {{"playerName", localPlayerName}});
}
engine::Promise<> PlayerInfoService::TryChangeAvatar(const std::string& avatarId) const {
  return DoWhenReady("UpdateUserPictureUrl", {{"playerPictureUrl", avatarId}});
}
engine::Promise<> PlayerInfoService::TryUpdatePlayerAttributes(const Json& attributes) const {
  // The attributes are sent as JSON text inside the JSON arguments. With `wipeExisting` false,
  // those that aren't named stay as they are.
  return DoWhenReady("UpdateAttributes",
                     {{"attributes", JsonTextSerializer().ToJson(attributes, true)}, {"wipeExisting", false}});
}
engine::Promise<> PlayerInfoService::TryUpdateSummaryFriendData(const Json& attributes) const {
  return DoWhenReady("UpdateSummaryFriendData", {{"summaryFriendData", JsonTextSerializer().ToJson(attributes, true)}});
}

engine::Promise<GetPlayerBrainCloudEntityResponse> UserService::GetPlayerBrainCloudEntity(
    const std::string& profileId) const {
  return _scriptRunner.RunDataScript<GetPlayerBrainCloudEntityResponse>("GetPlayerBrainCloudEntity",
                                                                        GetPlayerBrainCloudEntityRequest{profileId});
}

}  // namespace VQ::Backend
