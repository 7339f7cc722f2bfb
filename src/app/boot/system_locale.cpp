/*
 * Picks the game's language at the start. The device's tag is mapped to one of the game's codes,
 * and that code is looked up among the languages the config offers. A match is selected and stored
 * with a flag, so later starts go straight to the stored choice. The language config must be
 * loaded before this runs.
 */
#include "app/boot/system_locale.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/languages.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/setting_record.h"
#include "platform/assets/string_tables.h"
#include "platform/core/global.h"
#include "platform/device/device.h"

namespace {

/// A tag, or its beginning, and the game's code for it.
constexpr std::pair<std::string_view, std::string_view> kLocaleCodes[] = {
    {"fr", "fr"},         {"de", "de-DE"},    {"id", "id"},       {"it", "it"},        {"ja", "ja"},
    {"ko", "ko"},         {"pt", "pt"},       {"ru", "ru"},       {"es", "es"},        {"th", "th"},
    {"tr", "tr"},         {"vi", "vi"},       {"hi", "hi"},       {"zh-CN", "zh-CN"},  {"zh-SG", "zh-CN"},
    {"zh-Hans", "zh-CN"}, {"zh-TW", "zh-TW"}, {"zh-HK", "zh-TW"}, {"zh-Hant", "zh-TW"}};

}  // namespace

std::string MapSystemLanguageToLocaleCode(std::string_view language) {
  for (const auto& [tag, code] : kLocaleCodes) {
    // The dash keeps a tag from matching the start of a longer word: "de-AT" gives "de-DE", but
    // "dex" does not. A match that is not equal is longer than the tag, so the index is in range.
    // "zh-Hant-HK" gives "zh-TW", while a bare "zh" matches no entry and falls to English.
    if (language == tag || (language.starts_with(tag) && language[tag.size()] == '-')) return std::string(code);
  }
  return std::string(StringTables::kEnglish);
}

void SetLocaleBySystem(const SettingRoammingData& setting) {
  if (!setting.wasAutoSetLanguageBySystem) {
    const std::string code = MapSystemLanguageToLocaleCode(Device::SystemLanguage());
    const auto offered = ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetActiveLanguage();
    const auto spoken = std::ranges::find(offered, code, &LanguageData::languageCode);
    if (spoken != offered.end()) {
      SelectLanguage(spoken->id);
      PlayerData::Manager().SettingRoammingData.Update([&](SettingRoammingData& saved) {
        saved.language = spoken->id;
        saved.wasAutoSetLanguageBySystem = true;
      });
      return Log::Info("Set locale by system: {}", code);
    }
    // The flag stays unset here, so the device's language is tried again next time.
    Log::Warning("No matching locale found for system culture: {}", code);
  }
  // A stored language that cannot be selected gives way to language 0.
  if (!SelectLanguage(setting.language)) SelectLanguage(0);
}
