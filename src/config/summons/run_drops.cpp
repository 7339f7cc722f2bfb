/*
 * Draws the boxes that rooms drop during a run, and then what a box holds. GachaConfig picks a
 * wrapper by weight from the caller's counts of openings, and the wrapper's idBox leads to a
 * GachaBoxConfig, which draws one drop. Counting the openings is left to the caller, since nothing
 * here changes them.
 */
#include "config/summons/run_drops.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/row_queries.h"
#include "config/summons/summon_table.h"

namespace {

bool IsSpecial(const GachaTypeConfig& drop) {
  return drop.gachaType == GachaType::Item &&
         (drop.reward.itemType == ItemType::Equipment || drop.reward.itemType == ItemType::HeroShard);
}

bool IsRainbowShard(const GachaTypeConfig& drop) {
  return drop.gachaType == GachaType::Item && drop.reward.itemType == ItemType::EquipmentShard && drop.reward.id == -1;
}

}  // namespace

bool GachaWrapperConfig::HasItemSpecial() const {
  const auto& boxes = ConfigUtils::GetDatabase<GachaScriptableObject>()->boxsIngame;
  return std::ranges::any_of(RequireRow(boxes, &GachaBoxConfig::idBox, idBox).gachaTypes, IsSpecial);
}

bool GachaConfig::CanGacha(const std::vector<int>& opened) const {
  for (size_t index = 0; index < wrapers.size(); ++index) {
    // A countMax of 2 allows openings at counts 0 and 1. A list shorter than the wrappers throws
    // when the missing count is reached.
    if (opened.at(index) < wrapers[index].countMax) return true;
  }
  return false;
}

int GachaConfig::GetRandom(const std::vector<int>& opened, bool canDropItemSpecial) const {
  std::vector<float> weights;
  for (size_t index = 0; index < wrapers.size(); ++index) {
    const GachaWrapperConfig& wrapper = wrapers[index];
    const bool eligible = opened.at(index) < wrapper.countMax && (canDropItemSpecial || !wrapper.HasItemSpecial());
    // An ineligible wrapper keeps its place with weight 0, so the drawn position still fits both
    // `wrapers` and `opened`.
    weights.push_back(eligible ? wrapper.rate : 0);
  }
  return MathUtils::RandomRate(weights);
}

void GachaConfig::SetData(int idBox, int countMax, float rate) {
  GachaWrapperConfig& wrapper = RequireRow(wrapers, &GachaWrapperConfig::idBox, idBox);
  wrapper.countMax = countMax;
  wrapper.rate = rate;
}

const GachaTypeConfig& GachaBoxConfig::GetRandom(float increaseRateShardRainbow, float increaseDropEquipment) const {
  return DrawRow(gachaTypes, [&](const GachaTypeConfig& drop) {
    // A rate of 10 with a bonus of 0.5 weighs 15. The two bonuses never stack, because a shard's
    // item type is not Equipment.
    if (IsRainbowShard(drop)) return drop.rate * (1 + increaseRateShardRainbow);
    return drop.reward.itemType == ItemType::Equipment ? drop.rate * (1 + increaseDropEquipment) : drop.rate;
  });
}

const GachaTypeConfig& GachaBoxConfig::GetRandomDungeon(bool canDropItemSpecial) const {
  // Leaves out single special drops, whereas GachaConfig::GetRandom passes over a whole box that
  // holds one.
  const auto candidates =
      SelectRows(gachaTypes, [&](const GachaTypeConfig& drop) { return canDropItemSpecial || !IsSpecial(drop); });
  return *DrawRow(candidates, &GachaTypeConfig::rate);
}
