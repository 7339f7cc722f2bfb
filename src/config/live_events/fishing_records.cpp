/*
 * Draws the random results of fishing and merges spreadsheet rows into map records. The draw of a
 * catch's rewards goes down in steps: the rarity record asks its groups in turn, a group picks one
 * reward by rate, and the reward picks its quantity. An empty group throws, which ends the whole
 * draw.
 */
#include "config/live_events/fishing_records.h"

#include <stdexcept>

#include "config/core/row_queries.h"
#include "foundation/math/random_utils.h"

RarityFishConfig& EventSummerMapConfig::GetRarityFishConfig(RarityFishType rarityFish) {
  return FindOrAddRow(rarityFishes, &RarityFishConfig::rarityFish, rarityFish);
}

void EventSummerMapConfig::Convert(const EventSummerMapConfigCsv& row) {
  std::vector<FishType>& fishes = GetRarityFishConfig(row.rarityFish).fishes;
  fishes.insert(fishes.end(), row.fish.begin(), row.fish.end());
  // A 0 leaves the value of an earlier row, so rows with 50, 0, 0 end at 50; fishes add up
  // instead.
  if (row.weightRequirement > 0) weightRequirement = row.weightRequirement;
  if (row.reward.quantity > 0) reward = *row.reward.GetBaseItem();
}

RarityFishType EventSummerGachaTier::GetRandomRarity() const {
  if (rarity.empty()) throw std::out_of_range(fmt::format("Cast tier {} has no rarities", gachaTier));
  // The drawn index becomes the rarity: weights 0, 0, 5 give index 2, Legendary.
  return static_cast<RarityFishType>(MathUtils::RandomRate(rarity));
}

ItemPtr EventSummerRewardItemConfig::GetRandom() const {
  ItemPtr item = GetBaseItem();
  // The upper bound is excluded, so a range of 2 to 5 calls Random(2, 6).
  if (quantity != quantityMax) item->Quantity = MathUtils::Random(static_cast<int>(quantity), quantityMax + 1);
  return item;
}

ItemPtr EventSummerRandomRewardItemConfig::GetRandom() const {
  const EventSummerRewardItemConfig* reward = MathUtils::RandomRate(rewards, &EventSummerRewardItemConfig::rate);
  if (!reward) throw std::out_of_range(fmt::format("Reward group {} is empty", groupId));
  return reward->GetRandom();
}

ItemList EventSummerRewardRarityConfig::GetRandom() const {
  ItemList items;
  for (const EventSummerRandomRewardItemConfig& group : rewardRaritys) items.push_back(group.GetRandom());
  return items;
}

EventSummerRandomRewardItemConfig& EventSummerRewardRarityConfig::GetRewardRarityConfig(int groupId) {
  return FindOrAddRow(rewardRaritys, &EventSummerRandomRewardItemConfig::groupId, groupId);
}

float WeightFishConfig::GetWeight() const { return MathUtils::Random(weightMin, weightMax); }

int WeightFishConfig::GetExchangeFishShop() const {
  return MathUtils::Random(exchangeFishShopMin, exchangeFishShopMax + 1);
}
