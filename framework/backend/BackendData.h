// What is exchanged with the backend, named as in its JSON.
#pragma once

#include <nlohmann/json.hpp>
#include <optional>

#include "engine/base/Format.h"
#include "framework/core/Json.h"

namespace VQ::Backend {

// What has no members.
struct EmptyDto {
  void Describe(engine::Fields&) {}
};

// --- Envelopes

template <class T>
struct DataResponse {
  // Left empty when the answer brings no data, so that case stays apart from a T holding its
  // default values. Whoever reads it must test it or supply a fallback, as the config pack loader
  // does with value_or(DirectoryData()).
  std::optional<T> data;
  int status = 0;
  void Describe(engine::Fields& f) { FIELDS(f, data, status) }
};

template <class T>
struct ScriptResult {
  // The braces matter when T is a plain number or bool: without them it would start with an
  // indeterminate value instead of zero or false.
  T response{};
  bool success = false;
  void Describe(engine::Fields& f) { FIELDS(f, response, success) }
};
// What a script without data answers.
struct ScriptResponse {
  int reason_code = 0;
  std::string status_message;
  int status = 0;
  void Describe(engine::Fields& f) { FIELDS(f, reason_code, status_message, status) }
};

// Differs from GetSingletonData by the owner. In both, id and version can be present while data is
// not, so test data before using it.
template <class T>
struct CustomEntity {
  std::string entityId;
  int version = 0;
  std::string ownerId;
  std::optional<T> data;
  void Describe(engine::Fields& f) { FIELDS(f, entityId, version, ownerId, data) }
};
template <class T>
struct GetSingletonData {
  std::string entityId;
  int version = 0;
  std::optional<T> data;
  void Describe(engine::Fields& f) { FIELDS(f, entityId, version, data) }
};
struct UpdateSingletonData {
  int version = 0;
  void Describe(engine::Fields& f) { FIELDS(f, version) }
};

// Two levels can be absent: the results object and the list inside it. Check both before reaching
// the vector. A missing list is not the same as an empty one, which is a page that was sent with
// nothing on it.
template <class T>
struct PageData {
  struct Results {
    std::optional<std::vector<T>> items;
    void Describe(engine::Fields& f) { FIELDS(f, items) }
  };
  std::optional<Results> results;
  void Describe(engine::Fields& f) { FIELDS(f, results) }
};

// A message that comes without being asked for.
template <class T>
struct RttMessage {
  std::string service, operation;
  T data{};
  void Describe(engine::Fields& f) { FIELDS(f, service, operation, data) }
};
// Puts the payload one object deeper than RttMessage does: a MessageItem is read through
// message.content, an RttMessage straight through data.
template <class T>
struct MessageData {
  T content{};
  void Describe(engine::Fields& f) { FIELDS(f, content) }
};
template <class T>
struct MessageItem {
  std::string msgbox, msgId;
  bool read = false;
  MessageData<T> message;
  void Describe(engine::Fields& f) { FIELDS(f, msgbox, msgId, read, message) }
};

// --- Players

struct UserInfo {
  std::string id, sessionId, profileId;
  // An int would not do: 2147483647 milliseconds are over in less than 25 days, while
  // BrainCloudTimeController turns this count into a full date.
  int64_t server_time = 0;  // milliseconds since 1970
  std::string countryCode, playerName;
  void Describe(engine::Fields& f) { FIELDS(f, id, sessionId, profileId, server_time, countryCode, playerName) }
};

struct GetPlayerBrainCloudEntityRequest {
  std::string profile_id;
  void Describe(engine::Fields& f) { FIELDS(f, profile_id) }
};
struct GetPlayerBrainCloudEntityResponse {
  std::string emailAddress, playerName, profileId, countryCode;
  int timeZoneOffset = 0;
  void Describe(engine::Fields& f) { FIELDS(f, emailAddress, playerName, profileId, countryCode, timeZoneOffset) }
};

struct PlayerFriend {
  std::string playerId, name;
  void Describe(engine::Fields& f) { FIELDS(f, playerId, name) }
};
struct PlayerFriends {
  std::vector<PlayerFriend> friends;
  void Describe(engine::Fields& f) { FIELDS(f, friends) }
};

// --- Files

struct FileData {
  std::string fileName;
  int fileSize = 0;
  int64_t dateUploaded = 0;
  // The config pack loader compares this with the version it noted at the last download and
  // fetches the file when the two differ, whether the new number is higher or lower.
  int version = 0;
  std::string url, fileId;
  void Describe(engine::Fields& f) { FIELDS(f, fileName, fileSize, dateUploaded, version, url, fileId) }
};
struct FileList {
  std::string folderPath, treeId, name;
  int totalFileSize = 0, totalFileCount = 0;
  std::string desc;
  // Keyed by file name. The loader looks up a lower-case pack name with ".zip" added, such as
  // "main.zip", so a key in other letters would not be found.
  engine::OrderedMap<std::string, FileData> files;
  void Describe(engine::Fields& f) { FIELDS(f, folderPath, treeId, name, totalFileSize, totalFileCount, desc, files) }
};
struct DirectoryData {
  int treeVersion = 0;
  // A default DirectoryData has no files here, and the loader relies on that: it takes an answer
  // without data for an empty folder.
  FileList fileList;
  void Describe(engine::Fields& f) { FIELDS(f, treeVersion, fileList) }
};

// --- Chat

struct MessageContent {
  std::string content_type;
  std::vector<std::string> custom_params;
  std::string text;
  void Describe(engine::Fields& f) { FIELDS(f, content_type, custom_params, text) }
};
struct MessageSender {
  std::string id, name;
  void Describe(engine::Fields& f) { FIELDS(f, id, name) }
};
struct ChannelMessage {
  uint64_t date = 0;
  int64_t ver = 0;
  std::string msgId;
  MessageSender from;
  std::string chId;
  MessageContent content;
  void Describe(engine::Fields& f) { FIELDS(f, date, ver, msgId, from, chId, content) }
};
struct ChannelMessages {
  std::vector<ChannelMessage> messages;
  void Describe(engine::Fields& f) { FIELDS(f, messages) }
};
struct ChannelStats {
  int messageCount = 0, memberCount = 0, listenerCount = 0;
  void Describe(engine::Fields& f) { FIELDS(f, messageCount, memberCount, listenerCount) }
};
struct ChatChannel {
  std::string id, type, code, name, desc;
  ChannelStats stats;
  void Describe(engine::Fields& f) { FIELDS(f, id, type, code, name, desc, stats) }
};
struct ChatChannels {
  std::vector<ChatChannel> channels;
  void Describe(engine::Fields& f) { FIELDS(f, channels) }
};

// --- Groups

struct CustomGroupSummary {
  std::optional<std::string> countryCode;  // none before the first login
  int minLevel = 0;
  std::string language, iconId;
  void Describe(engine::Fields& f) { FIELDS(f, countryCode, minLevel, language, iconId) }
};
struct Member {
  std::string role;
  void Describe(engine::Fields& f) { FIELDS(f, role) }
};
struct PendingMember {
  std::string role, pendingReason;
  void Describe(engine::Fields& f) { FIELDS(f, role, pendingReason) }
};
struct GroupSummary {
  std::string groupType, groupId;
  bool isOpenGroup = false;
  int requestingPendingMemberCount = 0, invitedPendingMemberCount = 0;
  std::string ownerId, name;
  int memberCount = 0;
  CustomGroupSummary summaryData;
  // Not virtual: GroupInfo hides this with a Describe of its own. Through a reference to
  // GroupSummary just these members are described, so keep the full type when reading or writing a
  // GroupInfo.
  void Describe(engine::Fields& f) {
    FIELDS(f, groupType, groupId, isOpenGroup, requestingPendingMemberCount, invitedPendingMemberCount, ownerId, name,
           memberCount, summaryData)
  }
};
struct GroupsSummary {
  // An absent list differs from an empty one, so test the optional before going through the
  // groups.
  std::optional<std::vector<GroupSummary>> groups;
  void Describe(engine::Fields& f) { FIELDS(f, groups) }
};
// Adds members, pending members and the game's own data to the summary. The summary's members stay
// on the same level of the JSON, because both Describe calls work on the same Fields.
template <class T>
struct GroupInfo : GroupSummary {
  int64_t version = 0;
  engine::OrderedMap<std::string, Member> members;  // by profile id
  engine::OrderedMap<std::string, PendingMember> pendingMembers;
  T data{};
  void Describe(engine::Fields& f) {
    // Without this call the inherited members, groupId and name among them, would be left out,
    // since this Describe hides the one in the base.
    GroupSummary::Describe(f);
    FIELDS(f, version, members, pendingMembers, data)
  }
};
struct JoinGroupResult {
  std::string joinResult;
  void Describe(engine::Fields& f) { FIELDS(f, joinResult) }
};

ENUM(GroupEventType, Competitive, Cooperative)
ENUM(GroupEventStatus, Prepared, Started, Finished)

struct GroupEventData {
  std::string player_leaderboard;
  int player_leaderboard_version = 0;
  std::string group_leaderboard;
  int group_leaderboard_version = 0;
  // Until something else is set, an entry counts as Competitive and Prepared, so these two values
  // alone don't show that the backend sent them.
  GroupEventType event_type = GroupEventType::Competitive;
  GroupEventStatus status = GroupEventStatus::Prepared;
  int place = 0, members_count = 0, score = 0;
  void Describe(engine::Fields& f) {
    FIELDS(f, player_leaderboard, player_leaderboard_version, group_leaderboard, group_leaderboard_version, event_type,
           status, place, members_count, score)
  }
};
struct StandardEventMetadata {
  int league = 0;
  engine::OrderedMap<std::string, GroupEventData> events;
  void Describe(engine::Fields& f) { FIELDS(f, league, events) }
};
struct StandardGroupDataContainer {
  StandardEventMetadata event_metadata;
  void Describe(engine::Fields& f) { FIELDS(f, event_metadata) }
};

// Resembles GroupEventData but is not interchangeable with it: status is plain text here and an
// enumeration there, and the player leaderboard's name, the event type and the member count are
// absent.
struct GroupEvent {
  int player_leaderboard_version = 0;
  std::string group_leaderboard;
  int group_leaderboard_version = 0;
  std::string status;
  int score = 0, place = 0;
  void Describe(engine::Fields& f) {
    FIELDS(f, player_leaderboard_version, group_leaderboard, group_leaderboard_version, status, score, place)
  }
};
struct GroupMetadata {
  std::string group_id;
  int league = 0;
  engine::OrderedMap<std::string, GroupEvent> events;
  void Describe(engine::Fields& f) { FIELDS(f, group_id, league, events) }
};
struct CreateGroupEventEntryRequest {
  std::string group_id, event_name;
  void Describe(engine::Fields& f) { FIELDS(f, group_id, event_name) }
};
struct CreateGroupEventEntryResponse {
  GroupEventData group_event_entry;
  void Describe(engine::Fields& f) { FIELDS(f, group_event_entry) }
};

// --- Searches

struct Pagination {
  int rowsPerPage = 0, pageNumber = 0;
  void Describe(engine::Fields& f) { FIELDS(f, rowsPerPage, pageNumber) }
};
struct RequestContext {
  Pagination pagination;
  // A default-constructed Json is null and not an empty object, so criteria that nobody sets stay
  // null.
  Json searchCriteria, sortCriteria;  // objects, or null
  void Describe(engine::Fields& f) { FIELDS(f, pagination, searchCriteria, sortCriteria) }

  // Fills the struct by position, which works only while it remains an aggregate with its members
  // in this order. Both criteria have the same type, so swapping them compiles without a word.
  // Create(20, 1, search, sort) gives rowsPerPage 20 and pageNumber 1.
  static RequestContext Create(int rowsPerPage, int pageNumber, Json searchCriteria, Json sortCriteria) {
    return {{rowsPerPage, pageNumber}, std::move(searchCriteria), std::move(sortCriteria)};
  }
};
namespace SearchCriteria {
// In("language", {"en", "de"}) gives {"language": {"$in": ["en", "de"]}}. The doubled braces are
// needed: nlohmann makes an object from a list of pairs whose first part is a string, while a
// single pair of braces would make an array of two. No values give an empty "$in" array.
inline Json In(const std::string& field, const std::vector<std::string>& values) {
  return {{field, {{"$in", values}}}};
}
// Takes whole conditions, such as those In returns: Or({a, b}) gives {"$or": [a, b]}. The results
// can be nested in And and the other way round.
inline Json Or(const std::vector<Json>& values) { return {{"$or", values}}; }
inline Json And(const std::vector<Json>& values) { return {{"$and", values}}; }
// Gives only the right-hand half of a condition: GreaterOrEquals(5) is {"$gte": 5}. The caller has
// to put it under a field name, as in {"minLevel": {"$gte": 5}}, before it goes into And or Or.
inline Json GreaterOrEquals(int value) { return {{"$gte", value}}; }
inline Json LessOrEquals(int value) { return {{"$lte", value}}; }
}  // namespace SearchCriteria

// --- Leaderboards and tournaments

struct PlayerLeaderboardScore {
  std::string playerId, pictureUrl;
  int64_t score = 0, createdAt = 0, updatedAt = 0;
  int index = 0, rank = 0;
  std::string name;
  Json data, summaryFriendData;
  void Describe(engine::Fields& f) {
    FIELDS(f, playerId, pictureUrl, score, createdAt, updatedAt, index, rank, name, data, summaryFriendData)
  }
};
struct GroupLeaderboardScore {
  std::string groupId;
  // The score has 64 bits here, while GroupEventData and GroupEvent hold theirs in an int, so
  // copying from here to there narrows it.
  int64_t score = 0, createdAt = 0, updatedAt = 0;
  int index = 0, rank = 0;
  std::string groupName;
  CustomGroupSummary groupSummaryData;
  void Describe(engine::Fields& f) {
    FIELDS(f, groupId, score, createdAt, updatedAt, index, rank, groupName, groupSummaryData)
  }
};
struct PlayerSocialLeaderboardScore {
  std::string playerId;
  // Being optional keeps a real score of 0 apart from no score at all. Test before sorting or
  // showing, since reading the value of an empty optional is undefined behaviour or throws,
  // depending on how it is read.
  std::optional<int64_t> score, createdAt, updatedAt;  // none for a friend who hasn't played
  std::string name;
  void Describe(engine::Fields& f) { FIELDS(f, playerId, score, createdAt, updatedAt, name) }
};

// Holds what the boards share and no rows. The derived types add the rows, because their element
// type and their name in the JSON differ.
struct Leaderboard {
  std::string entryType, leaderboardId;
  bool moreBefore = false, moreAfter = false;
  int64_t timeBeforeReset = 0, server_time = 0;
  void Describe(engine::Fields& f) {
    FIELDS(f, entryType, leaderboardId, moreBefore, moreAfter, timeBeforeReset, server_time)
  }
};
template <class TScore>
struct LeaderboardOf : Leaderboard {
  std::vector<TScore> leaderboard;
  void Describe(engine::Fields& f) {
    // The base goes first by a qualified call; an unqualified Describe would find this very method
    // and recurse without end.
    Leaderboard::Describe(f);
    FIELDS(f, leaderboard)
  }
};
using GroupLeaderboard = LeaderboardOf<GroupLeaderboardScore>;
using GroupSocialLeaderboard = LeaderboardOf<PlayerSocialLeaderboardScore>;
// Describe runs through three levels: Leaderboard's members, then the rows, then versionId. Each
// level calls the one beneath it, so a member added to a base is taken up here without a change.
struct PlayerLeaderboard : LeaderboardOf<PlayerLeaderboardScore> {
  int versionId = 0;
  void Describe(engine::Fields& f) {
    LeaderboardOf::Describe(f);
    FIELDS(f, versionId)
  }
};
// Not a LeaderboardOf, although its rows have the same type as GroupSocialLeaderboard's: the JSON
// calls them social_leaderboard here, and LeaderboardOf always calls them leaderboard.
struct SocialLeaderboard : Leaderboard {
  std::vector<PlayerSocialLeaderboardScore> social_leaderboard;
  void Describe(engine::Fields& f) {
    Leaderboard::Describe(f);
    FIELDS(f, social_leaderboard)
  }
};

struct LeaderboardVersion {
  int versionId = 0, numDaysToRotate = 0;
  int64_t startingAt = 0, endingAt = 0;
  std::string rotationType;
  void Describe(engine::Fields& f) { FIELDS(f, versionId, numDaysToRotate, startingAt, endingAt, rotationType) }
};
struct LeaderboardVersions {
  // The entry's rotation values stand beside those of the single versions below, which have their
  // own numDaysToRotate and rotationType. Read the version's when asking about one period.
  std::string entryType;
  int numDaysToRotate = 0;
  std::string rotationType, leaderboardType, leaderboardId;
  int retainedCount = 0;
  std::vector<LeaderboardVersion> versions;
  void Describe(engine::Fields& f) {
    FIELDS(f, entryType, numDaysToRotate, rotationType, leaderboardType, leaderboardId, retainedCount, versions)
  }
};
struct RemovePlayerScoreResponse {
  int numScoresRemoved = 0;
  void Describe(engine::Fields& f) { FIELDS(f, numScoresRemoved) }
};

struct PostGroupEventScoresRequest {
  std::string group_id, event_name;
  int64_t score = 0;
  void Describe(engine::Fields& f) { FIELDS(f, group_id, event_name, score) }
};
struct PostGroupFinalScoresRequest {
  std::string group_id;
  int64_t score = 0;
  void Describe(engine::Fields& f) { FIELDS(f, group_id, score) }
};
struct PostGroupEventScoreCompetitiveResponse {
  std::string group_leaderboard, player_leaderboard;
  void Describe(engine::Fields& f) { FIELDS(f, group_leaderboard, player_leaderboard) }
};
struct PostGroupEventScoreCooperativeResponse {
  std::string player_leaderboard;
  void Describe(engine::Fields& f) { FIELDS(f, player_leaderboard) }
};

// The capitals are the JSON keys themselves, so renaming a member to suit the code style would
// change what is read. Each of the four maps leads from a string to a list of strings.
struct GetMyDivisionsResult {
  engine::OrderedMap<std::string, std::vector<std::string>> ACTIVE, PENDING, CLAIMABLE, COMPLETE;
  void Describe(engine::Fields& f) { FIELDS(f, ACTIVE, PENDING, CLAIMABLE, COMPLETE) }
};
struct JoinDivisionResult {
  std::string leaderboardId;
  void Describe(engine::Fields& f) { FIELDS(f, leaderboardId) }
};
struct PostScoresWithResult {
  std::vector<PlayerLeaderboardScore> scores;
  void Describe(engine::Fields& f) { FIELDS(f, scores) }
};

// --- For the log. The session stays out of it: it opens the player's profile.

inline std::string Print(const UserInfo& user) {
  // The stars are part of the format text and the session id isn't passed at all, so it can't slip
  // in through a changed placeholder. The numbers skip it: {1} is the profile id.
  return engine::Format(
      "id: '{0}', sessionId: '***', profileId: '{1}', server_time: {2}, countryCode: '{3}', playerName: '{4}'", user.id,
      user.profileId, user.server_time, user.countryCode, user.playerName);
}
// Prefers a Print made for the type over JSON. The using line brings in the engine's overloads,
// and argument-dependent lookup adds those of this namespace for its own types. That is how
// UserInfo gets the Print that hides the session.
template <class T>
std::string PrintData(const T& data) {
  using engine::Print;
  // Decided at compile time for each T. A new type that holds a session id needs its own Print
  // here, because the JSON branch writes out every described member.
  if constexpr (requires { Print(data); })
    return Print(data);
  else
    return JsonTextSerializer().ToJson(data);
}
// More specialised than the overload above, so an optional comes here first and is unwrapped; its
// content then goes through the same choice between Print and JSON.
template <class T>
std::string PrintData(const std::optional<T>& data) {
  return data ? PrintData(*data) : "";
}
template <class T>
std::string Print(const DataResponse<T>& answer) {
  // For a DataResponse of UserInfo the path is this Print, PrintData of the optional, PrintData of
  // the user, and then Print of the user, which shows '***' for the session.
  return engine::Format("data: {{ {0} }}, status: {1}", PrintData(answer.data), answer.status);
}
template <class T>
std::string Print(const GetSingletonData<T>& entity) {
  return engine::Format("entityId: {0}, version: {1}, data: {2}", entity.entityId, entity.version,
                        PrintData(entity.data));
}
inline std::string Print(const UpdateSingletonData& entity) { return engine::Format("version: {0}", entity.version); }

}  // namespace VQ::Backend
