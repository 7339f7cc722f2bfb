#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/task.h"
#include "server/boards/rank_models.h"
#include "server/users/user_services.h"

/// One entry of a board. Of equal scores, the earlier ranks higher.
struct LeaderboardScoreModel {
  std::string UserId;
  int UID = 0;
  int64_t Score = 0;  // arena points, boss-raid damage or the tower's world
  DateTime Timestamp;
  int GroupId = 0;
  int Rank = 0;  // the position, which the server fills in
  int SeasonId = 0;
  std::string Source;
  FIELDS(LeaderboardScoreModel, UserId, UID, Score, Timestamp, GroupId, Rank, SeasonId, Source)
};

struct ArenaLeaderboardScoreModel : LeaderboardScoreModel {
  bool IsBot = false;
  FIELDS(ArenaLeaderboardScoreModel, IsBot)
};

struct BossRaidLeaderboardScoreModel : LeaderboardScoreModel {
  ::RankTier RankTier = RankTier::Silver;
  FIELDS(BossRaidLeaderboardScoreModel, RankTier)
};

struct TowerLeaderboardScoreModel : LeaderboardScoreModel {};

template <class TScore>
struct LeaderboardMemberModels {
  int UID() const { return ScoreModel.UID; }
  int64_t Score() const { return ScoreModel.Score; }

  TScore ScoreModel;
  FIELDS(LeaderboardMemberModels, ScoreModel)
  DERIVED_MEMBERS(LeaderboardMemberModels, {"UID", self.UID()})
};

/// The smallest difference in score between neighbours, from 1 to 999999.
template <class Entries, class ScoreOf>
int64_t SmallestScoreGap(const Entries& entries, ScoreOf scoreOf) {
  int64_t gap = 999999;
  for (size_t i = 1; i < entries.size(); ++i) {
    gap = std::min<int64_t>(gap, std::abs(std::invoke(scoreOf, entries[i]) - std::invoke(scoreOf, entries[i - 1])));
  }
  return std::max<int64_t>(gap, 1);
}

/// The players' profiles in the order of their ids, or none when the request is refused.
Task<std::vector<UserModels>> RequestProfiles(Ref<IUserServices> userServices, std::vector<int> UIDs);

/// One group of one tier in one season, highest score first.
template <class TScore>
struct LeaderboardModels {
  using Member = LeaderboardMemberModels<TScore>;
  static constexpr int kUnranked = 9999;

  /// Puts a score into this copy. False when the board is full of scores that are at least as high.
  bool Replace(const TScore& models) {
    auto place = std::ranges::find(Members, models.UID, &Member::UID);
    if (place == Members.end() && std::ssize(Members) < Max) place = Members.emplace(Members.end());
    if (place == Members.end() && models.Score > SmallestScore) {
      place = std::ranges::find(Members, SmallestScore, &Member::Score);
    }
    if (place == Members.end()) return false;
    place->ScoreModel = models;
    std::ranges::stable_sort(Members, std::greater(), &Member::Score);
    UpdateSmallestScore();
    return true;
  }

  /// Highest score first, and of equals the earlier.
  void SortMembers() {
    std::ranges::stable_sort(Members, [](const Member& a, const Member& b) {
      return a.Score() != b.Score() ? a.Score() > b.Score() : a.ScoreModel.Timestamp < b.ScoreModel.Timestamp;
    });
  }

  void UpdateSmallestScore() {
    SmallestScore = Members.empty() ? 0 : std::ranges::min_element(Members, {}, &Member::Score)->Score();
  }

  int64_t DistanceBy2PlayerLast() const { return SmallestScoreGap(Members, &Member::Score); }

  /// A member's entry with its place from 1; none for a player who is not on the board.
  std::optional<TScore> EntryOf(int UID) const {
    const auto member = std::ranges::find(Members, UID, &Member::UID);
    if (member == Members.end()) return std::nullopt;
    TScore entry = member->ScoreModel;
    entry.Rank = static_cast<int>(member - Members.begin()) + 1;
    return entry;
  }

  /// A member's position from 0; for a score below the board, a guess at it.
  int PredictRankProcess(int elo, int UID) const {
    const auto member = std::ranges::find(Members, UID, &Member::UID);
    if (member != Members.end()) return static_cast<int>(member - Members.begin());
    if (elo >= SmallestScore) return kUnranked;
    return static_cast<int>(std::ssize(Members) + (SmallestScore - elo) / DistanceBy2PlayerLast());
  }

  Task<std::vector<UserModels>> RequestUserModels(Ref<IUserServices> userServices) const {
    std::vector<int> UIDs;
    for (const Member& member : Members) UIDs.push_back(member.UID());
    return RequestProfiles(userServices, std::move(UIDs));
  }

  std::string MongoId;
  int SeasonId = 0;
  int GroupId = 0;
  int Max = 0;
  ::RankTier RankTier = RankTier::Silver;
  int64_t SmallestScore = 0;
  std::vector<Member> Members;
  FIELDS(LeaderboardModels, MongoId, SeasonId, GroupId, Max, RankTier, SmallestScore, Members)
};

/// A board and the profiles of its members, other than arena bots.
template <class TScore>
struct GetLeaderboardResponseModels {
  LeaderboardModels<TScore> Leaderboard;
  std::vector<UserModels> Users;
  FIELDS(GetLeaderboardResponseModels, Leaderboard, Users)
};

/// One player's place on a board.
template <class TScore>
struct RankModelsResponse {
  int Rank = 0;
  bool IsSuccess = false;  // the player is on it
  TScore Value;
  FIELDS(RankModelsResponse, Rank, IsSuccess, Value)
};

template <class TData>
struct RegisterResponseModel {
  UserModels Models;
  std::optional<TData> UserData;
  FIELDS(RegisterResponseModel, Models, UserData)
};

/// A bot that the client proposes for an arena board.
struct ArenaBotModels {
  int BotId = 0;
  int Elo = 0;
  FIELDS(ArenaBotModels, BotId, Elo)
};

/// How the server moves the points of a board's bots.
struct ArenaRequestModifyBot {
  int SeasonId = 0;
  int GroupId = 0;
  RankTier Rank = RankTier::Silver;
  int MinPoint = 0;
  int MinChange = 0;
  int MaxChange = 0;
  FIELDS(ArenaRequestModifyBot, SeasonId, GroupId, Rank, MinPoint, MinChange, MaxChange)
};

struct GetLeaderboardRequestModels {
  int GroupId = 0;
  int SeasonId = 0;
  ::RankTier RankTier = RankTier::Silver;
  std::optional<std::vector<ArenaBotModels>> Bots;
  std::optional<ArenaRequestModifyBot> ModifyBot;
  FIELDS(GetLeaderboardRequestModels, GroupId, SeasonId, RankTier, Bots, ModifyBot)
};

struct GetRankLeaderboardRequestModels {
  int UID = 0;
  int GroupId = 0;
  int SeasonId = 0;
  ::RankTier RankTier = RankTier::Silver;
  FIELDS(GetRankLeaderboardRequestModels, UID, GroupId, SeasonId, RankTier)
};

struct UserRegisterRequestModels {
  UserModels Models;
  int64_t Score = 0;
  FIELDS(UserRegisterRequestModels, Models, Score)
};

/// An operator's request for all boards of a tier.
struct SeasonBoardsQuery {
  int Season = 0;
  RankTier Rank = RankTier::Silver;
  FIELDS(SeasonBoardsQuery, Season, Rank)
};

/// What the developer tools post to "user/create" to add a bot with its scores.
struct AddBotModel {
  UserModels Models;
  std::optional<TowerLeaderboardScoreModel> TowerScore;
  std::optional<BossRaidLeaderboardScoreModel> BossScore;
  FIELDS(AddBotModel, Models, TowerScore, BossScore)
};
