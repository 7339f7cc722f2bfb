/*
 * Computes its answers from a player's stored fights and guards the parts of the record that may
 * not exist yet. The history and the standing are optional: without them the reads here give an
 * empty list or the lowest tier, and the first fight added creates the history.
 */
#include "server/boss_raid/boss_raid_models.h"

int64_t BossRaidRecordUserData::GetTotalDamage() const {
  // Held in 64 bits across the season, and 0 when there are no fights.
  int64_t total = 0;
  for (const BattleRecordItem& fight : Records) total += fight.PlayerDamageDeal;
  return total;
}

std::vector<BattleRecordItem> BossRaidRecordUserData::GetRecordsInDay(DateTime now) const {
  std::vector<BattleRecordItem> today = Records;
  // Erases from the copy, so the season's history stays whole. With now on 1 February, day 32, a
  // fight of day 31 goes and one of day 32 stays.
  std::erase_if(today, [&](const BattleRecordItem& fight) { return fight.Time.DayOfYear() != now.DayOfYear(); });
  return today;
}

bool BossRaidTreasurePlayUserData::IsClaimedBossRaidTreasure(int id) const {
  return std::ranges::find(TreasurePlayIdClaimed, id) != TreasurePlayIdClaimed.end();
}

void BossRaidTreasurePlayUserData::ClaimBossRaidTreasure(int id) {
  // Claiming twice changes nothing, so the list holds an id at most once by this path.
  if (!IsClaimedBossRaidTreasure(id)) TreasurePlayIdClaimed.push_back(id);
}

RankTier BossRaidUserServerData::RankCurrent() const {
  // A standing can exist before it has a rank, so both are tested before the tier is read.
  return UserRankBossRaid && UserRankBossRaid->Rank ? UserRankBossRaid->Rank->Rank : RankTier::Silver;
}

void BossRaidUserServerData::AddRecord(const BattleRecordItem& fight) {
  // Only when empty, because emplace on a filled optional would destroy the fights already kept.
  if (!UserHistoryBattle) UserHistoryBattle.emplace();
  UserHistoryBattle->AddRecord(fight);
}

std::vector<BattleRecordItem> BossRaidUserServerData::GetRecordsInDay(DateTime now) const {
  return UserHistoryBattle ? UserHistoryBattle->GetRecordsInDay(now) : std::vector<BattleRecordItem>();
}
