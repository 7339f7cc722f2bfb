#include "app/boot/system_locale.h"

#include <algorithm>

#include "config/core/config_utils.h"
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

bool IsActiveLanguage(const std::string& code) {
  const auto languages = ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetActiveLanguage();
  return std::ranges::count(languages, code, &LanguageData::languageCode) > 0;
}

}  // namespace

std::string MapSystemLanguageToLocaleCode(std::string_view language) {
  for (const auto& [tag, code] : kLocaleCodes) {
    if (language == tag || (language.starts_with(tag) && language[tag.size()] == '-')) return std::string(code);
  }
  return std::string(StringTables::kEnglish);
}

void SetLocaleBySystem(const SettingRoammingData& setting) {
  StringTables& strings = Global<StringTables>();
  const std::vector<std::string> locales = strings.Locales();
  if (!setting.wasAutoSetLanguageBySystem) {
    const std::string code = MapSystemLanguageToLocaleCode(Device::SystemLanguage());
    const auto locale = std::ranges::find(locales, code);
    if (locale != locales.end() && IsActiveLanguage(code)) {
      strings.SetLocale(code);
      PlayerData::Manager().SettingRoammingData.Update([&](SettingRoammingData& saved) {
        saved.language = static_cast<int>(locale - locales.begin());
        saved.wasAutoSetLanguageBySystem = true;
      });
      return Log::Info("Set locale by system: {}", code);
    }
    Log::Warning("No matching locale found for system culture: {}", code);
  }
  const bool isKnown = setting.language >= 0 && setting.language < std::ssize(locales);
  strings.SetLocale(locales.at(isKnown ? setting.language : 0));
}
