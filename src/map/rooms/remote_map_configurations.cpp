/*
 * Gives three kinds of table-driven rooms what sets them apart, above all the table they read. The
 * shared `Init` starts the waves whatever its flag says. The gold mine also finds its end object,
 * and the boss raid answers pool lookups from the season and boss given to `SetBossIndex`.
 */
#include "map/rooms/remote_map_configurations.h"

#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "config/modes/gold_mine_table.h"
#include "config/modes/tower_table.h"
#include "map/objects/boon_npcs.h"
#include "map/rooms/room_search.h"

REGISTER_COMPONENT(TowerMapConfiguration)
REGISTER_COMPONENT(GoldMineMapConfiguration)
REGISTER_COMPONENT(BossRaidMapConfiguration)

void BaseRemoteMapConfiguration::Init(bool withoutEnemy) {
  LayoutMapConfiguration::Init(withoutEnemy);
  StartWaves();
}

const RoomLayoutTable& TowerMapConfiguration::Table() const {
  return *ConfigUtils::GetDatabase<TowerScriptableObject>();
}

void GoldMineMapConfiguration::SetReference() {
  BaseRemoteMapConfiguration::SetReference();
  const auto wheels = SwitchedOnBelow<GoldMineLuckyTrigger>(Owner());
  // An object that is already set wins; otherwise the first wheel found is taken, and without a
  // wheel nothing changes.
  if (!goEndMap && !wheels.empty()) goEndMap = wheels.front()->Owner();
}

const RoomLayoutTable& GoldMineMapConfiguration::Table() const {
  return *ConfigUtils::GetDatabase<GoldMineScriptableObject>();
}

void BossRaidMapConfiguration::SetBossIndex(int newSeason, int inde) {
  season = newSeason;
  bossIndex = inde;
}

const RoomLayoutTable& BossRaidMapConfiguration::Table() const {
  return *ConfigUtils::GetDatabase<BossRaidScriptableObject>();
}

EnemyPoolConfig BossRaidMapConfiguration::GetEnemyPool(const std::string& pool) const {
  if (pool == BossRaidScriptableObject::kHelperPool) return Table().GetEnemyPool(pool);
  // Season and index are read at each call, so a later `SetBossIndex` changes the answer.
  return {"10000000",
          {ConfigUtils::GetDatabase<BossRaidScriptableObject>()->GetSeason(season).GetEnemyIndex(bossIndex)}};
}
