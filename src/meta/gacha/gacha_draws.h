#pragma once

#include <vector>

#include "domain/rewards/reward_services.h"
#include "platform/core/object.h"

namespace Utils {

/// A new item for one drop of a box; null for equipment in a summon that has no pool of it.
ItemPtr GetRandomGacha(const GachaTypeConfig& typeConfig, GachaBoxType gachaBoxType, int season = 0);
/// Counts one more opening of the pool, and gives its scripted item or null.
ItemPtr GetScenarioItemGacha(int poolId);
/// The locked heroes among these shards that the player now holds enough of.
std::vector<int> GetHeroUnlock(const ItemList& items);

}  // namespace Utils

/// Lends the draws to the grants and to the runs, which open boxes too.
class GachaDraws : public Object, public IRewardDraws {
 public:
  ItemPtr GetRandomGacha(const GachaTypeConfig& drop, GachaBoxType boxType, int season) override {
    return Utils::GetRandomGacha(drop, boxType, season);
  }
  ItemPtr GetScenarioItemGacha(int poolId) override { return Utils::GetScenarioItemGacha(poolId); }
  void ClearDrawableEquipment() override;
  void ClearRateTables() override;
};
