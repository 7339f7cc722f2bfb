/*
 * Builds chains of reward steps from spreadsheet rows, finds them by id and checks how they hang
 * together. Rows with the same bundle id and level are meant to gather in one step, which the two
 * find-or-add methods supply and Convert then fills. A chain, its trigger and the trigger's
 * conditions are tied together by numbers alone, so CheckRules follows those numbers.
 */
#include "config/shop/continuous_bundle_table.h"

#include "config/core/row_queries.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(ContinuousBundleScriptableObject)

void ContinuousBundleLevelConfig::Convert(const ContinuousBundleLevelConfigCsv& csv) {
  // A default cell counts as left blank, so a later row of the step can't turn an earlier IAP back
  // to Free.
  if (csv.rewardType > RewardType::Free) rewardType = csv.rewardType;
  if (csv.arrowType > ArrowType::None) arrowType = csv.arrowType;
  if (!csv.productId.empty()) productId = csv.productId;
  for (const BaseItemConfig& reward : csv.reward) {
    // Rewards add up over the rows of a step, while the fields above are overwritten. Entries
    // without a quantity are dropped.
    if (reward.quantity > 0) rewards.push_back(reward);
  }
}

ContinuousBundleLevelConfig& ContinuousBundleConfig::GetOrCreateLevelConfig(int level) {
  return FindOrAddRow(levelConfigs, &ContinuousBundleLevelConfig::level, level);
}

ContinuousBundleConfig& ContinuousBundleScriptableObject::GetConfig(int id) {
  return FindOrAddRow(configs, &ContinuousBundleConfig::bundleId, id);
}

const ContinuousBundleTriggerConfig* ContinuousBundleScriptableObject::GetTriggerConfig(int id) const {
  return FindRow(triggerConfigs, &ContinuousBundleTriggerConfig::bundleId, id);
}

void ContinuousBundleScriptableObject::CheckRules(TableRules& rules) const {
  rules.Unique("configs", configs, &ContinuousBundleConfig::bundleId);
  rules.Unique("conditionConfigs", conditionConfigs, &ConditionConfig::id);
  for (const ConditionConfig& condition : conditionConfigs) {
    CheckCondition(fmt::format("condition {}", condition.id), condition, rules);
  }
  for (const ContinuousBundleConfig& chain : configs) {
    rules.Require(GetTriggerConfig(chain.bundleId), "chain {} has no trigger", chain.bundleId);
    rules.Numbered(fmt::format("chain {}", chain.bundleId), chain.levelConfigs, &ContinuousBundleLevelConfig::level);
    for (const ContinuousBundleLevelConfig& step : chain.levelConfigs) {
      // Only a step paid in the store needs a product; Free, Ads and Gem steps may leave it empty.
      rules.Require(step.rewardType != RewardType::IAP || !step.productId.empty(), "step {} of chain {} has no product",
                    step.level, chain.bundleId);
    }
  }
  for (const ContinuousBundleTriggerConfig& trigger : triggerConfigs) {
    rules.Text(trigger.productId);
    for (const auto* ids : {&trigger.triggerCondition, &trigger.exitCondition}) {
      for (const int id : *ids) {
        rules.Require(GetCondition(id), "chain {} names the missing condition {}", trigger.bundleId, id);
      }
    }
  }
}
