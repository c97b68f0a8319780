/*
 * Declares the services for friends, the player's own profile and other players' data. Only the
 * profile service has state of its own: the user info, which its owner must supply through
 * UpdateUserInfo before a change can be sent.
 */
#pragma once

#include "framework/backend/ApiCallRunner.h"

namespace VQ::Backend {

// ListFriends sends these as printed text, so renaming one can change the request.
ENUM(FriendPlatform, All, brainCloud, Facebook)

class FriendService {
 public:
  explicit FriendService(IBackend& backend) : _api(backend) {}

  engine::Promise<PlayerFriends> ListFriends(FriendPlatform platform, bool includeSummaryData) const;
  engine::Promise<> AddFriends(const std::vector<std::string>& brainCloudIds) const;
  engine::Promise<> RemoveFriends(const std::vector<std::string>& brainCloudIds) const;

 private:
  ApiCallRunner _api;
};

// What others see of the player. Refused without a request unless he is logged in and connected.
class PlayerInfoService {
 public:
  explicit PlayerInfoService(IBackend& backend) : _api(backend) {}

  // Worked out anew at every call, so a lost connection counts at once even though the user info
  // is still held.
  bool IsReady() const { return _userInfo && _api.Backend().IsAuthenticated(); }
  // Passing none makes the service refuse changes again, as before the login.
  void UpdateUserInfo(std::optional<UserInfo> userInfo) { _userInfo = std::move(userInfo); }

  engine::Promise<> TryChangePlayerName(const std::string& localPlayerName) const;
  engine::Promise<> TryChangeAvatar(const std::string& avatarId) const;
  engine::Promise<> TryUpdatePlayerAttributes(const Json& attributes) const;
  engine::Promise<> TryUpdateSummaryFriendData(const Json& attributes) const;

 private:
  // All four changes go through here, so a new one should too, or it would skip the check.
  engine::Promise<> DoWhenReady(const std::string& operation, const Json& arguments) const;

  ApiCallRunner _api;
  std::optional<UserInfo> _userInfo;
};

class UserService {
 public:
  explicit UserService(IBackend& backend) : _scriptRunner(backend) {}
  engine::Promise<GetPlayerBrainCloudEntityResponse> GetPlayerBrainCloudEntity(const std::string& profileId) const;

 private:
  ScriptRunner _scriptRunner;
};

}  // namespace VQ::Backend
