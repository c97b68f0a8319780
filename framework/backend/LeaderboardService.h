/*
 * Declares the requests that post scores and read leaderboards and divisions, all answered later
 * through promises. A promise with a type carries the data that was asked for; an empty one tells
 * just whether the request succeeded. Both services hold nothing but runners built from the
 * backend they are given, so they keep no scores or pages between calls. Reads are narrowed by a
 * range or a version, while posts name the leaderboard, group or event that the score is for.
 */
#pragma once

#include "engine/base/Time.h"
#include "framework/backend/ApiCallRunner.h"

namespace VQ::Backend {

// The first value is what a range uses unless told otherwise, so a board on which the lowest score
// wins has to ask for LOW_TO_HIGH.
ENUM(SortOrder, HIGH_TO_LOW, LOW_TO_HIGH)
ENUM(SocialLeaderboardType, HIGH_VALUE, CUMULATIVE, LAST_VALUE, LOW_VALUE)
ENUM(RotationType, NEVER, DAILY, WEEKLY, MONTHLY, YEARLY)

// Part of a leaderboard: from one place to another, or so many entries around the player.
struct LeaderboardRange {
  // The same two numbers serve both kinds of request, so a range made for one means something else
  // to the other: 3 and 5 are the places from 3 to 5, or three entries before the player and five
  // after him.
  int First = 0, Last = 0;  // or before and after the player
  SortOrder Order = SortOrder::HIGH_TO_LOW;
  // Kept apart from the numbers, so that no version value, not even 0, has to double as "the
  // latest".
  std::optional<int> Version;  // none: the latest
};

class LeaderboardService {
 public:
  explicit LeaderboardService(IBackend& backend) : _api(backend), _scriptRunner(backend) {}

  engine::Promise<PlayerLeaderboard> GetPlayerGlobalLeaderboardPage(const std::string& leaderboardId,
                                                                    const LeaderboardRange& range) const;
  engine::Promise<GroupLeaderboard> GetGroupGlobalLeaderboardPage(const std::string& leaderboardId,
                                                                  const LeaderboardRange& range) const;
  engine::Promise<PlayerLeaderboard> GetPlayerGlobalLeaderboardView(const std::string& leaderboardId,
                                                                    const LeaderboardRange& range) const;
  engine::Promise<GroupLeaderboard> GetGroupLeaderboardView(const std::string& leaderboardId,
                                                            const std::string& groupId,
                                                            const LeaderboardRange& range) const;
  // Takes a bare version instead of a range, so the caller can choose neither a part of the board
  // nor its order.
  engine::Promise<SocialLeaderboard> GetSocialLeaderboard(const std::string& leaderboardId,
                                                          std::optional<int> version = {}) const;
  engine::Promise<GroupSocialLeaderboard> GetGroupSocialLeaderboard(const std::string& leaderboardId,
                                                                    const std::string& groupId,
                                                                    std::optional<int> version = {}) const;
  engine::Promise<LeaderboardVersions> GetGlobalLeaderboardVersions(const std::string& leaderboardId) const;
  // The version has no default here, unlike in the social reads: whoever removes a score has to
  // say from which version.
  engine::Promise<RemovePlayerScoreResponse> RemovePlayerScore(const std::string& leaderboardId, int version) const;

  engine::Promise<> PostScoreToLeaderboard(const std::string& leaderboardId, int64_t score) const;
  // The score is an int here but an int64_t for a player's board, so a larger value has to be
  // brought into range before the call.
  engine::Promise<> PostScoreToGroupLeaderboard(const std::string& leaderboardId, const std::string& groupId,
                                                int score) const;
  // Makes the leaderboard if there is none. `rotationResetUtc` is in milliseconds; by default it never comes.
  engine::Promise<> PostScoreToDynamicLeaderboard(
      const std::string& leaderboardId, int64_t score,
      SocialLeaderboardType leaderboardType = SocialLeaderboardType::HIGH_VALUE,
      RotationType rotationType = RotationType::NEVER, uint64_t rotationResetUtc = EndOfTime,
      int retainedCount = 1) const;

  engine::Promise<PostGroupEventScoreCompetitiveResponse> PostGroupEventScoresCompetitive(const std::string& groupId,
                                                                                          const std::string& eventName,
                                                                                          int64_t score) const;
  engine::Promise<PostGroupEventScoreCooperativeResponse> PostGroupEventScoresCooperative(const std::string& groupId,
                                                                                          const std::string& eventName,
                                                                                          int64_t score) const;
  // Takes no event name, and its empty promise brings back no response, unlike the two event posts
  // above.
  engine::Promise<> PostGroupFinalScores(const std::string& groupId, int64_t score) const;

 private:
  // Default arguments may use a member that is declared further down. It is private, so a caller
  // who wants to set `retainedCount` has to pass a rotation time of his own.
  static constexpr uint64_t EndOfTime = 253'402'300'799'999;  // the last millisecond of the year 9999
  ApiCallRunner _api;
  ScriptRunner _scriptRunner;
};

// Moments are taken as UTC.
class TournamentService {
 public:
  explicit TournamentService(IBackend& backend) : _api(backend) {}

  engine::Promise<GetMyDivisionsResult> GetMyDivisions() const;
  // The leaderboard of the division.
  engine::Promise<std::string> JoinDivision(const std::string& divisionSetId, const std::string& tournamentTemplate,
                                            int initialScore) const;
  // Since the time is taken as UTC, noon in a zone two hours ahead has to be passed as 10:00.
  engine::Promise<> PostTournamentScore(const std::string& leaderboardId, int score, engine::DateTime time) const;
  // With the entries around the player: by default all.
  engine::Promise<PostScoresWithResult> PostTournamentScoreWithResults(
      const std::string& leaderboardId, int score, engine::DateTime time, SortOrder order, const Json& additionalData,
      int beforeCount = std::numeric_limits<int>::max(), int afterCount = std::numeric_limits<int>::max()) const;

 private:
  ApiCallRunner _api;
};

}  // namespace VQ::Backend
