#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/event.h"

class Json;
class JsonReader;
class JsonWriter;

/// The texts that the player reads, as `Global<StringTables>()`. A table is assets/strings/<locale>/<table>.json, or
/// a folder of that name whose files are read together. What a locale lacks is shown in English.
class StringTables {
 public:
  using Table = std::map<std::string, std::string, std::less<>>;

  static constexpr std::string_view kEnglish = "en";

  /// The codes of the locales that have texts: English first, then the rest in alphabetical order.
  std::vector<std::string> Locales() const;
  const std::string& Locale() const { return locale; }
  void SetLocale(std::string code);

  bool HasTable(std::string_view table);
  /// Null when the table or the entry is missing.
  const std::string* Find(std::string_view table, std::string_view key);
  /// Null when the table or the entry of this "table/key" is missing.
  const std::string* Find(std::string_view tableAndKey);

  /// Decimals have the mark that the table "Numbers" names. Version numbers keep their points.
  std::string WithDecimalMark(std::string text);

  /// One locale's own entries; null when it has no such table.
  const Table* Entries(std::string_view code, std::string_view table);

  Event<> localeChanged;

 private:
  struct TableFiles {
    std::vector<std::string> unread;  // asset keys
    Table entries;
  };
  using Tables = std::map<std::string, TableFiles, std::less<>>;

  std::string locale{kEnglish};
  std::map<std::string, Tables, std::less<>> locales;
  int assetRevision = 0;
};

/// A field that names a text, written "table/key". The asset checks see to it that the text exists.
struct LocalizedString {
  std::string table;
  std::string key;

  bool IsEmpty() const { return key.empty(); }
  /// In the current locale. A missing text is logged as an error and reads as empty.
  std::string Text() const;
  bool operator==(const LocalizedString&) const = default;
};

void ReadJson(const Json& json, LocalizedString& value, JsonReader& reader);
Json WriteJson(const LocalizedString& value, JsonWriter& writer);
