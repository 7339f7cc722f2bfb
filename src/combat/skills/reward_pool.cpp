/*
 * Draws loot by weight from a bag in which each kind stands as often as its rule asks. SetData
 * fills that bag and the three rules from text, and must come first, since the budget and the bag
 * start out empty. GetRandomReward then picks a kind, lets its rule roll an amount or an id, and
 * pays from the shared budget only when the roll yields something.
 */
#include "combat/skills/reward_pool.h"

#include "config/core/config_utils.h"
#include "config/summons/summon_table.h"
#include "domain/run/battle_data.h"
#include "platform/core/log.h"
#include "platform/math/random.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"

namespace {

constexpr int kNothing = -1;

}  // namespace

// The result has exactly `count` numbers either way, so callers index it unchecked. Parts past the
// count are ignored: "2_0.5_9" read for 2 gives 2 and 0.5.
std::vector<float> ReadSkillNumbers(const std::string& text, size_t count) {
  std::vector<float> numbers;
  for (const std::string& part : Strings::Split(text, "_")) {
    const std::optional<float> number = TryParse<float>(part);
    if (!number) break;
    numbers.push_back(*number);
    if (numbers.size() == count) return numbers;
  }
  Log::Error("The skill's text \"{}\" is not {} numbers joined by underscores", text, count);
  return std::vector<float>(count);
}

float CoinReward::GetRandomValue(int baseCoin) {
  // Later draws keep this base whatever they are passed. With a base of 50, a draw of 0.13 gives
  // 6.5, rounded up to 7.
  if (!baseAmount) baseAmount = baseCoin;
  if (dropCount >= maxReward) return kNothing;
  ++dropCount;
  return std::ceil(Random::Range(minPercent, maxPercent) * static_cast<float>(*baseAmount));
}

int GemReward::GetRandomValue(int currentRewardGem, int maxRewardGem) const {
  if (currentRewardGem >= maxRewardGem) return kNothing;
  // The clamp keeps the total within the cap: at 48 of 50 gems, a roll of 5 is cut to 2.
  return std::min(Random::Range(min, max + 1), maxRewardGem - currentRewardGem);
}

int EquipmentShardReward::GetRandomValue(int gachaWrapperId, const std::vector<int>& roomDropItem, int currentRoomId) {
  if (std::ranges::count(roomDropItem, currentRoomId) == 0 || dropCount >= maxReward) return kNothing;
  ++dropCount;
  const GachaScriptableObject& table = *ConfigUtils::GetDatabase<GachaScriptableObject>();
  // The ids are gathered once and reused. A shard that several boxes offer is entered several
  // times, which raises its chance.
  if (const GachaConfig* boxes = table.GetGachaConfig(gachaWrapperId); boxes && equipmentShardIds.empty()) {
    for (const GachaWrapperConfig& wrapper : boxes->wrapers) {
      const GachaBoxConfig* box = table.GetBox(wrapper.idBox);
      if (!box) continue;
      for (const GachaTypeConfig& drop : box->gachaTypes) {
        if (drop.reward.itemType == ItemType::EquipmentShard) equipmentShardIds.push_back(drop.reward.id);
      }
    }
  }
  return equipmentShardIds.empty() ? kNothing : Random::Pick(equipmentShardIds);
}

void Skill10RewardPool::SetData(const std::string& coinPercent, const std::string& gemPercent,
                                const std::string& equipmentShardPercent, int maxGiveReward) {
  // A repeated call must not refill the budget or the drop counts while kinds are left in the bag.
  if (!rewardTypeChange.empty()) return;
  this->maxGiveReward = maxGiveReward;
  const auto coins = AddRewardTypeChange(ItemType::Coin, coinPercent, 4);
  coinReward = {.minPercent = coins[1], .maxPercent = coins[2], .maxReward = static_cast<int>(coins[3])};
  const auto gems = AddRewardTypeChange(ItemType::Gem, gemPercent, 3);
  gemReward = {.min = static_cast<int>(gems[1]), .max = static_cast<int>(gems[2])};
  const auto shards = AddRewardTypeChange(ItemType::EquipmentShard, equipmentShardPercent, 2);
  equipmentShardReward = {.maxReward = static_cast<int>(shards[1])};
}

std::vector<float> Skill10RewardPool::AddRewardTypeChange(ItemType kind, const std::string& text, size_t count) {
  std::vector<float> numbers = ReadSkillNumbers(text, count);
  // A negative weight counts as 0, because casting it to an unsigned size is undefined. A fraction
  // is cut off, so 2.7 enters the kind twice.
  rewardTypeChange.insert(rewardTypeChange.end(), static_cast<size_t>(std::max(numbers.front(), 0.0f)), kind);
  return numbers;
}

float Skill10RewardPool::Roll(ItemType kind, const BattleData& battleData) {
  const TemporaryBattleRewardData& pending = battleData.TemporaryBattleRewardData;
  if (kind == ItemType::Coin) return coinReward.GetRandomValue(pending.CurrentRewardCoin);
  if (kind == ItemType::Gem) {
    return static_cast<float>(gemReward.GetRandomValue(pending.CurrentRewardGem, battleData.GetCampaignData()->gemMax));
  }
  return static_cast<float>(
      equipmentShardReward.GetRandomValue(pending.GachaWrapperId, pending.RoomsDropItem, battleData.RoomId));
}

Skill10RewardPool::Drop Skill10RewardPool::GetRandomReward(const BattleData& battleData, bool isBreak) {
  if (maxGiveReward < 1 || rewardTypeChange.empty()) return {};
  const ItemType kind = Random::Pick(rewardTypeChange);
  const float value = Roll(kind, battleData);
  // A shard's id may be 0.
  if (kind == ItemType::EquipmentShard ? value != kNothing : value > 0) {
    --maxGiveReward;
    return {kind, value};
  }
  if (isBreak) return {ItemType::None, value};
  // All entries of the kind go at once, so {Coin, Coin, Gem} becomes {Gem}. Passing true limits a
  // call to two draws, and an emptied bag ends the second one at the guard above.
  std::erase(rewardTypeChange, kind);
  return GetRandomReward(battleData, true);
}
