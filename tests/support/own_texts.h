#pragma once

#include <string>
#include <utility>

#include "platform/assets/asset_store.h"
#include "platform/assets/string_tables.h"
#include "platform/core/global.h"

/// Entries of a string table, for a test that is about what is made of them and not about the shipped wording.
inline void UseTexts(const std::string& table, std::string json) {
  Global<AssetStore>().Add("strings/test/" + table + ".json", std::move(json));
  Global<StringTables>().SetLocale("test");
}
