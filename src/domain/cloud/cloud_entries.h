#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/json.h"
#include "platform/services/player_data_client.h"

/// How a save file travels: the three largest records in an entry each and the rest in a fourth, every one as
/// `{"compressed": "<base64 of gzip>"}`. Whatever cannot be read throws.
namespace CloudEntries {

/// In the order in which they are sent.
const std::vector<std::string>& Keys();

UserDataEntries Pack(Json save);
/// The save file's content, given an answer that has the common entry.
Json Unpack(const GetUserDataResult& entries);

/// The object in one entry, with or without an envelope. Empty for the envelope of a record that was missing.
std::optional<Json> Open(std::string_view entry);
Json ParseObject(std::string_view text);

}  // namespace CloudEntries
