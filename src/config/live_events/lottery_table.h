#pragma once

#include <vector>

#include "config/core/table.h"
#include "config/rewards/reward_lists.h"

/// A reward for having collected so many points.
struct LotteryPassConfig {
  int point = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(LotteryPassConfig, point, rewards)
};

/// The lottery in its two sets. The schedule names a set by `configId`; any id but 1 gives the first.
class EventLotteryScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  const std::vector<ExchangeItemConfig>& GetExchangeItemConfigs(int configId) const {
    return configId == 1 ? exchangeItem1 : exchangeItem;
  }
  const ListBaseItemRate& GetBox(int configId) const { return configId == 1 ? _cacheBoxs1 : _cacheBoxs; }
  /// A draw by weight, whatever the box.
  const BaseItemConfig& GetRewardBox(int boxId, int configId) const { return GetBox(configId).GetRandom().reward; }
  /// By position, not by points. Throws on a miss.
  const LotteryPassConfig& GetContinous(int point) const { return continous.at(point); }

  std::vector<BaseItemRate> boxs, boxs1;
  std::vector<ExchangeItemConfig> exchangeItem, exchangeItem1;
  std::vector<LotteryPassConfig> continous;
  FIELDS(EventLotteryScriptableObject, boxs, boxs1, exchangeItem, exchangeItem1, continous)

 private:
  ListBaseItemRate _cacheBoxs, _cacheBoxs1;
};
