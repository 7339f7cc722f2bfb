#pragma once

#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"

/// What one unit of idle time yields in a campaign world. The rates are chances from 0 to 1.
struct IdleChestResourceDrop {
  int world = 0;
  int gold = 0;
  int accountExp = 0;
  float equipmentShardRate = 0;
  float elementalShardRate = 0;
  float equipmentRate = 0;
  float runeRate = 0;
  FIELDS(IdleChestResourceDrop, world, gold, accountExp, equipmentShardRate, elementalShardRate, equipmentRate,
         runeRate)
};

/// An item that a successful roll may give.
struct IdleChestItemRandom {
  int id = 0;
  ItemType itemType = ItemType::Gem;
  int branchType = 0;
  int minAmount = 0;
  int maxAmount = 0;  // included

  void AfterLoad() const;
  FIELDS(IdleChestItemRandom, id, itemType, branchType, minAmount, maxAmount)
};

/// A random item that is shown as a possible drop.
struct IdleChestRandomItem {
  BaseItemConfig reward;
  FIELDS(IdleChestRandomItem, reward)
};

/// The chest that fills while the player is away, and the quick hunt that fills it at once.
class IdleChestConfig : public BaseDatabaseScriptableObject {
 public:
  static constexpr int MAX_QUICK_HUNT_PER_DAY = 3;
  static constexpr int MAX_AD_WATCH_PER_DAY = 2;
  static constexpr int QUICK_HUNT_MULTIPLIER = 18;  // units that one quick hunt grants
  static constexpr int BREAD_PER_QUICK_HUNT = 5;
  static constexpr float QUICK_HUNT_CARD_BONUS = 0.2f;
  static constexpr int QUICK_HUNT_CARD_ENERGY = 20;
  static constexpr int QUICK_HUNT_CARD_DURATION_IN_SECOND = 2592000;
  static constexpr int QUICK_HUNT_CARD_INSTANT_REWARD = 500;
  static constexpr int QUICK_HUNT_CARD_DAILY_REWARD = 100;

  /// New items for `n` units, like items unmerged. Throws for a world without a row.
  ItemList GenerateIdleChestRewards(int world, int n, bool quickHuntCardActivated) const;
  /// The rates are 0 for a world without a row.
  float GetDropGold(int world) const { return static_cast<float>(RatesOf(world).gold); }
  float GetDropAccountExp(int world) const { return static_cast<float>(RatesOf(world).accountExp); }
  float GetRuneRateByWorld(int world) const { return RatesOf(world).runeRate; }
  /// The possible drops to show; without the runes in a world that gives none.
  ItemList GetRandomItems(int world) const;
  /// The price of a quick hunt.
  ItemPtr GetCostEnergy() const { return BreadItem; }
  void CheckRules(TableRules& rules) const override;

  std::vector<IdleChestResourceDrop> resourceDrops;
  std::vector<IdleChestItemRandom> itemRandoms;
  std::vector<IdleChestItemRandom> elementalShardRandoms;
  std::vector<IdleChestItemRandom> equipmentShardRandoms;
  std::vector<IdleChestRandomItem> randomItems;
  std::vector<IdleChestItemRandom> runeRandoms;
  FIELDS(IdleChestConfig, resourceDrops, itemRandoms, elementalShardRandoms, equipmentShardRandoms, randomItems,
         runeRandoms)

 private:
  IdleChestResourceDrop RatesOf(int world) const;

  ItemPtr BreadItem = MakeItem(ItemType::Energy, BREAD_PER_QUICK_HUNT);
};
