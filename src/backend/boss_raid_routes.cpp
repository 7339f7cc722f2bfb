/*
 * Serves the boss raid: it keeps a player's record of fights, treasures and standing, and derives
 * the score on the board from it. Requests that change a record go through `Change`, which reads
 * it, enters the season in which the request was made, applies the change, enters the present
 * season and writes the result. What a client sends is not stored as it is, but goes through
 * `Merge` or `TakeClaims`, which add what is new to the record. The routes at the end differ
 * mainly in the change they pass in and the part of the result they return.
 */
#include "backend/board.h"
#include "server/boss_raid/boss_raid_models.h"

namespace {

using Record = BossRaidUserServerData;

constexpr GameMode kMode = GameMode::BossRaid;
// Also sets the limit for one fight: 10^15 / 1000 = 10^12 damage, so that even 1000 fights add up
// to no more than `SetScore` accepts.
constexpr int kMostFights = 1000;
constexpr size_t kMostTreasures = 100;

// Needs a record that has been through `Enter`, which gives it a standing; without one, `value()`
// throws.
Board BoardOf(const BackendCall& call, const Record& record) {
  return BoardOf(call, kMode, record.UserRankBossRaid.value());
}

void Enter(const BackendCall& call, Record& record, DateTime time) {
  // False also for a season that the player returns to, whose fights and treasures must stay. One
  // that is new to him starts with empty lists, which `Merge` dereferences without a check.
  if (!EnterSeason(call, kMode, time, record, &Record::UserRankBossRaid)) return;
  record.UserHistoryBattle.emplace();
  record.TreasurePlayTimes.emplace();
  record.IsJoined = false;
}

/// Changes the record of the season in which the player asked for it, and gives the present one.
Record Change(
    const BackendCall& call, const UserModels& owner, const std::function<void(Record&)>& change = [](Record&) {}) {
  auto record = ReadRecord<Record>(call, kMode, owner);
  // A fight from season 4 that arrives in season 5 is added to the record of season 4, if that was
  // kept. The second `Enter` then puts season 4 away again and goes on with 5, so the present
  // season is what gets written and returned.
  Enter(call, record, call.asked);
  change(record);
  Enter(call, record, call.now);
  WriteRecord(call, kMode, record);
  return record;
}

/// Adds the fights and treasures that the record lacks, and takes none away. A client that could not fetch its record
/// sends one of season -1; one of a season that is over counts for nothing.
void Merge(const BackendCall& call, Record& record, const Record& sent, bool changeScore) {
  // A claim for another season is an error that the client must hear about, while other updates
  // are passed over in silence below.
  RequireValid(!call.isClaim || sent.SeasonId() == record.SeasonId(), "That season is over");
  if (sent.SeasonId() != record.SeasonId() && sent.SeasonId() != -1) return;
  bool isNews = false;
  // A copy from which matches are struck off, so that a known fight accounts for one sent fight.
  // If the record has a fight once and the client sends it twice, the second is added as new.
  std::vector<BattleRecordItem> unmatched = record.UserHistoryBattle->Records;
  for (const BattleRecordItem& fight : sent.UserHistoryBattle.value_or(BossRaidRecordUserData()).Records) {
    const auto known = std::ranges::find_if(unmatched, [&](const BattleRecordItem& other) {
      return other.Time == fight.Time && other.PlayerDamageDeal == fight.PlayerDamageDeal;
    });
    if (known != unmatched.end()) {
      unmatched.erase(known);
      continue;
    }
    RequireValid(fight.PlayerDamageDeal >= 0 && fight.PlayerDamageDeal <= Board::kHighestScore / kMostFights &&
                     record.UserHistoryBattle->Count() < kMostFights,
                 "That is too much damage, or too many fights");
    record.AddRecord(fight);
    record.IsJoined = isNews = true;
  }
  for (const int id : sent.TreasurePlayTimes.value_or(BossRaidTreasurePlayUserData()).TreasurePlayIdClaimed) {
    // Asked before the claim, which would make the answer yes.
    if (!record.IsClaimedBossRaidTreasure(id)) isNews = true;
    record.ClaimBossRaidTreasure(id);
    RequireValid(record.TreasurePlayTimes->TreasurePlayIdClaimed.size() <= kMostTreasures,
                 "There are too many treasures");
  }
  // `TakeClaims` stands first in the condition and so runs whatever `isNews` holds.
  if (TakeClaims(call, kMode, *record.UserRankBossRaid, sent.UserRankBossRaid)) isNews = true;
  // A claim that brings nothing new is refused, so a repeated one does not look like a success.
  RequireValid(isNews || !call.isClaim, kTakenBefore);
  // Writes the total of the whole record, not the sum of what was sent, so repeating a request
  // leaves the score and its time alone. The board is that of the record's season, which may be an
  // earlier one.
  if (changeScore && record.IsJoined)
    BoardOf(call, record).SetScore(record.UID, record.UserId, record.GetTotalDealDamage());
}

Record Update(const BackendCall& call) {
  const auto request = call.Body<BossRaidUpdateUserDataRequestModels>();
  RequireValid(request.Data.has_value(), "There is no record");
  return Change(call, call.OwnProfile(request.Data->UID),
                [&](Record& record) { Merge(call, record, *request.Data, request.ChangeScore); });
}

Json GetUserData(const BackendCall& call) {
  const auto request = call.Body<UIDAndUserIDPacket>();
  call.RequireSelfOrOperator(request.UserId);
  const std::optional<UserModels> owner = call.ProfileOf(request.UserId);
  if (!owner) throw Refusal::NotFound("There is no such profile");
  // Reading one's own record may move it into the present season and writes it. An operator who
  // reads somebody else's changes nothing.
  return ToJson(request.UserId == call.player ? Change(call, *owner) : ReadRecord<Record>(call, kMode, *owner));
}

/// The player's own profile or, for an operator, anybody's.
UserModels ProfileToChange(const BackendCall& call, int uid) {
  if (call.role < BackendRole::Operator) return call.OwnProfile(uid);
  const std::optional<UserModels> profile = call.ProfileOf(uid);
  if (!profile) throw Refusal::NotFound("There is no such profile");
  return *profile;
}

Json BringMeToRank(const BackendCall& call) {
  const auto request = call.Body<BringMeToRankRequest>();
  const UserModels player = ProfileToChange(call, request.UID);
  // `MoveToTier` does not compare tiers as `SeatIn` does, so this can also take a player down.
  // `Join` refuses a tier that does not exist.
  return ToJson(
      Change(call, player, [&](Record& record) { MoveToTier(call, kMode, request.Rank, *record.UserRankBossRaid); }));
}

}  // namespace

void AddBossRaidRoutes(BackendRoutes& routes) {
  using namespace CloudRoutes::BossRaid;
  using enum BackendRole;
  using Call = const BackendCall&;

  routes.Add(URL_GetConfig, Nobody, [](Call call) { return ToJson(SeasonsAt(call.rules.bossRaidSeasons, call.now)); });
  routes.Add(URL_GetUserData, GetUserData);
  routes.Add(URL_UpdateUserData, [](Call call) { return ToJson(Update(call)); });
  // The update comes first, so the page shows the board with the new score on it.
  routes.Add(URL_SweepBattle, [](Call call) { return BoardOf(call, Update(call)).Page(); });
  routes.Add(URL_CheckAndResetRank, [](Call call) {
    const auto request = call.Body<BossRaidCheckAndResetRankRequestModels>();
    return ToJson(Change(call, call.OwnProfile(request.UID), [&](Record& record) {
      // Without data, the request still brings the record into the present season.
      if (request.UserData) Merge(call, record, *request.UserData, true);
    }));
  });

  routes.Add(kBoard.URL_Register, [](Call call) {
    const UserModels profile = StoreOwnProfile(call, call.Body<UserRegisterRequestModels>().Models);
    return ToJson(RegisterResponseModel<Record>{profile, Change(call, profile)});
  });
  routes.Add(*kBoard.URL_CheckAndResetRank, [](Call call) {
    return ToJson(Change(call, call.OwnProfile(call.Body<UserModels>().UID)).UserRankBossRaid);
  });
  routes.Add(*kBoard.URL_UpdateRankModels, [](Call call) {
    const auto sent = call.Body<RankServerUser>();
    // Takes nothing but the claim from the sent standing; its rank and season serve for comparison
    // at most.
    const auto claim = [&](Record& record) { TakeClaims(call, kMode, *record.UserRankBossRaid, sent); };
    return ToJson(Change(call, call.OwnProfile(sent.UID), claim).UserRankBossRaid);
  });
  // The score of others follows from their fights.
  routes.Add(kBoard.URL_InsertScore, Tester, [](Call call) {
    const auto score = call.Body<LeaderboardScoreModel>();
    const UserModels player = ProfileToChange(call, score.UID);
    // `Change` without a change makes sure of a seat in the present season. The score set here
    // lasts until a `Merge` writes the total of the fights over it.
    const Board board = BoardOf(call, Change(call, player));
    board.SetScore(score.UID, player.UserId, score.Score);
    return board.Listing();
  });
  routes.Add(CloudRoutes::Developer::kBringMeToRank, Tester, BringMeToRank);
}
