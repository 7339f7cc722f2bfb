#pragma once

#include <optional>

#include "backend/backend_call.h"
#include "server/boards/leaderboard_models.h"

/// One leaderboard in the database. Its mode, season and group name it, and its tier follows from those.
class Board {
 public:
  static constexpr int64_t kHighestScore = 1'000'000'000'000'000;

  /// One that does not exist reads as empty.
  Board(const BackendCall& call, GameMode mode, int season, int group);
  /// The tower has one board for everybody.
  static Board Tower(const BackendCall& call);
  /// In the first group of the tier with a free seat, or a new one.
  static Board Join(const BackendCall& call, GameMode mode, int season, RankTier tier, int uid);
  static int SeasonAt(const BackendCall& call, GameMode mode, DateTime time);
  static int SeasonNow(const BackendCall& call, GameMode mode) { return SeasonAt(call, mode, call.now); }

  /// One address has two seats on each board: whoever else comes from there is a guest, who has a place like all
  /// others, but stands in nobody's way.
  void Admit(int uid) const;

  bool Exists() const { return id != 0; }
  RankServerUserData Seat() const { return {tier, group}; }

  /// The player's score moves here.
  void TakeScore(int uid, const Board& from) const;
  /// A score that has not changed keeps its time.
  void SetScore(int uid, const std::string& player, int64_t score, bool isBot = false) const;
  std::optional<int64_t> ScoreOf(int uid) const;
  /// From 1; nothing for a player who is not on the board, or is banned.
  std::optional<int> PositionOf(int uid) const;

  /// As `LeaderboardModels`, `GetLeaderboardResponseModels` and `RankModelsResponse`.
  Json Listing(Json* users = nullptr) const;
  Json Page() const;
  Json RankOf(int uid) const;

  /// Until the board has its share of them.
  void AddBots(const std::vector<ArenaBotModels>& bots) const;
  void MoveBots(const ArenaRequestModifyBot& rule, bool onceADay) const;
  /// Those of its tier, drawn by the board, with their points for the day. No player has a say in them.
  void RefreshBots() const;

 private:
  void SeatRivals() const;
  /// False where the caller's address has its seats already.
  bool TakeSeat() const;
  Json EntryOf(const SqlRows& row, int position) const;

  const BackendCall& call;
  GameMode mode;
  int season;
  int group;
  int64_t id = 0;
  RankTier tier = RankTier::Silver;
};

inline Board BoardOf(const BackendCall& call, GameMode mode, const RankServerUser& standing) {
  return {call, mode, standing.CurrentSeason, standing.GroupId()};
}
/// All that a client may change in its standing: that a season's reward has been taken. Gives that place if it is news.
std::optional<RankServerUserTopNData> TakeClaims(const BackendCall& call, GameMode mode, RankServerUser& standing,
                                                 const std::optional<RankServerUser>& sent);

void KeepSeason(const BackendCall& call, GameMode mode, int uid, int season, const Json& record);
std::optional<Json> SeasonKept(const BackendCall& call, GameMode mode, int uid, int season);
/// To a board of that tier, with what the player has scored in the season.
void MoveToTier(const BackendCall& call, GameMode mode, RankTier tier, RankServerUser& standing);
/// Gives the standing a seat in that season, in the highest tier that any before it has brought: the best of each go up
/// one. Whoever has a seat already moves up to that tier.
void SeatIn(const BackendCall& call, GameMode mode, int season, RankServerUser& standing);
/// Puts the place of an earlier season into the standing: the last that is still to be rewarded, if there is any.
void OfferPlace(const BackendCall& call, GameMode mode, RankServerUser& standing);

/// A new record for a player who has none in that mode.
template <class Record>
Record ReadRecord(const BackendCall& call, GameMode mode, const UserModels& owner) {
  const auto json = call.db.Text("SELECT json FROM records WHERE uid = ? AND mode = ?", {owner.UID, int(mode)});
  Record record = json ? FromJson<Record>(Json::Parse(*json)) : Record();
  record.UID = owner.UID;
  record.UserId = owner.UserId;
  return record;
}

template <class Record>
Json WriteRecord(const BackendCall& call, GameMode mode, Record record) {
  record.TimeStamp = call.now;
  Json json = ToJson(record);
  call.db.Run("REPLACE INTO records VALUES(?, ?, ?)", {record.UID, int(mode), json.Dump()});
  return json;
}

/// Takes a record into the season of that time, and tells whether the player is new there. Each season goes on as they
/// left it: it may have ended only by a clock that was ahead, or something may arrive that was done before its end. One
/// that has ended without the player opens no more, and the present one takes its place. Whichever season they come
/// from, what they have earned before this one is theirs.
template <class Record>
bool EnterSeason(const BackendCall& call, GameMode mode, DateTime time, Record& record,
                 std::optional<RankServerUser> Record::* standing) {
  const std::optional<RankServerUser> from = record.*standing;
  const int present = Board::SeasonNow(call, mode);
  int season = Board::SeasonAt(call, mode, time);
  if (from && from->CurrentSeason == season) return false;
  if (season < present && !SeasonKept(call, mode, record.UID, season)) season = present;
  if (from && from->CurrentSeason == season) return false;
  const auto kept = SeasonKept(call, mode, record.UID, season);
  if (from) KeepSeason(call, mode, record.UID, from->CurrentSeason, ToJson(record));
  if (kept) {
    record = FromJson<Record>(*kept);
  } else if (!from) {
    record.*standing = RankServerUser{std::to_string(record.UID), record.UserId, record.UID};
  }
  if (season == present) SeatIn(call, mode, season, *(record.*standing));
  OfferPlace(call, mode, *(record.*standing));
  return !kept;
}

/// Adds a made-up player.
UserModels AddBotProfile(const BackendCall& call, UserModels profile = {});
/// Stores the profile as the caller's.
UserModels StoreOwnProfile(const BackendCall& call, UserModels profile);
