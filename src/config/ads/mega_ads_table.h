#pragma once

#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"

/// A step of the ad ladder. A `Random` reward's quantity is its number of draws.
struct MegaAdConfigItem {
  int milestone = 0;
  BaseItemConfig reward;
  bool isMegaChest = false;  // the row only stands for the chest at the top
  FIELDS(MegaAdConfigItem, milestone, reward, isMegaChest)
};

/// A candidate for one of the mega chest's three picks. For equipment, the reward names the random list of its key.
struct MegaChestRandomItem {
  ItemCategory itemCategory = ItemCategory::None;
  BaseItemConfig reward;
  float rate = 0;
  int min = 0;
  int max = 0;  // excluded, unless it equals `min`
  FIELDS(MegaChestRandomItem, itemCategory, reward, rate, min, max)
};

struct RarityRateConfig {
  ItemRarity rarity = ItemRarity::Common;
  float rate = 0;
  FIELDS(RarityRateConfig, rarity, rate)
};

/// The ladder that every watched ad climbs, and the chest at its top.
class MegaAdsConfig : public BaseDatabaseScriptableObject {
 public:
  static constexpr int MAX_ADS_PROGRESS = 10;
  static constexpr int LADDER_STEPS = 6;
  static constexpr int MAX_MEGA_CHEST_PER_DAY = 50;

  /// Throws for a milestone without a reward.
  ItemList GetMineStonesRewards(int milestone) const;
  /// A shard, a currency and a piece of equipment.
  ItemList GenerateMegaChestRewards() const;
  void CheckRules(TableRules& rules) const override;

  static float ShardSelector(const MegaChestRandomItem& row) { return WeightIn(ItemCategory::Shard, row); }
  static float CurrencySelector(const MegaChestRandomItem& row) { return WeightIn(ItemCategory::Currency, row); }
  static float EquipmentSelector(const MegaChestRandomItem& row) { return WeightIn(ItemCategory::Equipment, row); }
  static float MegaChestSelector(const RarityRateConfig& row) { return row.rate; }

  std::vector<MegaAdConfigItem> megaAdItems;
  std::vector<MegaChestRandomItem> megaChestRandomItems;
  std::vector<RarityRateConfig> megaChestRarityRates;
  FIELDS(MegaAdsConfig, megaAdItems, megaChestRandomItems, megaChestRarityRates)

 private:
  static float WeightIn(ItemCategory category, const MegaChestRandomItem& row) {
    return row.itemCategory == category ? row.rate : 0;
  }
  const MegaAdConfigItem* FindMilestone(int milestone) const;
};
