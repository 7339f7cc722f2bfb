#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "config/core/config_constants.h"
#include "config/enums/equipment_types.h"
#include "config/enums/item_types.h"
#include "platform/data/fields.h"

/// What an account may do on the server. The values are compared, never combined.
ENUM(ActionPermission, NormalPlayer = 2, Tester = 4, Operator = 8, OperatorManager = 16, Admin = 32)

/// The rights of one account.
struct UserPermission {
  std::string UserId;
  ActionPermission Permission = ActionPermission::NormalPlayer;
  FIELDS(UserPermission, UserId, Permission)
};

/// A rune in a profile.
struct UserItemModels {
  int DbKey = 0;
  ItemRarity Rarity = ItemRarity::Common;
  int Promote = 0;
  int Level = 0;
  FIELDS(UserItemModels, DbKey, Rarity, Promote, Level)
};

/// A piece of equipment in a profile.
struct UserEquipmentModels : UserItemModels {
  ::EquipmentType EquipmentType = EquipmentType::Weapon;
  FIELDS(UserEquipmentModels, EquipmentType)
};

/// The level of a mastery or an artifact in a profile.
struct UserValueData {
  int idKey = 0;
  int value = 0;
  FIELDS(UserValueData, idKey, value)
};

/// What a player takes into battle.
struct UserInventoryModels {
  std::vector<UserEquipmentModels> Equipments;
  std::vector<UserItemModels> Runes;
  std::vector<UserValueData> Materies;  // only those above level 0
  std::vector<UserValueData> Artifacts;
  FIELDS(UserInventoryModels, Equipments, Runes, Materies, Artifacts)
};

/// A player's current hero.
struct UserHeroModels {
  int HeroId = 0;
  int HeroLevel = 0;
  int HeroStar = 0;
  int SkillTree = 0;
  FIELDS(UserHeroModels, HeroId, HeroLevel, HeroStar, SkillTree)
};

/// How strong that hero is.
struct UserPowerModels {
  int64_t Attack = 0;
  int64_t Health = 0;
  FIELDS(UserPowerModels, Attack, Health)
};

/// A player's public profile, as others see it on the leaderboards and in the arena.
struct UserModels {
  /// What is shown in place of a hero, or of a slot's item, that the tables lack.
  static constexpr int HeroDefault = 0;
  static int EquipmentDefaut(EquipmentType type) {
    return std::to_array(ConfigConstants::DefaultEquipment).at(static_cast<size_t>(type));
  }

  int UID = -1;  // until the server has made the profile
  std::string UserId;
  std::string Username;
  bool IsLinked = false;
  std::optional<UserPermission> Permission;
  bool IsBot = false;
  bool IsBanned = false;
  UserInventoryModels Inventory;
  UserHeroModels Hero;
  UserPowerModels Power;
  FIELDS(UserModels, UID, UserId, Username, IsLinked, Permission, IsBot, IsBanned, Inventory, Hero, Power)

 private:
  /// Others see the name in their own windows, so it is one short line without a style of its own.
  void AfterLoad();
};
