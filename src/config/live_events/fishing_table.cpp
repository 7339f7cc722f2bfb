/*
 * Finds the rows of the fishing event and checks its lists against one another. A total catch
 * weight selects a map, while the rewards of a catch are found by map and rarity together, the
 * pair that CatchOf builds. CheckRules tests the shops, rods, fish, cast tiers and maps, and has
 * CheckCatches compare the fish of a map with the rewards that can pay them out.
 * GetRewardRarityConfig and GetExchangeItemConfig add a missing row, so a lookup may change the
 * table.
 */
#include "config/live_events/fishing_table.h"

#include <ranges>

#include "config/core/row_queries.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(EventSummerScriptableObject)

namespace {

constexpr size_t kCastTiers = 4;

std::pair<int, RarityFishType> CatchOf(const EventSummerRewardRarityConfig& row) { return {row.mapId, row.rarityFish}; }

void CheckShop(std::string_view list, const EventSummerScriptableObject::Shop& shop, TableRules& rules) {
  rules.Ascending(list, shop, &ExchangeEventSummerItemConfig::require);
  // Joins the groups so that CheckExchangeShop sees the shop's offers as one list.
  std::vector<ExchangeItemConfig> offers;
  for (const auto& group : shop) offers.insert(offers.end(), group.exchanges.begin(), group.exchanges.end());
  CheckExchangeShop(list, offers, rules);
}

}  // namespace

EventSummerMapConfig& EventSummerScriptableObject::GetMapConfigByWeight(int weight) {
  // Goes from the last map back, which needs ascending requirements: with 0, 100 and 300, a weight
  // of 150 skips 300 and stops at 100.
  for (EventSummerMapConfig& map : maps | std::views::reverse) {
    if (weight >= map.weightRequirement) return map;
  }
  // Reached when the weight is below the requirement of each map; at throws if there are no maps.
  return maps.at(0);
}

EventSummerRewardRarityConfig& EventSummerScriptableObject::GetRewardRarityConfig(int mapId,
                                                                                  RarityFishType rarityFish) {
  EventSummerRewardRarityConfig* row = FindRow(rewardRaritys, CatchOf, std::pair(mapId, rarityFish));
  return row ? *row : rewardRaritys.push_back({.mapId = mapId, .rarityFish = rarityFish});
}

ExchangeEventSummerItemConfig& EventSummerScriptableObject::GetExchangeItemConfig(Shop& items, int require) {
  return FindOrAddRow(items, &ExchangeEventSummerItemConfig::require, require);
}

void EventSummerScriptableObject::CheckRules(TableRules& rules) const {
  CheckShop("exchangeItem", exchangeItem, rules);
  CheckShop("exchangeItem1", exchangeItem1, rules);
  CheckShop("ExchangeItemGold", ExchangeItemGold, rules);
  CheckShop("ExchangeItemGold1", ExchangeItemGold1, rules);

  rules.Covers("rods", rods, EnumValues<RarityRodType>().size());
  rules.Numbered("rods", rods, &RodConfig::rarityRod);
  rules.Covers("weightFishes", weightFishes, EnumValues<FishType>().size());
  rules.Numbered("weightFishes", weightFishes, &WeightFishConfig::fish);
  rules.Covers("gachaTiers", gachaTiers, kCastTiers);
  rules.Numbered("gachaTiers", gachaTiers, &EventSummerGachaTier::gachaTier);
  for (const EventSummerGachaTier& tier : gachaTiers) {
    // GetRandomRarity casts the index of a weight to the rarity, so an extra weight could yield a
    // value outside the enum.
    rules.Require(tier.rarity.size() == EnumValues<RarityFishType>().size(), "tier {} needs a weight for each rarity",
                  tier.gachaTier);
    rules.Drawable(fmt::format("tier {}", tier.gachaTier), tier.rarity);
  }

  rules.Covers("maps", maps, 1);
  rules.Numbered("maps", maps, &EventSummerMapConfig::mapId);
  // GetMapConfigByWeight relies on this order.
  rules.Ascending("maps", maps, &EventSummerMapConfig::weightRequirement);
  for (const EventSummerMapConfig& map : maps) {
    for (const RarityFishType rarity : EnumValues<RarityFishType>()) CheckCatches(map, rarity, rules);
  }
}

void EventSummerScriptableObject::CheckCatches(const EventSummerMapConfig& map, RarityFishType rarity,
                                               TableRules& rules) const {
  const std::string name = fmt::format("a {} catch in map {}", rarity, map.mapId);
  std::set<int> catchable;
  for (const auto& group : RequireRow(rewardRaritys, CatchOf, std::pair(map.mapId, rarity)).rewardRaritys) {
    rules.Drawable(name, group.rewards, &EventSummerRewardItemConfig::rate);
    for (const EventSummerRewardItemConfig& reward : group.rewards) {
      // Equal bounds pass and mean a fixed amount; a quantityMax left at 0 fails for a positive
      // quantity.
      rules.Require(reward.quantity <= reward.quantityMax, "{} has no range of {}", name, reward.itemType);
      if (reward.itemType == ItemType::Fish) catchable.insert(reward.id);
    }
  }
  // Otherwise the map's collection could never be completed.
  for (const FishType fish : RequireRow(map.rarityFishes, &RarityFishConfig::rarityFish, rarity).fishes) {
    rules.Require(catchable.contains(static_cast<int>(fish)), "{} is never a {}", name, fish);
    // A fish's rarity is stated both by the map and by its WeightFishConfig, and the two must
    // agree.
    rules.Require(GetWeightFishConfig(fish).rarity == rarity, "{} is not {}", fish, rarity);
  }
}
