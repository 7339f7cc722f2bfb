#pragma once

#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/shop/offers.h"
#include "platform/data/stable_list.h"

/// Where the arrow from one step to the next points.
ENUM(ArrowType, None, Top, Right, Bottom, Left)

/// A spreadsheet row, of which one or more make a step.
struct ContinuousBundleLevelConfigCsv {
  int bundleId = 0;
  int level = 0;
  ArrowType arrowType = ArrowType::None;
  RewardType rewardType = RewardType::Free;
  std::string productId;
  std::vector<BaseItemConfig> reward;
  FIELDS(ContinuousBundleLevelConfigCsv, bundleId, level, arrowType, rewardType, productId, reward)
};

/// One step of a chain.
struct ContinuousBundleLevelConfig {
  /// Takes over what the row fills in.
  void Convert(const ContinuousBundleLevelConfigCsv& csv);

  int level = 0;
  RewardType rewardType = RewardType::Free;
  ArrowType arrowType = ArrowType::None;
  std::string productId;  // of a step that is paid in the store
  std::vector<BaseItemConfig> rewards;
  FIELDS(ContinuousBundleLevelConfig, level, rewardType, arrowType, productId, rewards)
};

/// A chain of rewards that are taken in order.
struct ContinuousBundleConfig {
  ContinuousBundleLevelConfig& GetOrCreateLevelConfig(int level);

  int bundleId = 0;
  StableList<ContinuousBundleLevelConfig> levelConfigs;
  FIELDS(ContinuousBundleConfig, bundleId, levelConfigs)
};

/// When a chain shows. The conditions are ids of the table's `conditionConfigs`.
struct ContinuousBundleTriggerConfig : TimedBundleConfig {
  int bundleId = 0;
  std::vector<int> triggerCondition;  // all must pass
  std::vector<int> exitCondition;
  FIELDS(ContinuousBundleTriggerConfig, bundleId, triggerCondition, exitCondition)
};

/// The continuous bundles.
class ContinuousBundleScriptableObject : public BaseDatabaseScriptableObject {
 public:
  /// Adds an empty chain when there is none of that id.
  ContinuousBundleConfig& GetConfig(int id);
  const ContinuousBundleTriggerConfig* GetTriggerConfig(int id) const;
  const ConditionConfig* GetCondition(int id) const { return FindRow(conditionConfigs, &ConditionConfig::id, id); }
  void CheckRules(TableRules& rules) const override;

  StableList<ContinuousBundleConfig> configs;
  std::vector<ContinuousBundleTriggerConfig> triggerConfigs;
  std::vector<ConditionConfig> conditionConfigs;
  FIELDS(ContinuousBundleScriptableObject, configs, triggerConfigs, conditionConfigs)
};
