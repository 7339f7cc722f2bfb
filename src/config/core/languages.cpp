/*
 * Switches the language of the shown texts by looking up its row and passing that row's language
 * code to the global string tables.
 */
#include "config/core/languages.h"

#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "platform/assets/string_tables.h"
#include "platform/core/global.h"

bool SelectLanguage(int id) {
  const LanguageData* language = ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetLanguageData(id);
  if (!language || !language->active) return false;
  Global<StringTables>().SetLocale(language->languageCode);
  return true;
}
