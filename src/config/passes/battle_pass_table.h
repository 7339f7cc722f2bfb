#pragma once

#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"

/// A level of a pass.
struct BaseBattlePassLevelConfig {
  bool HasRedletterItem() const { return FindRow(rewards, &BaseItemConfig::itemType, ItemType::Redletter); }

  int level = 0;
  int exp = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(BaseBattlePassLevelConfig, level, exp, rewards)
};

/// A level of the seasonal battle pass.
struct BattlePassLevelConfig : BaseBattlePassLevelConfig {
  bool isPremiumSuper = false;  // its premium reward needs the dearer purchase
  FIELDS(BattlePassLevelConfig, isPremiumSuper)
};

/// How many season quests are kept active from a day of the season on.
struct UnlockQuestBattlePassConfig {
  int day = 0;
  int normalQuest = 0;
  int premiumQuest = 0;
  FIELDS(UnlockQuestBattlePassConfig, day, normalQuest, premiumQuest)
};

/// The seasonal battle pass. Its first two seasons have sets of levels of their own, and all others share set 0.
class BattlePassScriptableObject : public BaseDatabaseScriptableObject {
 public:
  /// Set 0 for anything but 1 and 2.
  const std::vector<BattlePassLevelConfig>& GetBattlePassConfig(int season) const;
  /// The latest step reached; null before the first.
  const UnlockQuestBattlePassConfig* GetUnlockQuest(int day) const;
  const UnlockQuestBattlePassConfig* GetNextUnlockQuest(int currenDay) const;
  void CheckRules(TableRules& rules) const override;

  std::vector<BattlePassLevelConfig> battlePassLevelConfig0;
  std::vector<BattlePassLevelConfig> battlePassLevelConfig1;
  std::vector<BattlePassLevelConfig> battlePassLevelConfig2;
  std::vector<UnlockQuestBattlePassConfig> unlockQuestBattlePassConfig;
  FIELDS(BattlePassScriptableObject, battlePassLevelConfig0, battlePassLevelConfig1, battlePassLevelConfig2,
         unlockQuestBattlePassConfig)
};
