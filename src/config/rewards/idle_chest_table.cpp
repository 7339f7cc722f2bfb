/*
 * Works out what the idle chest pays for a number of time units in a world, and which drops to
 * show for it. The world's row supplies the income per unit and the chance of each kind of drop;
 * the candidate lists then supply the item and its amount. Generating rewards throws for a world
 * without a row, while the display side takes its rates as zero.
 */
#include "config/rewards/idle_chest_table.h"

#include <cmath>

#include "config/campaign/campaign_table.h"
#include "config/core/table_check.h"
#include "config/core/table_rules.h"
#include "config/tables/random_item_table.h"
#include "platform/math/random.h"

REGISTER_TYPE(IdleChestConfig)

namespace {

// Adds one item or none. At a rate of 0.25 a draw of 0.2 goes on to the pick and 0.3 returns. A
// draw equal to the rate passes, so a draw of 0 succeeds even at rate 0 and the candidates must
// not be empty.
void Roll(float rate, const std::vector<IdleChestItemRandom>& candidates, ItemList& rewards) {
  RandomGenerator& random = Random::Independent();
  if (random.NextFloat() > rate) return;
  const IdleChestItemRandom& drop = random.Pick(candidates);
  // Range leaves out its upper end, hence the + 1: amounts from 2 to 4 ask for Range(2, 5).
  const int amount = random.Range(drop.minAmount, drop.maxAmount + 1);
  rewards.push_back(std::make_shared<BaseItem>(drop.id, amount, drop.itemType, drop.branchType));
}

}  // namespace

void IdleChestItemRandom::AfterLoad() const { NoteItemForTableCheck(itemType, id, branchType); }

ItemList IdleChestConfig::GenerateIdleChestRewards(int world, int n, bool quickHuntCardActivated) const {
  const IdleChestResourceDrop* rates = FindRow(resourceDrops, &IdleChestResourceDrop::world, world);
  if (!rates) throw std::out_of_range(fmt::format("[Idle Chest] Resource Drop not found: {}", world));

  ItemList rewards;
  const auto addIncome = [&](ItemType type, int perUnit) {
    if (perUnit <= 0) return;
    const auto plain = static_cast<float>(perUnit);
    const float bonus = quickHuntCardActivated ? plain * QUICK_HUNT_CARD_BONUS : 0;
    // Rounded up once for the whole span, not for each unit: 7 gold over 3 units with the card is
    // 8.4 * 3 = 25.2, which pays 26.
    rewards.push_back(MakeItem(type, static_cast<int64_t>(std::ceil((plain + bonus) * static_cast<float>(n)))));
  };
  addIncome(ItemType::Coin, rates->gold);
  addIncome(ItemType::ExpAccount, rates->accountExp);

  // Each unit rolls for itself, so 18 units can add up to 18 separate entries of one kind.
  for (int unit = 0; unit < n; ++unit) Roll(rates->equipmentShardRate, equipmentShardRandoms, rewards);
  for (int unit = 0; unit < n; ++unit) Roll(rates->elementalShardRate, elementalShardRandoms, rewards);
  for (int unit = 0; unit < n; ++unit) {
    Roll(rates->equipmentRate, itemRandoms, rewards);
    Roll(rates->runeRate, runeRandoms, rewards);
  }
  return rewards;
}

ItemList IdleChestConfig::GetRandomItems(int world) const {
  const bool hasRunes = GetRuneRateByWorld(world) > 0;
  const Ref<RandomItemScriptableObject> lists = GetDatabase<RandomItemScriptableObject>();
  ItemList items;
  for (const IdleChestRandomItem& shown : randomItems) {
    // The shown reward is itself of type Random, so its real kind has to be looked up in the
    // random list that its id names.
    if (hasRunes || lists->GetRandom(shown.reward.id).itemType != ItemType::Rune) {
      items.push_back(shown.reward.GetBaseItem());
    }
  }
  return items;
}

IdleChestResourceDrop IdleChestConfig::RatesOf(int world) const {
  // Returned as a copy, because the zero row for an unknown world is a temporary.
  const IdleChestResourceDrop* rates = FindRow(resourceDrops, &IdleChestResourceDrop::world, world);
  return rates ? *rates : IdleChestResourceDrop();
}

void IdleChestConfig::CheckRules(TableRules& rules) const {
  rules.Covers("resourceDrops", resourceDrops, GetDatabase<CampaignScriptableObject>()->WorldCount());
  rules.Numbered("resourceDrops", resourceDrops, &IdleChestResourceDrop::world);
  // Even a rate of 0 succeeds once in a long while, so no list of candidates may be empty.
  rules.Covers("itemRandoms", itemRandoms, 1);
  rules.Covers("elementalShardRandoms", elementalShardRandoms, 1);
  rules.Covers("equipmentShardRandoms", equipmentShardRandoms, 1);
  rules.Covers("runeRandoms", runeRandoms, 1);
  for (const IdleChestRandomItem& shown : randomItems) {
    rules.Require(shown.reward.itemType == ItemType::Random, "randomItems lists a {}", shown.reward.itemType);
  }
}
