#pragma once

// Pins what goes wrong while an asset is read on the file and the field that are to blame.

#include <string>
#include <string_view>
#include <vector>

class Json;

/// In a catch block: throws the error on as a JsonError at `path` in the asset's file, unless it names a file already.
[[noreturn]] void RethrowInAsset(std::string_view key, std::string_view path = {});

/// Runs `read`, which reads what stands at `path` in the asset.
template <class Read>
decltype(auto) InAsset(std::string_view key, std::string_view path, Read read) {
  try {
    return read();
  } catch (...) {
    RethrowInAsset(key, path);
  }
}

/// The errors that RethrowInAsset has thrown, as `Global<AssetFaults>()`. Everything that builds on a broken file fails
/// in the same way, so only the first of each file, and of each problem, is kept.
struct AssetFaults {
  std::vector<std::string> messages;
};

/// How many characters of an error's path ("rows[2].cost") lead somewhere in `json`. Of several files that were laid
/// over one another, the last one that goes furthest gave the value.
size_t FollowedLength(const Json& json, std::string_view path);

/// The path of the first text or number in `json` that reads as `value`; empty when there is none.
std::string PathOfValue(const Json& json, std::string_view value);
