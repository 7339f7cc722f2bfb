/*
 * Turns the rows of the ad ladder and its chest into items. A plain step pays its reward as
 * written, while a random step and the chest's equipment key are drawn from the lists in
 * `RandomItemScriptableObject`. `CheckRules` covers the ladder's numbering and the weighted rows
 * that the chest draws from.
 */
#include "config/ads/mega_ads_table.h"

#include "config/core/table_rules.h"
#include "config/tables/random_item_table.h"
#include "platform/math/random.h"

REGISTER_TYPE(MegaAdsConfig)

ItemList MegaAdsConfig::GetMineStonesRewards(int milestone) const {
  const MegaAdConfigItem* step = FindMilestone(milestone);
  if (!step) throw std::out_of_range(fmt::format("[Mega Ads] Milestone not found: {}", milestone));
  const BaseItemConfig& reward = step->reward;
  if (reward.itemType != ItemType::Random) return {reward.GetBaseItem()};

  ItemList items;
  for (const BaseItemRateConfig* drawn :
       GetDatabase<RandomItemScriptableObject>()->GetRandom(reward.id, static_cast<int>(reward.quantity))) {
    items.push_back(MakeItem(drawn->itemType, drawn->quantity, drawn->id));
  }
  if (items.empty()) throw std::out_of_range("[Mega Ads] Random Item not found");
  return items;
}

ItemList MegaAdsConfig::GenerateMegaChestRewards() const {
  RandomGenerator& picks = Random::Independent();
  ItemList items;
  // All categories share one list, and a selector gives the rows of other categories no weight.
  // With shard rows rated 3 and 1 and a currency row rated 5, the shard pick weighs them 3, 1 and
  // 0.
  for (const auto selector : {ShardSelector, CurrencySelector}) {
    const MegaChestRandomItem& row = picks.PickWeighted(megaChestRandomItems, selector);
    items.push_back(MakeItem(row.reward.itemType, Random::Range(row.min, row.max), row.reward.id));
  }

  const MegaChestRandomItem& row = picks.PickWeighted(megaChestRandomItems, EquipmentSelector);
  const ItemRarity rarity = picks.PickWeighted(megaChestRarityRates, MegaChestSelector).rarity;
  const auto lists = GetDatabase<RandomItemScriptableObject>();
  const RandomItemConfig* keys = lists->GetRandomItem(row.reward.id);
  // If the key list is missing or empty, the chest holds just the shard and the currency.
  if (keys && !keys->itemRates.empty()) {
    const int key = lists->GetRandom(row.reward.id).id;
    items.push_back(std::make_shared<BaseItem>(key, Random::Range(row.min, row.max), ItemType::Equipment,
                                               static_cast<int>(rarity)));
  }
  return items;
}

const MegaAdConfigItem* MegaAdsConfig::FindMilestone(int milestone) const {
  for (const MegaAdConfigItem& step : megaAdItems) {
    // Chest rows are passed over, so a milestone that has only such a row makes
    // `GetMineStonesRewards` throw.
    if (!step.isMegaChest && step.milestone == milestone) return &step;
  }
  return nullptr;
}

void MegaAdsConfig::CheckRules(TableRules& rules) const {
  rules.Require(megaAdItems.size() == LADDER_STEPS, "megaAdItems has {} steps", megaAdItems.size());
  rules.Numbered("megaAdItems", megaAdItems, &MegaAdConfigItem::milestone);
  rules.Drawable("the chest's shards", megaChestRandomItems, ShardSelector);
  rules.Drawable("the chest's currencies", megaChestRandomItems, CurrencySelector);
  rules.Drawable("the chest's equipment", megaChestRandomItems, EquipmentSelector);
  rules.Drawable("megaChestRarityRates", megaChestRarityRates, MegaChestSelector);
}
