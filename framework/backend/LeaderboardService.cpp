/*
 * Sends leaderboard and tournament requests to the backend: a method puts its parameters into a
 * JSON object, names the operation and returns a promise of the answer. Most reads of a
 * leaderboard share helpers that choose between the current and a given version and turn a range
 * into the arguments of a page or of a view. Scores of group events go through scripts instead of
 * a direct call. Nothing is remembered between calls, so the same question is sent again each
 * time.
 */
#include "framework/backend/LeaderboardService.h"

#include "framework/core/TimeUtils.h"

namespace VQ::Backend {
namespace {

constexpr const char *Leaderboards = "BrainCloudSocialLeaderboard", *Tournaments = "BrainCloudTournament";

// The operation of an older version has another name.
template <class T>
engine::Promise<T> ReadVersion(const ApiCallRunner& api, const std::string& operation, Json arguments,
                               std::optional<int> version) {
  // The optional is tested and not the number, so version 0 counts as given. With version 3,
  // "GetSocialLeaderboard" becomes "GetSocialLeaderboardByVersion" with a versionId of 3; without
  // one, neither the name nor the arguments mention a version.
  if (version) arguments["versionId"] = *version;
  return api.Read<T>(Leaderboards, version ? operation + "ByVersion" : operation, arguments);
}

Json PageOf(const std::string& leaderboardId, const LeaderboardRange& range) {
  // For a page the range holds positions in the leaderboard: First 10 and Last 19 are sent as
  // startIndex 10 and endIndex 19.
  return {{"leaderboardId", leaderboardId},
          {"sort", engine::Print(range.Order)},
          {"startIndex", range.First},
          {"endIndex", range.Last}};
}
Json ViewOf(const std::string& leaderboardId, const LeaderboardRange& range) {
  // For a view the same two fields are counts and not positions: First 2 and Last 3 ask for 2
  // entries before and 3 after. A range made for a page therefore means something else here.
  return {{"leaderboardId", leaderboardId},
          {"sort", engine::Print(range.Order)},
          {"beforeCount", range.First},
          {"afterCount", range.Last}};
}

}  // namespace

engine::Promise<PlayerLeaderboard> LeaderboardService::GetPlayerGlobalLeaderboardPage(
    const std::string& leaderboardId, const LeaderboardRange& range) const {
  return ReadVersion<PlayerLeaderboard>(_api, "GetGlobalLeaderboardPage", PageOf(leaderboardId, range), range.Version);
}
engine::Promise<GroupLeaderboard> LeaderboardService::GetGroupGlobalLeaderboardPage(
    const std::string& leaderboardId, const LeaderboardRange& range) const {
  // The same operation and arguments as for players; only the type that the answer is read into
  // differs. The caller has to know which kind of leaderboard the id names.
  return ReadVersion<GroupLeaderboard>(_api, "GetGlobalLeaderboardPage", PageOf(leaderboardId, range), range.Version);
}
engine::Promise<PlayerLeaderboard> LeaderboardService::GetPlayerGlobalLeaderboardView(
    const std::string& leaderboardId, const LeaderboardRange& range) const {
  return ReadVersion<PlayerLeaderboard>(_api, "GetGlobalLeaderboardView", ViewOf(leaderboardId, range), range.Version);
}
engine::Promise<GroupLeaderboard> LeaderboardService::GetGroupLeaderboardView(const std::string& leaderboardId,
                                                                              const std::string& groupId,
                                                                              const LeaderboardRange& range) const {
  Json arguments = ViewOf(leaderboardId, range);
  // ViewOf knows only the leaderboard, so the group that the view is about is added before
  // ReadVersion adds the version.
  arguments["groupId"] = groupId;
  return ReadVersion<GroupLeaderboard>(_api, "GetGroupLeaderboardView", std::move(arguments), range.Version);
}
engine::Promise<SocialLeaderboard> LeaderboardService::GetSocialLeaderboard(const std::string& leaderboardId,
                                                                            std::optional<int> version) const {
  // `replaceName` is fixed here, and callers have no say in it.
  return ReadVersion<SocialLeaderboard>(_api, "GetSocialLeaderboard",
                                        {{"leaderboardId", leaderboardId}, {"replaceName", false}}, version);
}
engine::Promise<GroupSocialLeaderboard> LeaderboardService::GetGroupSocialLeaderboard(
    const std::string& leaderboardId, const std::string& groupId, std::optional<int> version) const {
  return ReadVersion<GroupSocialLeaderboard>(_api, "GetGroupSocialLeaderboard",
                                             {{"leaderboardId", leaderboardId}, {"groupId", groupId}}, version);
}
engine::Promise<LeaderboardVersions> LeaderboardService::GetGlobalLeaderboardVersions(
    const std::string& leaderboardId) const {
  // Goes past ReadVersion, as the question is which versions there are and not what one of them
  // holds.
  return _api.Read<LeaderboardVersions>(Leaderboards, "GetGlobalLeaderboardVersions",
                                        {{"leaderboardId", leaderboardId}});
}
engine::Promise<RemovePlayerScoreResponse> LeaderboardService::RemovePlayerScore(const std::string& leaderboardId,
                                                                                 int version) const {
  // The version is required here and always sent, under the one operation name; there is no form
  // for the current version without its number.
  return _api.Read<RemovePlayerScoreResponse>(Leaderboards, "RemovePlayerScore",
                                              {{"leaderboardId", leaderboardId}, {"versionId", version}});
}

engine::Promise<> LeaderboardService::PostScoreToLeaderboard(const std::string& leaderboardId, int64_t score) const {
  return _api.Do(Leaderboards, "PostScoreToLeaderboard", {{"leaderboardId", leaderboardId}, {"score", score}});
}
// Takes the score as an int, while the method for players takes 64 bits, so a larger value has to
// be dealt with before the call.
engine::Promise<> LeaderboardService::PostScoreToGroupLeaderboard(const std::string& leaderboardId,
                                                                  const std::string& groupId, int score) const {
  return _api.Do(Leaderboards, "PostScoreToGroupLeaderboard",
                 {{"leaderboardId", leaderboardId}, {"groupId", groupId}, {"score", score}});
}
engine::Promise<> LeaderboardService::PostScoreToDynamicLeaderboard(const std::string& leaderboardId, int64_t score,
                                                                    SocialLeaderboardType leaderboardType,
                                                                    RotationType rotationType,
                                                                    uint64_t rotationResetUtc,
                                                                    int retainedCount) const {
  // The reset time is sent as the number given, with no conversion, unlike the DateTime of the
  // tournament methods below. Both enums go out as text.
  return _api.Do(Leaderboards, "PostScoreToDynamicLeaderboardUTC",
                 {{"leaderboardId", leaderboardId},
                  {"score", score},
                  {"leaderboardType", engine::Print(leaderboardType)},
                  {"rotationType", engine::Print(rotationType)},
                  {"rotationResetTime", rotationResetUtc},
                  {"retainedCount", retainedCount}});
}

engine::Promise<PostGroupEventScoreCompetitiveResponse> LeaderboardService::PostGroupEventScoresCompetitive(
    const std::string& groupId, const std::string& eventName, int64_t score) const {
  return _scriptRunner.RunDataScript<PostGroupEventScoreCompetitiveResponse>(
      "clanevent/PostGroupEventScores_Competitive", PostGroupEventScoresRequest{groupId, eventName, score});
}
engine::Promise<PostGroupEventScoreCooperativeResponse> LeaderboardService::PostGroupEventScoresCooperative(
    const std::string& groupId, const std::string& eventName, int64_t score) const {
  // The request has the same type as the competitive one. Only the script and the type of the
  // answer tell them apart, so the two have to be changed together.
  return _scriptRunner.RunDataScript<PostGroupEventScoreCooperativeResponse>(
      "clanevent/PostGroupEventScores_Cooperative", PostGroupEventScoresRequest{groupId, eventName, score});
}
engine::Promise<> LeaderboardService::PostGroupFinalScores(const std::string& groupId, int64_t score) const {
  // RunScript and not RunDataScript, as the caller gets no data back, only the end of the call.
  return _scriptRunner.RunScript("clanevent/PostGroupFinalScores", PostGroupFinalScoresRequest{groupId, score});
}

engine::Promise<GetMyDivisionsResult> TournamentService::GetMyDivisions() const {
  return _api.Read<GetMyDivisionsResult>(Tournaments, "GetMyDivisions", {});
}
engine::Promise<std::string> TournamentService::JoinDivision(const std::string& divisionSetId,
                                                             const std::string& tournamentTemplate,
                                                             int initialScore) const {
  // Of the answer only the leaderboard id is passed on. It is what the methods for posting scores
  // below ask for, rather than the division set or the tournament code given here.
  return _api
      .Read<JoinDivisionResult>(
          Tournaments, "JoinDivision",
          {{"divSetId", divisionSetId}, {"tournamentCode", tournamentTemplate}, {"initialScore", initialScore}})
      .Then([](const JoinDivisionResult& result) { return result.leaderboardId; });
}
engine::Promise<> TournamentService::PostTournamentScore(const std::string& leaderboardId, int score,
                                                         engine::DateTime time) const {
  // `time` is sent as the start of the round and not as the moment of posting, converted to Unix
  // milliseconds: one second after the epoch becomes 1000.
  return _api.Do(Tournaments, "PostTournamentScoreUTC",
                 {{"leaderboardId", leaderboardId},
                  {"score", score},
                  {"roundStartedEpoch", TimeUtils::ConvertToUnixMsTimestamp(time)}});
}
engine::Promise<PostScoresWithResult> TournamentService::PostTournamentScoreWithResults(
    const std::string& leaderboardId, int score, engine::DateTime time, SortOrder order, const Json& additionalData,
    int beforeCount, int afterCount) const {
  // Additional data is serialized first and sent as the result of that, while null stays a JSON
  // null and is not serialized. Both branches build a Json, since the conditional needs one common
  // type. The score goes out a second time as `initialScore`, so a caller who posts 50 sends 50
  // for both and cannot give another start value, as JoinDivision lets him. The two counts are
  // sent as they are, like those of a leaderboard view.
  return _api.Read<PostScoresWithResult>(
      Tournaments, "PostTournamentScoreWithResultsUTC",
      {{"leaderboardId", leaderboardId},
       {"score", score},
       {"data", additionalData.is_null() ? Json() : Json(JsonTextSerializer().ToJson(additionalData, true))},
       {"roundStartedEpoch", TimeUtils::ConvertToUnixMsTimestamp(time)},
       {"sort", engine::Print(order)},
       {"beforeCount", beforeCount},
       {"afterCount", afterCount},
       {"initialScore", score}});
}

}  // namespace VQ::Backend
