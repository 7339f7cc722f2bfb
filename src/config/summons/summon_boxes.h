#pragma once

#include <cstdint>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/row_index.h"
#include "config/enums/gacha_types.h"
#include "foundation/math/random_utils.h"

// The boxes and rarity tables of the summon menus. Every draw throws when there are no rows to draw from.

/// One weighted kind of drop of a box.
struct GachaTypeConfig {
  int64_t RandomQuantity() const;

  GachaType gachaType = GachaType::Item;
  float rate = 0;
  int minAmount = 0;
  int maxAmount = 0;  // included
  BaseItemConfig reward;
  FIELDS(GachaTypeConfig, gachaType, rate, minAmount, maxAmount, reward)
};

/// A box of a summon menu.
struct GachaBoxMenuConfig {
  const GachaTypeConfig& GetRandom() const;
  const GachaTypeConfig& GetRandom(int indexExclude) const;
  /// The bonuses add to the weights of the drops of 5 and of 10.
  const GachaTypeConfig& GetRandomHeroNormal(float bonus5, float bonus10, bool isShowLog) const;

  int idBox = 0;
  std::vector<GachaTypeConfig> gachaTypes;
  FIELDS(GachaBoxMenuConfig, idBox, gachaTypes)
};

struct EquipmentRarityConfig {
  ItemRarity itemRarity = ItemRarity::Common;
  ItemTier itemTier = ItemTier::A;
  float rate = 0;
  FIELDS(EquipmentRarityConfig, itemRarity, itemTier, rate)
};

/// How good the gear from one box is.
struct BoxEquipmentRarityConfig {
  const EquipmentRarityConfig& GetRandomRarity() const;
  /// A tier of that rarity.
  const EquipmentRarityConfig& GetRandomRarity(ItemRarity rarity) const;

  int idBox = 0;
  std::vector<EquipmentRarityConfig> raritys;
  FIELDS(BoxEquipmentRarityConfig, idBox, raritys)
};

struct GachaTierRarityConfig : IWeightable {
  float Rate() const override { return rate; }

  ItemRarity rarity = ItemRarity::Common;
  ItemTier tier = ItemTier::A;
  float rate = 0;
  FIELDS(GachaTierRarityConfig, rarity, tier, rate)
};

/// What one box gives when its pity comes due.
struct GachaBoxPityRarityConfig {
  const GachaTierRarityConfig& GetRandom() const;

  int boxId = 0;
  std::vector<GachaTierRarityConfig> configs;
  FIELDS(GachaBoxPityRarityConfig, boxId, configs)
};

/// The guarantees that come due after `pityCount` summons.
struct GachaPityRarityConfig {
  /// Prepares `Get`. Throws when a box is listed twice.
  void Cache() { boxes.Build(configs, &GachaBoxPityRarityConfig::boxId); }
  const GachaBoxPityRarityConfig* Get(int box) const { return boxes.Find(box); }

  int pityCount = 0;
  std::vector<GachaBoxPityRarityConfig> configs;
  FIELDS(GachaPityRarityConfig, pityCount, configs)

 private:
  RowIndex<int, GachaBoxPityRarityConfig> boxes{Duplicates::Reject};
};
