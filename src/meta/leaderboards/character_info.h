#pragma once

#include <string>
#include <vector>

#include "config/enums/equipment_types.h"
#include "config/enums/item_types.h"
#include "platform/data/fields.h"

class AgentAttributes;

/// A worn piece in a published build.
struct ItemInfo {
  int DbKey = 0;
  ::ItemType ItemType = ItemType::Equipment;
  int BranchType = 0;
  int uniqueKey = -1;
  int slotIndex = 0;
  int level = 0;
  ItemRarity rarity = ItemRarity::Common;
  int star = 0;
  EquipmentType equipmentType = EquipmentType::Weapon;
  FIELDS(ItemInfo, DbKey, ItemType, BranchType, uniqueKey, slotIndex, level, rarity, star, equipmentType)
};

/// The player's hero and gear, as they are published beside a score.
struct CharacterInfo {
  static CharacterInfo OfPlayer(const AgentAttributes& hero);

  int characterId = 0;
  int star = 0;
  int level = 0;
  int attack = 0;
  int health = 0;
  std::vector<ItemInfo> equipment;
  FIELDS(CharacterInfo, characterId, star, level, attack, health, equipment)
};

/// The form in which it travels.
struct CompressedCharacterInfo {
  /// As JSON.
  static std::string Pack(const CharacterInfo& info);
  /// What accompanies it: "user|avatar|border".
  static std::string MetaData(const std::string& userId, const std::string& avatarId, const std::string& borderId);

  std::string compressed;
  FIELDS(CompressedCharacterInfo, compressed)
};
