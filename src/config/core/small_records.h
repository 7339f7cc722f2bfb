#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/data/fields.h"

/// A named number of a passive or of a map buff.
struct ConfigCustom {
  std::string config_name;
  float config_value = 0;
  bool is_localized_param = false;  // it fills a place in the owner's description
  FIELDS(ConfigCustom, config_name, config_value, is_localized_param)
};

/// The number of exactly that name, or 0.
float GetCustomValue(const std::vector<ConfigCustom>& values, std::string_view name);
/// The numbers that fill the description, in list order and with at most two decimals.
std::vector<std::string> GetLocalizedParams(const std::vector<ConfigCustom>& values);

/// A step of a schedule that follows the battle's time.
struct ValueTimeConfig {
  int time = 0;  // the second from which the step applies
  float value = 0;
  FIELDS(ValueTimeConfig, time, value)
};

/// A step that also brings an upper bound.
struct ValueTimeWithMaxConfig : ValueTimeConfig {
  float max = 0;
  FIELDS(ValueTimeWithMaxConfig, max)
};
