/*
 * Keeps leaderboards in SQL tables and takes players through seasons and tiers on them. A `Board`
 * is a light handle: its constructor looks up a row by mode, season and group, and the methods
 * then work by its `id`. Players come in by `Join` or `Admit`, which decide between a seat and a
 * guest's place, while `SetScore` writes the points from which `PositionOf` and `Listing` derive
 * the order afresh. The free functions work on a `RankServerUser`: `SeatIn` finds its tier from
 * earlier places, `OfferPlace` shows one of these, and `TakeClaims` records that its reward was
 * taken.
 */
#include "backend/board.h"

#include "platform/text/secrets.h"

namespace {

// Bot ids from 0 up to and including this one pass `AddBots`.
constexpr int kHighestBotId = 100000;
// Bounds a move both ways: `MoveBots` accepts changes from -1000 to 1000.
constexpr int kLargestBotMove = 1000;

/// How far `TopN` lies below the position, which counts from 1.
int BelowPosition(GameMode mode) { return mode == GameMode::ArenaPvP ? 1 : 0; }

int Places(GameMode mode, RankTier tier) { return RankTierExtensions::GetMaxLeaderboardCount(tier, mode); }

/// Whether the player has fought in a season that they have left. In the arena everybody is on a board.
constexpr char kHasFought[] = "coalesce(json ->> 'IsPlayed', json ->> 'IsJoined')";

/// The player's places in the seasons before that one in which they fought, the latest first.
std::vector<RankServerUserTopNData> PlacesBefore(const BackendCall& call, GameMode mode, const RankServerUser& player,
                                                 int season) {
  // A cross join begins with the player's own scores, not with the boards of all seasons.
  SqlRows rows = call.db.Query(
      fmt::format(
          "SELECT season, grp, season IN (SELECT season FROM rewarded_seasons WHERE uid = ?2 AND mode = ?3), "
          "paid_places.tier, top FROM scores CROSS JOIN boards ON id = board JOIN left_seasons USING(uid, mode, "
          "season) LEFT JOIN paid_places USING(uid, mode, season) WHERE "
          "player = ?1 AND uid = ?2 AND mode = ?3 AND season < ?4 AND NOT hidden AND {} ORDER BY season DESC",
          kHasFought),
      {player.UserId, player.UID, int(mode), season});
  std::vector<RankServerUserTopNData> places;
  while (rows.Next()) {
    const Board board(call, mode, rows.Int(0), rows.Int(1));
    // The query starts from a score of this player that is not hidden, so `PositionOf` finds him
    // and `value()` does not throw. First place becomes 0 in the arena and 1 elsewhere.
    const int top = board.PositionOf(player.UID).value() - BelowPosition(mode);
    std::optional<RankPlacePaid> paid;
    if (!rows.Text(3).empty()) paid = {static_cast<RankTier>(rows.Int(3)), rows.Int(4)};
    places.push_back({board.Seat(), top, rows.Int(2) != 0, rows.Int(0), paid});
  }
  return places;
}

}  // namespace

// A key without a row leaves `id` at 0, which `Exists` reports and `SetScore` refuses, and the
// tier at Silver.
Board::Board(const BackendCall& call, GameMode mode, int season, int group)
    : call(call), mode(mode), season(season), group(group) {
  SqlRows row = call.db.Query("SELECT id, tier FROM boards WHERE mode = ? AND season = ? AND grp = ?",
                              {int(mode), season, group});
  if (!row.Next()) return;
  id = row.Int64(0);
  tier = static_cast<RankTier>(row.Int(1));
}

Board Board::Tower(const BackendCall& call) {
  // The insert changes a row only when the board is made, so the rivals are seated once. That has
  // to wait for the constructor below, which reads the new id.
  const bool isNew =
      call.db.Run("INSERT OR IGNORE INTO boards(mode, season, grp, tier) VALUES(?, 0, 0, 0)", {int(GameMode::Tower)});
  const Board tower(call, GameMode::Tower, 0, 0);
  if (isNew) tower.SeatRivals();
  return tower;
}

// Rivals get scores without `Admit`, so they are not counted in `seated`; `Join` subtracts their
// number instead. A raid damage of 500 becomes 500 * (1 + 2) = 1500 on a board whose tier has the
// value 2.
void Board::SeatRivals() const {
  for (const BoardRival& rival : call.rules.rivals) {
    const UserModels profile = call.StoreProfile(rival.profile);
    SetScore(profile.UID, profile.UserId,
             mode == GameMode::Tower ? rival.towerWorlds : rival.raidDamage * (1 + static_cast<int>(tier)));
  }
}

Board Board::Join(const BackendCall& call, GameMode mode, int season, RankTier tier, int uid) {
  RequireValid(IsEnumMember(tier), "There is no such tier");
  const bool isArena = mode == GameMode::ArenaPvP;
  constexpr int kPlacesOfGuest = 1;  // each sees only himself beside those who have a seat
  // With 50 places and 9 rivals, 50 - 1 - 9 = 40 seats remain: a board with 39 seated takes one
  // more, one with 40 does not.
  const int seats = Places(mode, tier) - kPlacesOfGuest -
                    (isArena ? ArenaPvPConfig::kBotsPerBoard : static_cast<int>(call.rules.rivals.size()));
  auto group =
      call.db.Number("SELECT grp FROM boards WHERE mode = ? AND season = ? AND tier = ? AND seated < ? ORDER BY grp",
                     {int(mode), season, int(tier), seats});
  const bool isNew = !group;
  if (isNew) {
    // Groups are numbered from 0 across all tiers of the season, because the constructor finds a
    // board by mode, season and group without its tier. Three boards so far make the new one group
    // 3.
    group = call.db.Number("SELECT count(*) FROM boards WHERE mode = ? AND season = ?", {int(mode), season});
    call.db.Run("INSERT INTO boards(mode, season, grp, tier) VALUES(?, ?, ?, ?)",
                {int(mode), season, *group, int(tier)});
  }
  const Board board(call, mode, season, static_cast<int>(*group));
  if (isNew && !isArena) board.SeatRivals();
  board.Admit(uid);
  return board;
}

void Board::TakeScore(int uid, const Board& from) const {
  // The row moves with its time, so ties are still decided by when the score was made. If the
  // player has a score here already, the moved one replaces it. A `from` that does not exist has
  // id 0 and matches nothing.
  call.db.Run("UPDATE OR REPLACE scores SET board = ? WHERE board = ? AND uid = ?", {id, from.id, uid});
}

void Board::Admit(int uid) const {
  if (TakeSeat()) {
    call.db.Run("UPDATE boards SET seated = seated + 1 WHERE id = ?", {id});
    call.db.Run("DELETE FROM board_guests WHERE board = ? AND uid = ?", {id, uid});
  } else {
    call.db.Run("INSERT OR IGNORE INTO board_guests VALUES(?, ?)", {id, uid});
  }
}

bool Board::TakeSeat() const {
  constexpr int kSeatsOfAddress = 2;
  // The game's own back end has one client, without an address, and a tester seats bots beside himself.
  if (call.client.empty() || call.role >= BackendRole::Tester) return true;
  const std::string address = DigestOf(call.client);
  // Gives true if a row was inserted or updated. The first call from an address inserts 1, the
  // second raises it to 2, and the third fails `2 < 2`, so that player becomes a guest.
  return call.db.Run("INSERT INTO seats VALUES(?, ?, 1) ON CONFLICT DO UPDATE SET number = number + 1 WHERE number < ?",
                     {address, id, kSeatsOfAddress});
}

int Board::SeasonAt(const BackendCall& call, GameMode mode, DateTime time) {
  return (mode == GameMode::ArenaPvP ? call.rules.arenaSeasons : call.rules.bossRaidSeasons)
      .SeasonAt(time.ToUnixSeconds());
}

void Board::SetScore(int uid, const std::string& player, int64_t score, bool isBot) const {
  RequireValid(Exists() && score >= 0 && score <= kHighestScore, "There is no such board, or no such score");
  // Besides keeping the time, which breaks ties, this return keeps an unchanged score from
  // reopening a reward below.
  if (ScoreOf(uid) == score) return;
  call.db.Run("REPLACE INTO scores VALUES(?, ?, ?, ?, ?, ?, ?)",
              {id, uid, player, score, call.now.Ticks(), isBot, call.IsBanned(player)});
  // A new score in a season already paid may mean a better place, so the season becomes claimable
  // again. `paid_places` keeps its row, which records what was paid before.
  call.db.Run(
      "DELETE FROM rewarded_seasons WHERE (uid, mode, season) IN (SELECT uid, mode, season FROM paid_places WHERE "
      "uid = ? AND mode = ? AND season = ?)",
      {uid, int(mode), season});
}

std::optional<int64_t> Board::ScoreOf(int uid) const {
  return call.db.Number("SELECT score FROM scores WHERE board = ? AND uid = ?", {id, uid});
}

std::optional<int> Board::PositionOf(int uid) const {
  // Counts who is ahead: a higher score or, at the same score, an earlier time, then a lower uid.
  // Of the scores 50, 50 and 40, the later 50 gets 1 + 1 = 2. Guests and hidden players are not
  // counted, so a guest can share a position with a seated player.
  return call.db.Number(
      "SELECT 1 + (SELECT count(*) FROM scores s WHERE s.board = me.board AND s.hidden = 0 AND s.score >= me.score AND "
      "(s.score > me.score OR (s.time, s.uid) < (me.time, me.uid)) AND "
      "s.uid NOT IN (SELECT uid FROM board_guests WHERE board = ?1)) FROM scores me WHERE board = ?1 AND uid = ?2 AND "
      "NOT hidden",
      {id, uid});
}

// Reads columns by number: uid, player, score, time, is_bot. The queries in `Listing` and `RankOf`
// must both keep that order.
Json Board::EntryOf(const SqlRows& row, int position) const {
  const LeaderboardScoreModel entry{
      row.Text(1), row.Int(0), row.Int64(2), DateTime::FromTicks(row.Int64(3), DateTimeKind::Utc),
      group,       position,   season};
  if (mode == GameMode::ArenaPvP) return ToJson(ArenaLeaderboardScoreModel{entry, row.Int(4) != 0});
  return mode == GameMode::BossRaid ? ToJson(BossRaidLeaderboardScoreModel{entry, tier}) : ToJson(entry);
}

Json Board::Listing(Json* users) const {
  Json board =
      ToJson(LeaderboardModels<LeaderboardScoreModel>{std::to_string(id), season, group, Places(mode, tier), tier});
  // A guest is listed to himself but not to others. The left join keeps members without a profile,
  // such as bots that `AddBots` put here.
  SqlRows rows = call.db.Query(
      "SELECT s.uid, s.player, score, time, is_bot, json FROM scores s LEFT JOIN profiles USING(uid) "
      "WHERE board = ?1 AND hidden = 0 AND (s.player = ?2 OR s.uid NOT IN (SELECT uid FROM board_guests WHERE board = "
      "?1)) ORDER BY score DESC, time, s.uid LIMIT ?3",
      {id, call.player, Places(mode, tier)});
  for (int position = 1; rows.Next(); ++position) {
    Json member = Json::Object({{"UID", rows.Int(0)}});
    member["ScoreModel"] = EntryOf(rows, position);
    board["Members"].Push(std::move(member));
    // Rows come in falling order, so the last one written is the smallest score listed.
    board["SmallestScore"] = rows.Int64(2);
    if (const std::string profile = rows.Text(5); users && !profile.empty()) users->Push(Json::Parse(profile));
  }
  return board;
}

Json Board::Page() const {
  Json users = Json::Array();
  Json page;
  page["Leaderboard"] = Listing(&users);
  page["Users"] = std::move(users);
  return page;
}

Json Board::RankOf(int uid) const {
  constexpr int kUnranked = LeaderboardModels<LeaderboardScoreModel>::kUnranked;
  const std::optional<int> position = PositionOf(uid);
  if (!position) {
    return ToJson(RankModelsResponse<LeaderboardScoreModel>{
        kUnranked, false, {.UID = uid, .GroupId = group, .Rank = kUnranked, .SeasonId = season}});
  }
  SqlRows row =
      call.db.Query("SELECT uid, player, score, time, is_bot FROM scores WHERE board = ? AND uid = ?", {id, uid});
  // `PositionOf` has found this very row, so there is one to read.
  row.Next();
  return Json::Object({{"Rank", *position}, {"IsSuccess", true}, {"Value", EntryOf(row, *position)}});
}

void Board::AddBots(const std::vector<ArenaBotModels>& bots) const {
  // Counts the bots already here, so repeated calls fill the board up to its share and no further.
  // Ids that have a score are skipped and keep their points.
  int64_t count = call.db.Number("SELECT count(*) FROM scores WHERE board = ? AND is_bot", {id}).value();
  for (const ArenaBotModels& bot : bots) {
    RequireValid(bot.BotId >= 0 && bot.BotId <= kHighestBotId, "That is no bot's id");
    if (count >= ArenaPvPConfig::kBotsPerBoard) break;
    if (ScoreOf(bot.BotId)) continue;
    // `SetScore` refuses negative scores, hence the floor of 0.
    SetScore(bot.BotId, "BotBot", std::max(bot.Elo, 0), true);
    ++count;
  }
}

void Board::MoveBots(const ArenaRequestModifyBot& rule, bool onceADay) const {
  RequireValid(
      -kLargestBotMove <= rule.MinChange && rule.MinChange <= rule.MaxChange && rule.MaxChange <= kLargestBotMove,
      "That is no range of points");
  // True for the first move of the day. A move with `onceADay` false also marks the day, so a
  // daily one after it does nothing.
  const bool firstToday = call.db.Run("UPDATE boards SET bots_moved = ?2 WHERE id = ?1 AND bots_moved != ?2",
                                      {id, call.now.Date().Ticks()});
  if (onceADay && !firstToday) return;
  // Scattered by the bot and the day, not at random, so that a playtest replays and nobody gains by coming later.
  const int64_t seed = onceADay ? call.now.Date().ToUnixSeconds() : call.now.ToUnixSeconds();
  // The last modulus gives 0 up to the width of the range. For changes from -5 to 5 it is 11, so 0
  // to 10 is added to -5. The result falls below neither 0 nor `MinPoint`, and the time of the
  // score stays.
  call.db.Run(
      "UPDATE scores SET score = max(0, ?, score + ? + (uid * 7919 + ?) * 104729 % 1000003 % ?) WHERE board = ? AND "
      "is_bot",
      {rule.MinPoint, rule.MinChange, seed, rule.MaxChange - rule.MinChange + 1, id});
}

void Board::RefreshBots() const {
  const ArenaBotRankTierConfig* own = FindRow(call.rules.arena->botRankTiers, &ArenaBotRankTierConfig::Rank, tier);
  if (!Exists() || !own || own->Bots.empty()) return;
  const std::vector<ArenaBotConfig>& bots = own->Bots;
  const ArenaBotConfig& rule = bots.front();
  // Moves the bots already here by the rule of the tier's first bot. It comes before `AddBots`, so
  // newcomers start at their drawn points and are first moved on a later day.
  MoveBots({season, group, tier, rule.MinPoint, rule.ChangeMin, rule.ChangeMax}, true);
  // Scattered, as above.
  const auto scatter = [&](const ArenaBotConfig& bot) { return (bot.Id * 7919 + id * 31) * 104'729 % 1'000'003; };
  std::vector<ArenaBotModels> drawn;
  for (const ArenaBotConfig& bot : bots) {
    const int64_t change = bot.ChangeMin + scatter(bot) % (bot.ChangeMax - bot.ChangeMin + 1);
    drawn.push_back({bot.Id, static_cast<int>(bot.StartPoint + change)});
  }
  std::ranges::sort(drawn, {},
                    [&](const ArenaBotModels& bot) { return (bot.BotId * 104'729 + id * 7919) % 1'000'003; });
  AddBots(drawn);
}

void KeepSeason(const BackendCall& call, GameMode mode, int uid, int season, const Json& record) {
  constexpr int kSeasonsKept = 6;  // as many as a late claim may be about, besides those still to be rewarded
  call.db.Run("REPLACE INTO left_seasons VALUES(?, ?, ?, ?)", {uid, int(mode), season, record.Dump()});
  // Replacing a row gives it a new rowid, so the order is that of leaving, and `LIMIT -1 OFFSET 6`
  // picks whatever lies beyond the latest six. Of those, a season that was fought in and not yet
  // rewarded stays.
  call.db.Run(
      fmt::format(
          "DELETE FROM left_seasons WHERE rowid IN (SELECT rowid FROM left_seasons WHERE uid = ?1 AND mode = ?2 "
          "ORDER BY rowid DESC LIMIT -1 OFFSET ?3) AND (NOT {} OR season IN (SELECT season FROM "
          "rewarded_seasons WHERE uid = ?1 AND mode = ?2))",
          kHasFought),
      {uid, int(mode), kSeasonsKept});
}

std::optional<Json> SeasonKept(const BackendCall& call, GameMode mode, int uid, int season) {
  const auto json =
      call.db.Text("SELECT json FROM left_seasons WHERE uid = ? AND mode = ? AND season = ?", {uid, int(mode), season});
  return json ? std::optional(Json::Parse(*json)) : std::nullopt;
}

void MoveToTier(const BackendCall& call, GameMode mode, RankTier tier, RankServerUser& standing) {
  // The old board must be looked up before `Rank` is overwritten, or the score could not be found
  // to move it.
  const Board before = BoardOf(call, mode, standing);
  const Board board = Board::Join(call, mode, standing.CurrentSeason, tier, standing.UID);
  board.TakeScore(standing.UID, before);
  standing.Rank = board.Seat();
}

void SeatIn(const BackendCall& call, GameMode mode, int season, RankServerUser& standing) {
  // Read before the rank is reset below, so a new season starts from the old tier, up to the cap.
  RankTier tier = standing.Rank ? standing.Rank->Rank : RankTier::Silver;
  for (const RankServerUserTopNData& place : PlacesBefore(call, mode, standing, season)) {
    // Adding `BelowPosition` gives back the position from 1: an arena `TopN` of 2 is position 3,
    // which is promoted if `promotedPlaces` is at least 3.
    const bool isPromoted = place.TopN + BelowPosition(mode) <= call.rules.promotedPlaces;
    tier = std::max(tier, static_cast<RankTier>(int(place.Rank) + isPromoted));
  }
  // The last whose boards operators can open.
  tier = std::min(tier, mode == GameMode::ArenaPvP ? RankTier::Challenger2 : RankTier::Challenger);
  if (std::exchange(standing.CurrentSeason, season) != season) standing.Rank.reset();
  // Within the same season this lifts a seated player along with his score. A tier that is equal
  // or lower leaves the seat alone.
  if (!standing.Rank || standing.Rank->Rank < tier) MoveToTier(call, mode, tier, standing);
}

void OfferPlace(const BackendCall& call, GameMode mode, RankServerUser& standing) {
  const auto places = PlacesBefore(call, mode, standing, standing.CurrentSeason);
  if (places.empty()) return;  // The record may be older than the list of seasons.
  // Places come latest first, so this finds the latest unclaimed one. If all are claimed, the
  // latest place is shown.
  const auto owed = std::ranges::find(places, false, &RankServerUserTopNData::IsClaimed);
  standing.OldRank = owed != places.end() ? *owed : places.front();
  standing.OldRank_Skip.reset();
}

std::optional<RankServerUserTopNData> TakeClaims(const BackendCall& call, GameMode mode, RankServerUser& standing,
                                                 const std::optional<RankServerUser>& sent) {
  const auto shown = [](RankServerUserTopNData place) {
    place.IsClaimed = true;
    return ToJson(place);
  };
  // Compares both places with `IsClaimed` set, so that the mark itself makes no difference. A
  // claim thus counts only for the place that the standing shows now.
  const bool wasShown = sent && sent->CurrentSeason == standing.CurrentSeason && sent->OldRank && standing.OldRank &&
                        shown(*sent->OldRank) == shown(*standing.OldRank);
  // The client has taken the reward if its own copy of the standing owes nothing more.
  const bool isTaken = wasShown && !RankServerUser(*sent).TakeOwed();
  const auto place = isTaken ? standing.TakeOwed() : std::nullopt;
  if (!place) return std::nullopt;
  const bool isNews =
      call.db.Run("INSERT OR IGNORE INTO rewarded_seasons VALUES(?, ?, ?)", {standing.UID, int(mode), place->Season});
  if (isNews) {
    // Keeps the best place paid: a higher tier or, in the same tier, a smaller `top`. After 5, a 3
    // replaces it because -3 > -5, while an 8 does not.
    call.db.Run(
        "INSERT INTO paid_places VALUES(?, ?, ?, ?, ?) ON CONFLICT DO UPDATE SET tier = excluded.tier, top = "
        "excluded.top WHERE (excluded.tier, -excluded.top) > (tier, -top)",
        {standing.UID, int(mode), place->Season, int(place->Rank), place->TopN});
  }
  // Goes on to the next unclaimed place, so several owed seasons are claimed one after another.
  OfferPlace(call, mode, standing);
  return isNews ? place : std::nullopt;
}

UserModels AddBotProfile(const BackendCall& call, UserModels profile) {
  call.Require(BackendRole::Tester);
  // Replaces whatever id the caller passed in.
  profile.UserId = "Bot" + call.db.RandomId(6);
  if (profile.Username.empty()) profile.Username = profile.UserId;
  profile.IsBot = true;
  return call.StoreProfile(std::move(profile));
}

UserModels StoreOwnProfile(const BackendCall& call, UserModels profile) {
  if (profile.UserId != call.player) throw Refusal::Forbidden();
  // The bot mark and the permission are set here from the caller's role, whatever the sent profile
  // says.
  profile.IsBot = false;
  profile.Permission = UserPermission{
      call.player, call.role == BackendRole::Operator ? ActionPermission::Admin : ActionPermission::NormalPlayer};
  return call.StoreProfile(std::move(profile));
}
