#pragma once

#include <optional>
#include <string>

#include "config/remote/config_providers.h"
#include "config/remote/remote_config_service.h"
#include "platform/core/log.h"
#include "platform/data/fields.h"

/// The remote value of that key, read as a record. None when it is empty, null, not available yet or no such record.
template <class Record>
std::optional<Record> ReadRemoteRecord(const IRemoteConfigService& service, const std::string& key) {
  const auto value = service.GetValue(key);
  const std::string text = value ? value->String() : "";
  if (text.empty()) return std::nullopt;
  try {
    return FromJson<std::optional<Record>>(Json::Parse(text));
  } catch (const JsonError& error) {
    Log::Warning("The remote value of {} cannot be read: {}", key, error.what());
    return std::nullopt;
  }
}
