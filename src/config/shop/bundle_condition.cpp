/*
 * Checks the two text values of a condition against the pattern that its kind demands. Both are
 * joined by a semicolon, so one pattern covers the pair, and a mismatch is reported to the rules
 * under the owner's name.
 */
#include "config/shop/bundle_condition.h"

#include <regex>

#include "config/core/table_rules.h"

namespace {

/// Of both values, joined by ";".
const char* FormOf(TriggerBundleType type) {
  switch (type) {
    using enum TriggerBundleType;
    case AccountLevel:
    case Time:
    case OpenChest:
    case OpenChestHero:
    case OpenChestSilver:
    case OpenChestGold:
    case PlayTimeSession:
      return R"(\d+;)";
    case LevelHero:
    case LevelAnyHero:
    case ClearCampaign:
    case LoseCampaign:
    case BasicSwordLevel:
    case EquipmentLevel:
    case DaggerLevel:
    case KatanaLevel:
      return R"(-?\d+;\d+)";
    case HasEquipment:
      // The second value may be empty, one number or two: "5;", "5;2" and "5;2;3" all match.
      return R"(\d+;(\d+(;\d+)?)?)";
    case HasEquipmentRarity:
      return R"([A-Za-z]+;[A-Za-z]+;(-1|\d+))";
    case TotalIAPPurchase:
    case Tower:
      return R"(\d+(\.\d+)?;)";
    default:
      return ".*";
  }
}

}  // namespace

void CheckCondition(std::string_view owner, const IBundleCondition& condition, TableRules& rules) {
  const std::string values = condition.ConditionValue1() + ";" + condition.ConditionValue2();
  // The whole text must match, so an account level of "10" with a second value "5" fails.
  rules.Require(std::regex_match(values, std::regex(FormOf(condition.ConditionType()))),
                "{}: \"{}\" are no values for {}", owner, values, condition.ConditionType());
}
