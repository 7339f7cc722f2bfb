#pragma once

#include <string>
#include <string_view>

#include "platform/data/fields.h"

class TableRules;

/// What a bundle or an offer waits for. docs/economy.md says what the two values of each kind hold.
ENUM(TriggerBundleType, None, AccountLevel, LevelHero, LevelAnyHero, Bought, Time, ClearCampaign, BasicSwordLevel = 10,
     EquipmentLevel, DaggerLevel, KatanaLevel, HasEquipment, BuyBundle, LoseCampaign, UseResource, OpenChest,
     OpenChestHero, OpenChestSilver, OpenChestGold, HasEquipmentRarity, PlayTimeSession, SpentAnyEquipmentShard,
     TotalIAPPurchase, NonIAPPurchase, Tower, NotEnoughStamina)

/// A condition about the player, which the offer engine tests.
class IBundleCondition {
 public:
  virtual ~IBundleCondition() = default;
  virtual TriggerBundleType ConditionType() const = 0;
  virtual const std::string& ConditionValue1() const = 0;
  virtual const std::string& ConditionValue2() const = 0;
};

/// When a bundle or an offer appears.
struct BundleCondition : IBundleCondition {
  TriggerBundleType ConditionType() const override { return conditionType; }
  const std::string& ConditionValue1() const override { return conditionValue1; }
  const std::string& ConditionValue2() const override { return conditionValue2; }

  TriggerBundleType conditionType = TriggerBundleType::None;
  std::string conditionValue1;
  std::string conditionValue2;
  FIELDS(BundleCondition, conditionType, conditionValue1, conditionValue2)
};

/// When a bundle ends.
struct ExitBundleCondition : IBundleCondition {
  TriggerBundleType ConditionType() const override { return exitConditionType; }
  const std::string& ConditionValue1() const override { return exitConditionValue1; }
  const std::string& ConditionValue2() const override { return exitConditionValue2; }

  TriggerBundleType exitConditionType = TriggerBundleType::None;
  std::string exitConditionValue1;
  std::string exitConditionValue2;
  FIELDS(ExitBundleCondition, exitConditionType, exitConditionValue1, exitConditionValue2)
};

/// A condition that continuous bundles name by its number.
struct ConditionConfig : BundleCondition {
  int id = 0;
  FIELDS(ConditionConfig, id)
};

/// The values have the form that the offer engine parses.
void CheckCondition(std::string_view owner, const IBundleCondition& condition, TableRules& rules);
