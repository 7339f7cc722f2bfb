/*
 * Tells what a climb costs, which modifiers a tower world puts on its floors and which enemy pools
 * it shows. Modifiers are found through an index by world that Init builds, so GetBuffConfig needs
 * Init first; prices and shown pools are searched in their lists directly.
 */
#include "config/modes/tower_table.h"

#include <algorithm>

#include "config/core/table_rules.h"
#include "config/enums/game_mode.h"
#include "config/map_modifiers/map_modifier_table.h"

REGISTER_TYPE(TowerScriptableObject)

std::vector<std::string> WorldMapBuffConfig::GetTeam(int teamId) const {
  std::vector<std::string> ids;
  for (const WorldRoomTeamBuffConfig& room : rooms) {
    for (const TeamBuffConfig& buff : room.mod_id) {
      // A modifier may recur on several floors, and only its first appearance is kept: floors with
      // A and B, then B and C, give A, B, C.
      if (buff.teamId == teamId && std::ranges::count(ids, buff.mod_id) == 0) ids.push_back(buff.mod_id);
    }
  }
  return ids;
}

void TowerScriptableObject::Init() {
  FloorLayoutTable::Init();
  buffsByWorld.Build(BuffConfig, &WorldMapBuffConfig::worldId);
}

ItemPtr TowerScriptableObject::GetCostCurrency(int gameMode) const {
  const CostCurrencyData* price = FindRow(CostCurrencyDatas, &CostCurrencyData::gameMode, gameMode);
  // Null means that the mode has no price row, which differs from a price of 0: that still gives
  // an item.
  return price ? MakeItem(ItemType::Ticket, price->cost, static_cast<int>(TicketType::Tower)) : nullptr;
}

const std::vector<std::string>* TowerScriptableObject::GetEnemyShowConfig(int worldId) const {
  const EnemyShowConfig* shown = FindRow(EnemyShowConfigs, &EnemyShowConfig::worldId, worldId);
  // The pointer leads into the table's own row, so it holds only while EnemyShowConfigs stays
  // unchanged.
  return shown ? &shown->enemyPoolIds : nullptr;
}

void TowerScriptableObject::CheckRules(TableRules& rules) const {
  FloorLayoutTable::CheckRules(rules);
  rules.Require(GetCostCurrency(static_cast<int>(GameMode::Tower)) != nullptr, "a climb has no price");
  rules.Ascending("ChestRewardConfig", ChestRewardConfig, &TowerChestRewardsConfig::milestoneId);

  for (const DefaultRemoteMapConfig& world : TowerWorlds) {
    for (const std::string& pool :
         RequireRow(EnemyShowConfigs, &EnemyShowConfig::worldId, world.worldId).enemyPoolIds) {
      rules.Require(poolsById.Contains(pool), "world {} shows the unknown pool {}", world.worldId, pool);
    }
  }
  for (const WorldMapBuffConfig& world : BuffConfig) {
    // Floors are looked up both by index and by position.
    const std::string name = fmt::format("BuffConfig of world {}", world.worldId);
    rules.Numbered(name, world.rooms, &WorldRoomTeamBuffConfig::roomIndex);
    // GetBuffConfig throws past the end of this list, so a world of 10 floors needs entries 0 to
    // 9, even for floors without modifiers.
    rules.Covers(name, world.rooms, GetCampaignData(world.worldId).rooms.size());
    for (const WorldRoomTeamBuffConfig& room : world.rooms) {
      for (const TeamBuffConfig& buff : room.mod_id) RequireMapModifier(buff.mod_id, rules);
    }
  }
}
