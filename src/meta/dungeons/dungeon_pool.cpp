/*
 * Collects what a dungeon's boxes can hold and finds the player's chosen piece among it. The
 * tables lead from world and difficulty to a gacha run, then to its boxes and their rewards, and
 * ChosenEquipment filters that pool.
 */
#include "meta/dungeons/dungeon_pool.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/modes/dungeon_table.h"
#include "config/summons/summon_table.h"
#include "domain/records/event_record.h"

ItemList DungeonPool(int worldId, WorldDifficultyType difficulty) {
  ItemList pool;
  const auto boxes = ConfigUtils::GetDatabase<GachaScriptableObject>();
  const auto* drops = ConfigUtils::GetDatabase<DungeonScriptableObject>()->GetGachaWorldConfig(worldId, difficulty);
  const GachaConfig* run = drops ? boxes->GetGachaConfig(drops->gachaWrapperId) : nullptr;
  // A missing row or run gives an empty pool, whereas a missing box is merely skipped below.
  if (!run) return pool;
  for (const GachaWrapperConfig& wrapper : run->wrapers) {
    const GachaBoxConfig* box = boxes->GetBox(wrapper.idBox);
    if (!box) continue;
    // Clones are handed out, so a caller that changes an item leaves the tables alone.
    for (const GachaTypeConfig& drop : box->gachaTypes) pool.push_back(drop.reward.GetBaseItem()->Clone());
  }
  return pool;
}

bool ComesOnlyOnce(const ItemPtr& item) {
  return item->ItemType == ItemType::Equipment || item->ItemType == ItemType::HeroShard;
}

ItemPtr ChosenEquipment(WeeklyEventUserData& record, int worldId, WorldDifficultyType difficulty) {
  ItemList equipment = DungeonPool(worldId, difficulty);
  std::erase_if(equipment, [](const ItemPtr& item) { return item->ItemType != ItemType::Equipment; });
  if (equipment.empty()) return nullptr;
  // This refers into the record, so the fallback below also replaces a stored id that the pool
  // does not hold. Saving is left to the caller.
  int& chosen = record.GetItemSelectId(difficulty).IdItem;
  const auto item = std::ranges::find(equipment, chosen, [](const ItemPtr& piece) { return piece->DbKey; });
  if (item != equipment.end()) return *item;
  chosen = equipment.front()->DbKey;
  return equipment.front();
}
