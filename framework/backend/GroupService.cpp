/*
 * Turns group operations into named backend calls with JSON arguments, and defines how a search
 * key becomes criteria and when two keys are equal. Requests with a typed answer go through Read,
 * those without a value through Do; event entries go through a script and metadata through a
 * custom entity page. Nothing here touches the group cache, so a name or role changed this way
 * does not by itself change a cached group.
 */
#include "framework/backend/GroupService.h"

namespace VQ::Backend {
namespace {

// As a pattern that means just these characters.
std::string Escaped(const std::string& text) {
  std::string pattern;
  for (char each : text) {
    // The raw string lists the characters that have a meaning in a regular expression. "a.b"
    // becomes "a\.b", which no longer matches "axb".
    if (std::string_view(R"(\^$.|?*+()[]{}-)").find(each) != std::string_view::npos) pattern += '\\';
    pattern += each;
  }
  return pattern;
}

// An nlohmann::json object sorts its members by key, so {"a":1,"b":2} and {"b":2,"a":1} compare
// equal after this. Arrays keep their order, and null still differs from an empty object.
nlohmann::json WithoutOrder(const Json& object) { return nlohmann::json::parse(object.dump()); }

}  // namespace

Json GroupListKey::SearchCriteria() const {
  Json criteria = Json::object();
  // Finds the text anywhere in a name and in any case: "Fox" gives the pattern ".*Fox.*" with the
  // option "i". An empty Name sets no condition.
  if (!Name.empty()) criteria["name"] = {{"$regex", ".*" + Escaped(Name) + ".*"}, {"$options", "i"}};
  if (!CountryCode.empty()) criteria["summaryData.countryCode"] = CountryCode;
  for (const auto& [name, value] : AdditionalSearchCriteria.items()) {
    // Overwriting would silently drop the condition set above. The clash arises only when ours was
    // really set: with an empty Name, an additional "name" is accepted.
    if (criteria.contains(name)) throw engine::Exception("There is a search criterion already: " + name);
    criteria[name] = value;
  }
  return criteria;
}

bool GroupListKey::operator==(const GroupListKey& other) const {
  // The plain fields come first, so that the JSON is printed and parsed again only for keys that
  // agree in all of them.
  return std::tie(Name, CountryCode, PageNumber, PageSize) ==
             std::tie(other.Name, other.CountryCode, other.PageNumber, other.PageSize) &&
         WithoutOrder(AdditionalSearchCriteria) == WithoutOrder(other.AdditionalSearchCriteria) &&
         WithoutOrder(SortCriteria) == WithoutOrder(other.SortCriteria);
}

engine::Promise<JoinGroupResult> BaseGroupService::JoinGroup(const std::string& groupId) const {
  return _api.Read<JoinGroupResult>(Service, "JoinGroup", {{"groupId", groupId}});
}
engine::Promise<GetMyGroupsResult> BaseGroupService::GetMyGroups() const {
  return _api.Read<GetMyGroupsResult>(Service, "GetMyGroups", {});
}
engine::Promise<> BaseGroupService::UpdateGroupName(const std::string& groupId, const std::string& groupName) const {
  return _api.Do(Service, "UpdateGroupName", {{"groupId", groupId}, {"name", groupName}});
}
engine::Promise<> BaseGroupService::ChangeMemberRole(const std::string& groupId, const std::string& playerId,
                                                     GroupRole role) const {
  return _api.Do(Service, "UpdateGroupMember",
                 {{"groupId", groupId}, {"profileId", playerId}, {"role", engine::Print(role)}, {"attributes", ""}});
}
engine::Promise<> BaseGroupService::LeaveGroup(const std::string& groupId) const {
  return _api.Do(Service, "LeaveGroup", {{"groupId", groupId}});
}
engine::Promise<> BaseGroupService::DeleteGroup(const std::string& groupId, int64_t version) const {
  // The caller brings the version. In a cached group it is known only once HasInfo is set; before
  // that it is 0.
  return _api.Do(Service, "DeleteGroup", {{"groupId", groupId}, {"version", version}});
}
engine::Promise<> BaseGroupService::CancelGroupInvitation(const std::string& groupId,
                                                          const std::string& profileId) const {
  return _api.Do(Service, "CancelGroupInvitation", {{"groupId", groupId}, {"profileId", profileId}});
}
engine::Promise<> BaseGroupService::RespondToGroupJoinRequest(const std::string& groupId, const std::string& profileId,
                                                              bool accept) const {
  Json arguments = {{"groupId", groupId}, {"profileId", profileId}};
  // Only an approval carries a role, so an accepted player joins as MEMBER; a rejection sends just
  // the two ids.
  if (accept) arguments["role"] = engine::Print(GroupRole::MEMBER);
  return _api.Do(Service, accept ? "ApproveGroupJoinRequest" : "RejectGroupJoinRequest", arguments);
}
engine::Promise<> BaseGroupService::RemoveGroupMember(const std::string& groupId, const std::string& profileId) const {
  return _api.Do(Service, "RemoveGroupMember", {{"groupId", groupId}, {"profileId", profileId}});
}
engine::Promise<> BaseGroupService::SetGroupOpen(const std::string& groupId, bool isOpen) const {
  return _api.Do(Service, "SetGroupOpen", {{"groupId", groupId}, {"isOpenGroup", isOpen}});
}
engine::Promise<> BaseGroupService::UpdateGroupSummary(const std::string& groupId, int version,
                                                       const CustomGroupSummary& summary) const {
  return _api.Do(Service, "UpdateGroupSummaryData",
                 {{"groupId", groupId}, {"version", version}, {"summaryData", JsonTextSerializer().ToJson(summary)}});
}
engine::Promise<CreateGroupEventEntryResponse> BaseGroupService::CreateEventEntry(const std::string& groupId,
                                                                                  const std::string& eventName) const {
  return _scriptRunner.RunDataScript<CreateGroupEventEntryResponse>("clanevent/CreateGroupEventEntry",
                                                                    CreateGroupEventEntryRequest{groupId, eventName});
}

engine::Promise<std::optional<GroupMetadata>> CustomGroupService::ReadGroupMetadata(
    const std::string& groupId, const std::string& entityType) const {
  using Page = PageData<CustomEntity<GroupMetadata>>;
  // A page of one entry is enough, since only the first is used below. The filter looks at the
  // group id inside the entity's data, and no sort order is given.
  const auto context = RequestContext::Create(1, 1, {{"data.group_id", groupId}}, nullptr);
  return _api
      .Call<DataResponse<Page>>("BrainCloudCustomEntity", "GetEntityPage",
                                {{"entityType", entityType}, {"context", JsonTextSerializer().ToJson(context)}})
      .Then([](const DataResponse<Page>& answer) -> std::optional<GroupMetadata> {
        // Each level may be absent, so it is tested before the next one is opened. Missing data,
        // missing results, a missing list and an empty list all give none instead of a failure.
        if (!answer.data || !answer.data->results || !answer.data->results->items ||
            answer.data->results->items->empty())
          return std::nullopt;
        return answer.data->results->items->front().data;
      });
}

}  // namespace VQ::Backend
