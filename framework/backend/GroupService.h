/*
 * Offers the requests of the group service and, on top of them, a service that remembers answers.
 * It holds each group once in its cache and keeps the player's groups and the searches as lists of
 * ids, so a refreshed group shows in every list that names it. The request methods send a call and
 * fill these stores when the answer comes; the methods for cached groups only read them. After
 * Init, login events supply the country code that is put into new groups.
 */
#pragma once

#include "engine/base/Clock.h"
#include "framework/backend/GroupCache.h"
#include "framework/backend/ICloudConnector.h"
#include "framework/events/EventManager.h"

namespace VQ::Backend {

ENUM(GroupRole, OWNER, ADMIN, MEMBER, OTHER)

// What was searched for. Objects are equal whatever the order of their members.
struct GroupListKey {
  std::string Name, CountryCode;
  // Both belong to the key, so pages 1 and 2 of the same search are remembered as two lists.
  int PageNumber = 0, PageSize = 0;
  Json AdditionalSearchCriteria, SortCriteria;  // objects, or null

  Json SearchCriteria() const;  // throws when an additional one has the name of ours
  bool operator==(const GroupListKey& other) const;
};

// The requests of a group service that its caches have no part in.
class BaseGroupService : public engine::Living {
 public:
  // The backend is abstract and cannot be copied; both runners refer to the one given here, so it
  // has to outlive the service.
  explicit BaseGroupService(IBackend& backend) : _api(backend), _scriptRunner(backend) {}

  static constexpr const char* DefaultGroupType = "Clan";

  engine::Promise<JoinGroupResult> JoinGroup(const std::string& groupId) const;
  engine::Promise<GetMyGroupsResult> GetMyGroups() const;
  engine::Promise<> UpdateGroupName(const std::string& groupId, const std::string& groupName) const;
  engine::Promise<> ChangeMemberRole(const std::string& groupId, const std::string& playerId, GroupRole role) const;
  engine::Promise<> LeaveGroup(const std::string& groupId) const;
  engine::Promise<> DeleteGroup(const std::string& groupId, int64_t version) const;
  engine::Promise<> CancelGroupInvitation(const std::string& groupId, const std::string& profileId) const;
  engine::Promise<> RespondToGroupJoinRequest(const std::string& groupId, const std::string& profileId,
                                              bool accept) const;
  engine::Promise<> RemoveGroupMember(const std::string& groupId, const std::string& profileId) const;
  engine::Promise<> SetGroupOpen(const std::string& groupId, bool isOpen) const;
  engine::Promise<> UpdateGroupSummary(const std::string& groupId, int version,
                                       const CustomGroupSummary& summary) const;
  engine::Promise<CreateGroupEventEntryResponse> CreateEventEntry(const std::string& groupId,
                                                                  const std::string& eventName) const;

 protected:
  static constexpr const char* Service = "BrainCloudGroup";
  ApiCallRunner _api;

 private:
  ScriptRunner _scriptRunner;
};

// The player's groups, which are asked for once an hour, and searches among all others.
template <class TDataContainer>
class GroupServiceOf : public BaseGroupService {
 public:
  using Cache = GroupCache<TDataContainer>;
  using DataPtr = typename Cache::DataPtr;
  using BaseGroupService::BaseGroupService;

  void Init() { EventManager::Subscribe<BrainCloudLoginSuccess>(this, {this, &GroupServiceOf::OnLoggedIn}); }
  // Must name the same object and method as Init does, as these identify the subscription.
  void Reset() { EventManager::Unsubscribe<BrainCloudLoginSuccess>({this, &GroupServiceOf::OnLoggedIn}); }
  const std::optional<std::string>& CountryCode() const { return _countryCode; }  // none before the first login

  // Sends at most one request in 3600 seconds unless `invalidateCache` is set. After a request at
  // second 100, calls up to second 3700 resolve at once and leave the list as it is.
  engine::Promise<> RequestPlayerGroups(bool invalidateCache) {
    const double now = engine::Clock::SinceStart();
    if (!invalidateCache && now <= _lastPlayerGroupsRequestTime + PlayerGroupsCacheSeconds)
      return engine::Promise<>::Resolved();
    // Set before the answer is there, so that a second call meanwhile sends nothing. That call
    // resolves at once and does not wait for the first one's answer.
    const double earlier = std::exchange(_lastPlayerGroupsRequestTime, now);
    engine::Handle<GroupServiceOf> self = this;
    return _api
        .template Read<GroupsSummary>(Service, "ListGroupsWithMember",
                                      {{"profileId", _api.Backend().StoredProfileId()}})
        .Then([self](const GroupsSummary& answer) { self->_playerGroups = self->Fill(answer.groups.value()); })
        .Catch(engine::WhileLives(*this, [this, earlier, now](const engine::ExceptionPtr&) {
          // A failed request must not block the next hour, so the earlier time comes back, but
          // only if no later request has set its own. With requests at 100 and, invalidating, at
          // 200, a failure of the first leaves 200 in place.
          if (_lastPlayerGroupsRequestTime == now) _lastPlayerGroupsRequestTime = earlier;
        }));
  }
  std::vector<DataPtr> GetCachedPlayerGroups() const { return _cache.GetMultipleData(_playerGroups); }
  // Leaves the time of the last request alone, so within the hour only a request with
  // `invalidateCache` fills the list again.
  void ResetCachedPlayerGroups() { _playerGroups.clear(); }

  engine::Promise<> RequestAvailableGroups(const GroupListKey& key) {
    // The size comes before the number here, the reverse of their order in the key. A clash of
    // criteria throws out of this call directly, before anything is sent, and not through the
    // promise.
    const auto context = RequestContext::Create(key.PageSize, key.PageNumber, key.SearchCriteria(), key.SortCriteria);
    engine::Handle<GroupServiceOf> self = this;
    return _api
        .template Read<PageData<GroupSummary>>(Service, "ListGroupsPage",
                                               {{"context", JsonTextSerializer().ToJson(context)}})
        .Then([self, key](const PageData<GroupSummary>& page) {
          // Comes before the old list is touched: value() throws when results or items are absent,
          // and the list found earlier then stays.
          std::vector<std::string> ids = self->Fill(page.results.value().items.value());
          // The look-up takes the first equal key, so an older list left in place would hide the
          // new one.
          std::erase_if(self->_groupLists, [&](const auto& each) { return each.first == key; });
          self->_groupLists.emplace_back(key, std::move(ids));
        });
  }
  // None before the search was made.
  std::optional<std::vector<DataPtr>> TryGetCachedAvailableGroups(const GroupListKey& key) const {
    // An empty vector is not the same as none: the search was made, but it found nothing or its
    // groups have left the cache.
    for (const auto& [searched, ids] : _groupLists)
      if (searched == key) return _cache.GetMultipleData(ids);
    return std::nullopt;
  }
  void ResetCachedAvailableGroups() { _groupLists.clear(); }

  // The new group enters the cache but not the list of the player's groups, which is filled only
  // by an answer to RequestPlayerGroups.
  engine::Promise<> CreateGroup(const std::string& name, int minLevel, const std::string& type, bool isOpen,
                                const std::string& language, const std::string& iconId) {
    // Filled by position, so the order has to follow CustomGroupSummary. Before the first login
    // the country code is none.
    const CustomGroupSummary summary{_countryCode, minLevel, language, iconId};
    engine::Handle<GroupServiceOf> self = this;
    return _api
        .template Read<GroupSummary>(Service, "CreateGroup",
                                     {{"name", name},
                                      {"groupType", type},
                                      {"isOpenGroup", isOpen},
                                      {"summaryData", JsonTextSerializer().ToJson(summary)}})
        .Then([self](const GroupSummary& group) { self->_cache.FillFromSummary(group); });
  }
  // Asks the backend even when the group is cached. The result is the cached object itself, so
  // those who hold it from a summary see its members too.
  engine::Promise<DataPtr> RequestFullGroupInfo(const std::string& groupId) {
    engine::Handle<GroupServiceOf> self = this;
    return _api.template Read<GroupInfo<TDataContainer>>(Service, "ReadGroup", {{"groupId", groupId}})
        .Then([self](const GroupInfo<TDataContainer>& info) { return self->_cache.FillFromInfo(info); });
  }

  DataPtr TryGetCachedGroup(const std::string& groupId) const { return _cache.TryGetData(groupId); }
  // The lists of ids stay, but their look-ups leave out each group until it is filled again.
  void ClearCache() { _cache.Clear(); }

 private:
  static constexpr double PlayerGroupsCacheSeconds = 3600;

  void OnLoggedIn(const BrainCloudLoginSuccess& event) { _countryCode = event.UserInfo.countryCode; }
  // Returns the ids in the order of the answer, which thus becomes the order of the cached lists.
  std::vector<std::string> Fill(const std::vector<GroupSummary>& groups) {
    std::vector<std::string> ids;
    for (const GroupSummary& each : groups) ids.push_back(_cache.FillFromSummary(each)->GroupId);
    return ids;
  }

  Cache _cache;
  // Searched one by one, as a key has equality but neither a hash nor an order.
  std::vector<std::pair<GroupListKey, std::vector<std::string>>> _groupLists;  // ids by what was searched for
  std::vector<std::string> _playerGroups;
  // Lets the first request through at any clock value, even 0: minus infinity plus 3600 is still
  // minus infinity.
  double _lastPlayerGroupsRequestTime = -std::numeric_limits<double>::infinity();
  std::optional<std::string> _countryCode;
};
using GroupService = GroupServiceOf<StandardGroupDataContainer>;

// Keeps no answers, so each call asks the backend again.
class CustomGroupService {
 public:
  explicit CustomGroupService(IBackend& backend) : _api(backend) {}
  // None when the group has no such entity.
  engine::Promise<std::optional<GroupMetadata>> ReadGroupMetadata(const std::string& groupId,
                                                                  const std::string& entityType) const;

 private:
  ApiCallRunner _api;
};

}  // namespace VQ::Backend
