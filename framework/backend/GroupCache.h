/*
 * Keeps one shared object per group id and writes newer answers of the backend into it, so that
 * whoever holds a pointer sees the update. A summary fills the first part of the fields; a full
 * read takes the same path and then adds members, pending members, version and data. Look-ups do
 * not create entries.
 */
#pragma once

#include "framework/backend/BackendData.h"

namespace VQ::Backend {

// What is known of a group.
template <class TDataContainer>
struct GroupData {
  std::string GroupType, GroupId;
  bool IsOpenGroup = false;
  int RequestingPendingMemberCount = 0, InvitedPendingMemberCount = 0;
  std::string OwnerId, Name;
  int MemberCount = 0;
  CustomGroupSummary SummaryData;
  // From here on only once the whole group was read
  int64_t Version = 0;
  engine::OrderedMap<std::string, Member> Members;  // by profile id
  engine::OrderedMap<std::string, PendingMember> PendingMembers;
  TDataContainer Data{};
  // The fills set these and do not take them back: HasInfo stays true when a mere summary follows
  // a full read.
  bool HasSummary = false, HasInfo = false;

  void Describe(engine::Fields& f) {
    FIELDS(f, GroupType, GroupId, IsOpenGroup, RequestingPendingMemberCount, InvitedPendingMemberCount, OwnerId, Name,
           MemberCount, SummaryData, Version, Members, PendingMembers, Data, HasSummary, HasInfo)
  }
};
using StandardGroupData = GroupData<StandardGroupDataContainer>;

struct GetMyGroupsResult {
  std::vector<StandardGroupData> requested, invited, groups;
  void Describe(engine::Fields& f) { FIELDS(f, requested, invited, groups) }
};

// Every group that was seen, each as one object for as long as it is cached.
template <class TDataContainer>
class GroupCache {
 public:
  using Data = GroupData<TDataContainer>;
  using DataPtr = std::shared_ptr<Data>;

  // Overwrites the object in place, so pointers handed out earlier stay current. Members and
  // Version keep what the last full read left and can be older than MemberCount.
  DataPtr FillFromSummary(const GroupSummary& summary) {
    DataPtr& data = _cache[summary.groupId];
    if (!data) data = std::make_shared<Data>();
    data->HasSummary = true;
    data->GroupType = summary.groupType;
    data->GroupId = summary.groupId;
    data->IsOpenGroup = summary.isOpenGroup;
    data->RequestingPendingMemberCount = summary.requestingPendingMemberCount;
    data->InvitedPendingMemberCount = summary.invitedPendingMemberCount;
    data->OwnerId = summary.ownerId;
    data->Name = summary.name;
    data->MemberCount = summary.memberCount;
    data->SummaryData = summary.summaryData;
    return data;
  }
  DataPtr FillFromInfo(const GroupInfo<TDataContainer>& info) {
    DataPtr data = FillFromSummary(info);
    data->HasInfo = true;
    data->Version = info.version;
    data->Members = info.members;
    data->PendingMembers = info.pendingMembers;
    data->Data = info.data;
    return data;
  }
  DataPtr TryGetData(const std::string& groupId) const {
    const auto found = _cache.find(groupId);
    return found == _cache.end() ? nullptr : found->second;
  }
  // Keeps the order of the ids and leaves out unknown ones: for a, b, c with b not cached, two
  // entries come back, so positions need not match.
  std::vector<DataPtr> GetMultipleData(const std::vector<std::string>& groupIds) const {
    std::vector<DataPtr> groups;
    for (const std::string& id : groupIds)
      if (DataPtr data = TryGetData(id)) groups.push_back(std::move(data));
    return groups;
  }
  // Pointers held elsewhere stay valid but get no more updates, since the next fill makes a new
  // object.
  void Clear() { _cache.clear(); }

 private:
  std::unordered_map<std::string, DataPtr> _cache;
};

}  // namespace VQ::Backend
