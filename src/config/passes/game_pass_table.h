#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"
#include "platform/data/stable_list.h"

ENUM(GamePassCategoryType, EventLottery, EventGoldMineX2, BattlePassNormal)

/// A spreadsheet row, of which one or more make a level. The `Convert` methods take over what it fills in.
struct GamePassLevelConfigCsv {
  GamePassCategoryType categoryType = GamePassCategoryType::EventLottery;
  int groupId = 0;
  int level = 0;
  int exp = 0;
  std::string productId;
  std::string productId2;
  std::vector<BaseItemConfig> rewards;  // one for each lane
  FIELDS(GamePassLevelConfigCsv, categoryType, groupId, level, exp, productId, productId2, rewards)
};

/// A level of a game pass, with a free lane and two premium ones.
struct GamePassLevelConfig {
  void Convert(const GamePassLevelConfigCsv& row);

  int level = 0;
  int exp = 0;  // at which it is reached
  ItemList rewardsFree;
  ItemList rewardsPremium;
  ItemList rewardsPremium2;

  void AfterLoad() const;
  FIELDS(GamePassLevelConfig, level, exp, rewardsFree, rewardsPremium, rewardsPremium2)
};

/// A run of levels, and the products that open its two premium lanes.
struct GamePassGroupConfig {
  GamePassLevelConfig& GetOrCreateItem(int level);
  void Convert(const GamePassLevelConfigCsv& row);

  int groupId = 0;
  std::string productId;
  std::string productId2;
  StableList<GamePassLevelConfig> levels;
  FIELDS(GamePassGroupConfig, groupId, productId, productId2, levels)
};

/// One game pass.
struct GamePassCategoryConfig {
  GamePassGroupConfig& GetOrCreateGroup(int groupId);
  void Convert(const GamePassLevelConfigCsv& row);

  GamePassCategoryType categoryType = GamePassCategoryType::EventLottery;
  StableList<GamePassGroupConfig> group;
  FIELDS(GamePassCategoryConfig, categoryType, group)
};

/// The passes that are climbed with experience.
class GamePassScriptableObject : public BaseDatabaseScriptableObject {
 public:
  std::shared_ptr<GamePassCategoryConfig> GetCategory(GamePassCategoryType type) const;
  /// The table does not keep the one that it creates.
  std::shared_ptr<GamePassCategoryConfig> GetOrCreate(GamePassCategoryType type) const;
  void CheckRules(TableRules& rules) const override;

  std::shared_ptr<GamePassCategoryConfig> eventLottery;
  std::shared_ptr<GamePassCategoryConfig> eventGoldMineX2;
  std::shared_ptr<GamePassCategoryConfig> battlePassNormal;
  // Beyond the normal battle pass's last level, so much more experience earns this reward, so many times.
  ItemPtr rewardLoopBattlePassNormal;
  int limitLoopBattlePassNormal = 0;
  int expRequiredBattlePassNormal = 0;
  FIELDS(GamePassScriptableObject, eventLottery, eventGoldMineX2, battlePassNormal, rewardLoopBattlePassNormal,
         limitLoopBattlePassNormal, expRequiredBattlePassNormal)
};
