/*
 * Splits a save into one compressed envelope per key and joins such entries again. Pack takes the
 * separate records out of the save, so that what remains becomes the common entry. Unpack starts
 * from the common entry, adds the separate records and spreads the common records over the top
 * level.
 */
#include "domain/cloud/cloud_entries.h"

#include "domain/player/player_data.h"
#include "platform/storage/compression.h"

namespace {

std::string Envelope(const Json& content) {
  // A null record becomes an empty string, which Open reports as nullopt and Unpack answers by
  // dropping the key.
  const std::string compressed = content.IsNull() ? "" : Compression::CompressString(content.Dump());
  return Json::Object({{std::string(PlayerData::COMPRESSEDKEY), compressed}}).Dump();
}

}  // namespace

const std::vector<std::string>& CloudEntries::Keys() {
  static const std::vector<std::string> keys{"__inventory", "__hero", std::string(PlayerData::CommonDataKey),
                                             "__quest"};
  return keys;
}

UserDataEntries CloudEntries::Pack(Json save) {
  UserDataEntries entries;
  for (const std::string& key : Keys()) entries.emplace_back(key, Envelope(save.Remove(key)));
  // The common entry got a placeholder above to keep its position. It can be filled only now, when
  // the loop has removed the other records from the save.
  for (auto& [key, text] : entries) {
    if (key == PlayerData::CommonDataKey) text = Envelope(save);
  }
  return entries;
}

Json CloudEntries::Unpack(const GetUserDataResult& entries) {
  const std::string& commonEntry = entries.Data.at(std::string(PlayerData::CommonDataKey));
  Json save = ParseObject(commonEntry);
  for (const std::string& key : Keys()) {
    if (key == PlayerData::CommonDataKey || !entries.Data.contains(key)) continue;
    if (std::optional<Json> record = Open(entries.Data.at(key))) {
      save[key] = std::move(*record);
    } else {
      save.Remove(key);
    }
  }
  // Without an envelope the first parse already put the common records in place. With one, they
  // are unfolded here and replace separate records of the same name.
  if (save.Has(PlayerData::COMPRESSEDKEY)) {
    std::optional<Json> common = Open(commonEntry);
    if (!common) throw JsonError("the common entry is empty");
    for (JsonMember& record : common->Members()) save[record.name] = std::move(record.value);
    save.Remove(PlayerData::COMPRESSEDKEY);
  }
  return save;
}

std::optional<Json> CloudEntries::Open(std::string_view entry) {
  Json parsed = ParseObject(entry);
  const Json* compressed = parsed.Find(PlayerData::COMPRESSEDKEY);
  if (!compressed) return parsed;
  if (compressed->AsString().empty()) return std::nullopt;
  return ParseObject(Compression::DecompressString(compressed->AsString()));
}

Json CloudEntries::ParseObject(std::string_view text) {
  Json json = Json::Parse(text);
  if (!json.IsObject()) json.Expected("an object");
  return json;
}
