/*
 * Stores a season schedule in the preferences as JSON, together with the time at which it expires.
 * `GetConfig` returns it only while the caller's `now` is before that time.
 */
#include "server/title/season_config_cache.h"

#include "platform/core/log.h"
#include "platform/data/json_reader.h"
#include "platform/storage/preferences.h"

std::optional<BaseEventSeasonConfigServer> BaseEventSeasonConfigCachePrefs::GetConfig(const std::string& key,
                                                                                      DateTime now) {
  const std::string text = Preferences::GetString(key, "");
  if (text.empty()) return std::nullopt;
  try {
    const auto entry = FromJson<BaseEventSeasonConfigCachePrefs>(Json::Parse(text));
    if (now < entry.Expired) return entry.Data;
  } catch (const JsonError& error) {
    Log::Warning("The cached schedule \"{}\" cannot be read: {}", key, error.what());
  }
  // Reached by an expired entry and by an unreadable one, so neither is parsed again at the next
  // start.
  Preferences::DeleteKey(key);
  return std::nullopt;
}

void BaseEventSeasonConfigCachePrefs::Save(const std::string& key, const BaseEventSeasonConfigCachePrefs& data) {
  Preferences::SetString(key, ToJson(data).Dump());
  Preferences::Save();
}
