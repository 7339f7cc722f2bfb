/*
 * Ties the price rows to ConfigConstants::CountReviveMax, so raising that limit calls for more
 * rows in costRevive.
 */
#include "config/tables/revive_table.h"

#include "config/core/config_constants.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(ReviveScriptableObject)

void ReviveScriptableObject::CheckRules(TableRules& rules) const {
  rules.Covers("reviveData", reviveData, 1);
  rules.Covers("costRevive", costRevive, ConfigConstants::CountReviveMax);
  rules.Numbered("costRevive", costRevive, &CostRevive::id);
}
