#pragma once

#include <optional>
#include <string>

#include "config/remote/config_providers.h"
#include "config/remote/remote_config_service.h"
#include "platform/data/fields.h"

/// The remote value of that key, read as a record. None when it is empty, null or not available yet; throws JsonError
/// for any other text that is no such record.
template <class Record>
std::optional<Record> ReadRemoteRecord(const IRemoteConfigService& service, const std::string& key) {
  const auto value = service.GetValue(key);
  const std::string text = value ? value->String() : "";
  if (text.empty()) return std::nullopt;
  return FromJson<std::optional<Record>>(Json::Parse(text));
}
