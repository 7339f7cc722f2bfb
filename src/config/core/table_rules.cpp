/*
 * Reports missing texts through Require, after joining a separate table and key into the
 * "table/key" form.
 */
#include "config/core/table_rules.h"

#include "platform/assets/string_tables.h"
#include "platform/core/global.h"

void TableRules::Text(std::string_view table, std::string_view key) { Text(fmt::format("{}/{}", table, key)); }

void TableRules::Text(std::string_view tableAndKey) {
  Require(Global<StringTables>().Find(tableAndKey), "the text \"{}\" is missing", tableAndKey);
}
