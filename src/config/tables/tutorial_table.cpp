/*
 * Checks that tutorial keys are unique and that the two tutorials named by constants, for the
 * controller and the active skill, have rows.
 */
#include "config/tables/tutorial_table.h"

#include "config/core/config_constants.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(TutorialContainer)

void TutorialContainer::CheckRules(TableRules& rules) const {
  rules.Unique("config", config, &TutorialConfigItem::key);
  for (const char* key : {TutorialKeys::controller_tut, TutorialKeys::active_skill_tut}) {
    rules.Require(FindRow(config, &TutorialConfigItem::key, key), "{} is missing", key);
  }
}
