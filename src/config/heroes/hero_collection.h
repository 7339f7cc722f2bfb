#pragma once

#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/enums/hero_types.h"
#include "config/enums/item_types.h"
#include "platform/assets/string_tables.h"

/// Who one hero is.
struct HeroCollectionItem {
  int id = 0;
  ItemRarity rarity = ItemRarity::Common;
  ItemTier tier = ItemTier::A;
  int shardUnlock = 0;
  int startingStar = 0;
  HeroElementalType heroElementalType = HeroElementalType::Iron;
  std::string icon;       // a sprite's name
  std::string iconSkill;  // names in the hero atlas; empty shows none
  std::string iconSkillPassive;
  std::string skin;
  LocalizedString localizedName;
  Gender gender = Gender::Male;
  bool dropOnlyIfYouOwn = false;
  FIELDS(HeroCollectionItem, id, rarity, tier, shardUnlock, startingStar, heroElementalType, icon, iconSkill,
         iconSkillPassive, skin, localizedName, gender, dropOnlyIfYouOwn)
};

/// The playable heroes, in the order of their ids.
class HeroCollection : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  /// Null when there is no such hero.
  const HeroCollectionItem* GetHero(int id) const { return FindRow(heroes, &HeroCollectionItem::id, id); }

  std::vector<HeroCollectionItem> heroes;
  FIELDS(HeroCollection, heroes)
};
