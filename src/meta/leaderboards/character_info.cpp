/*
 * Takes a snapshot of the current hero and the worn gear and turns it into strings to publish with
 * a score. Identity, star, level and gear come from the saved player data, whereas attack and
 * health come from the agent that the caller passes in, so that agent should be the current
 * hero's.
 */
#include "meta/leaderboards/character_info.h"

#include <cmath>

#include "combat/attributes/agent_attributes.h"
#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "platform/math/scalar.h"
#include "platform/storage/compression.h"

CharacterInfo CharacterInfo::OfPlayer(const AgentAttributes& hero) {
  const HeroUserData& chosen = PlayerData::Manager().HeroRoammingData->GetCurrentHeroUserData();
  // Fractions round up: an attack of 100.2 is published as 101.
  CharacterInfo info{.characterId = chosen.ID,
                     .star = chosen.Star,
                     .level = chosen.Level,
                     .attack = Math::ToInt(std::ceil(hero.GetAttack())),
                     .health = Math::ToInt(std::ceil(hero.GetMaxHealth()))};
  for (const auto& item : PlayerData::Manager().InventoryRoammingData->GetEquipmentEquiped()) {
    // `ItemType` and `uniqueKey` are not set here and keep their defaults, Equipment and -1. The
    // level comes from GetItemLevelSlot, not straight from a field of the item.
    info.equipment.push_back({.DbKey = item->DbKey,
                              .BranchType = item->BranchType,
                              .slotIndex = item->slotIndex,
                              .level = Utils::GetItemLevelSlot(*item),
                              .rarity = item->rarity,
                              .star = item->star,
                              .equipmentType = item->Definition().equipmentType});
  }
  return info;
}

// There are two layers of JSON: the build is dumped and compressed, and the result becomes the one
// field of an outer object. A reader has to undo them in reverse order.
std::string CompressedCharacterInfo::Pack(const CharacterInfo& info) {
  return ToJson(CompressedCharacterInfo{Compression::CompressString(ToJson(info).Dump())}).Dump();
}

std::string CompressedCharacterInfo::MetaData(const std::string& userId, const std::string& avatarId,
                                              const std::string& borderId) {
  // "0" stands in for an empty avatar or border, which keeps three filled fields: user "u7" with
  // no avatar and border "3" gives "u7|0|3".
  return fmt::format("{}|{}|{}", userId, avatarId.empty() ? "0" : avatarId, borderId.empty() ? "0" : borderId);
}
