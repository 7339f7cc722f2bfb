/*
 * Reads lists of named numbers, either one by its name or the flagged ones as texts.
 */
#include "config/core/small_records.h"

#include "config/core/row_index.h"
#include "platform/text/format.h"

float GetCustomValue(const std::vector<ConfigCustom>& values, std::string_view name) {
  const ConfigCustom* value = FindRow(values, &ConfigCustom::config_name, name);
  return value ? value->config_value : 0;
}

std::vector<std::string> GetLocalizedParams(const std::vector<ConfigCustom>& values) {
  std::vector<std::string> params;
  for (const ConfigCustom& value : values) {
    // Unflagged numbers take no place: with the first and third flagged, the third becomes
    // params[1].
    if (value.is_localized_param) params.push_back(ToText(value.config_value, "0.##"));
  }
  return params;
}
