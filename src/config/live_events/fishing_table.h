#pragma once

#include <vector>

#include "config/core/table.h"
#include "config/live_events/fishing_records.h"

/// The fishing event. Its shops come in two sets; any `configId` but 1 gives the first.
class EventSummerScriptableObject : public BaseDatabaseScriptableObject {
 public:
  using Shop = StableList<ExchangeEventSummerItemConfig>;

  void CheckRules(TableRules& rules) const override;

  const Shop& GetExchangeItemConfigs(int configId) const { return configId == 1 ? exchangeItem1 : exchangeItem; }
  const Shop& GetExchangeItemGoldConfigs(int configId) const {
    return configId == 1 ? ExchangeItemGold1 : ExchangeItemGold;
  }

  /// By position. They throw on a miss.
  const RodConfig& GetRodConfig(RarityRodType rarityRod) const { return rods.at(static_cast<size_t>(rarityRod)); }
  const WeightFishConfig& GetWeightFishConfig(FishType fishType) const {
    return weightFishes.at(static_cast<size_t>(fishType));
  }
  EventSummerMapConfig& GetMapConfigById(int index) { return maps.at(index); }
  /// The last map that this total catch opens, or else the first.
  EventSummerMapConfig& GetMapConfigByWeight(int weight);

  /// Adds an empty row when there is none, as does `GetExchangeItemConfig`.
  EventSummerRewardRarityConfig& GetRewardRarityConfig(int mapId, RarityFishType rarityFish);
  static ExchangeEventSummerItemConfig& GetExchangeItemConfig(Shop& items, int require);

  Shop exchangeItem, exchangeItem1;
  Shop ExchangeItemGold, ExchangeItemGold1;
  std::vector<RodConfig> rods;
  std::vector<EventSummerMapConfig> maps;
  std::vector<EventSummerGachaTier> gachaTiers;
  StableList<EventSummerRewardRarityConfig> rewardRaritys;
  std::vector<WeightFishConfig> weightFishes;
  FIELDS(EventSummerScriptableObject, exchangeItem, exchangeItem1, ExchangeItemGold, ExchangeItemGold1, rods, maps,
         gachaTiers, rewardRaritys, weightFishes)

 private:
  void CheckCatches(const EventSummerMapConfig& map, RarityFishType rarity, TableRules& rules) const;
};
