#pragma once

#include <optional>
#include <string>

#include "server/title/schedules.h"

/// A mode's season schedule, which the preferences keep for a while so that not every start has to fetch it.
struct BaseEventSeasonConfigCachePrefs {
  /// Nothing once it has expired, and then it is also deleted.
  static std::optional<BaseEventSeasonConfigServer> GetConfig(const std::string& key, DateTime now);
  static void Save(const std::string& key, const BaseEventSeasonConfigCachePrefs& data);

  std::optional<BaseEventSeasonConfigServer> Data;
  DateTime Expired;
  FIELDS(BaseEventSeasonConfigCachePrefs, Data, Expired)
};
