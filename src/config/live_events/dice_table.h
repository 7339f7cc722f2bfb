#pragma once

#include <vector>

#include "config/core/table.h"
#include "config/passes/battle_pass_table.h"
#include "config/rewards/reward_lists.h"

ENUM(EventDiceBoxType, Item, LuckeyWheel, Gift, LuckeyWheelCurrencyReward)

/// A square of the dice board.
struct EventDiceBoxConfig {
  int boxId = 0;
  EventDiceBoxType boxType = EventDiceBoxType::Item;
  BaseItemConfig rewardConfig;  // what an Item square pays
  FIELDS(EventDiceBoxConfig, boxId, boxType, rewardConfig)
};

/// The dice event in its three sets. The schedule names a set by `configId`; any id but 1 and 2 gives the first.
class EventDiceScriptableObject : public BaseDatabaseScriptableObject {
 public:
  static constexpr int kBoardSize = 24;

  void Init() override;
  void CheckRules(TableRules& rules) const override;

  const std::vector<ExchangeItemConfig>& GetExchangeItemConfigs(int configId) const;
  const std::vector<EventDiceBoxConfig>& GetBox(int configId) const;
  const std::vector<BaseBattlePassLevelConfig>& GetBattlePassLevel(int configId) const;
  const std::vector<BaseItemRate>& GetLuckyWheel(int configId) const;
  /// The prize of landing on that position of the board, drawn anew on each call.
  const BaseItemConfig& GetRewardBox(int boxId, int configId) const;

  std::vector<ExchangeItemConfig> exchangeItem, exchangeItem1, exchangeItem2;
  std::vector<BaseBattlePassLevelConfig> battlePassLevel, battlePassLevel1, battlePassLevel2;
  std::vector<EventDiceBoxConfig> boxs, boxs1, boxs2;
  std::vector<BaseItemRate> gift;
  std::vector<BaseItemRate> luckyWheelCurencyReward;
  std::vector<BaseItemRate> luckyWheel, luckyWheel1, luckyWheel2;
  FIELDS(EventDiceScriptableObject, exchangeItem, exchangeItem1, exchangeItem2, battlePassLevel, battlePassLevel1,
         battlePassLevel2, boxs, boxs1, boxs2, gift, luckyWheelCurencyReward, luckyWheel, luckyWheel1, luckyWheel2)

 private:
  ListBaseItemRate _cacheGift, _cacheLuckyWheelCurencyReward, _cacheLuckyWheel, _cacheLuckyWheel1, _cacheLuckyWheel2;
};
