#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "platform/data/fields.h"

enum class SaveLocation {
  File,   // on disk: every change rewrites the file
  Cache,  // the copy in memory, loaded on first use; it reaches the disk with StoreCachedFile
};

/// Which save file an operation works on, and on which of its two copies.
struct SaveSettings {
  std::string path = "zq.brask";  // a plain file name in the data folder
  SaveLocation location = SaveLocation::Cache;

  SaveSettings At(SaveLocation other) const { return {path, other}; }
};

/// Key/value save files. Each is one JSON object whose members are `{"__type": ..., "value": ...}`.
///
/// Nothing the player has earned is lost silently: a write that fails is logged as an error, gives false and leaves the
/// old file whole, and a file that cannot be read is set aside (see json_file.h) before play goes on without it.
namespace SaveFiles {

/// What every operation uses unless it is given other settings. Change its path to switch to another save.
SaveSettings& DefaultSettings();

/// Save and Load, without the types. `read` is called with the key's value, if any; the result is whether it took it.
bool SaveEntry(std::string_view key, std::string_view typeName, Json value, const SaveSettings& settings);
bool LoadEntry(std::string_view key, const std::function<void(const Json&)>& read, const SaveSettings& settings);

/// LoadEntry in two steps, for reading many entries while the file is parsed only once.
Json LoadContent(const SaveSettings& settings);
bool ReadEntry(const Json& content, std::string_view key, const std::function<void(const Json&)>& read,
               const SaveSettings& settings);

template <class T>
bool Save(std::string_view key, const T& value, const SaveSettings& settings = DefaultSettings()) {
  return SaveEntry(key, TypeNameOf(value), ToJson(value), settings);
}

/// A new T with the stored fields read over its defaults; `fallback` when the entry is missing or unreadable.
template <class T>
T Load(std::string_view key, T fallback = {}, const SaveSettings& settings = DefaultSettings()) {
  LoadEntry(key, [&](const Json& value) { fallback = FromJson<T>(value); }, settings);
  return fallback;
}

bool KeyExists(std::string_view key, const SaveSettings& settings = DefaultSettings());
bool DeleteKey(std::string_view key, const SaveSettings& settings = DefaultSettings());

/// Replaces the whole file. A text that is no JSON object throws JsonError and changes nothing.
bool SaveRaw(std::string_view text, const SaveSettings& settings = DefaultSettings());

// The rest ignore the location.

/// Replaces the copy in memory by what is on disk. Does nothing when there is no file.
void CacheFile(const SaveSettings& settings = DefaultSettings());

/// Writes the copy in memory, if there is one, to disk.
bool StoreCachedFile(const SaveSettings& settings = DefaultSettings());

/// Like `StoreCachedFile`, without waiting for the disk. Whatever touches the files next does wait, another such write
/// included.
void StoreInBackground(const SaveSettings& settings = DefaultSettings());
bool IsStoringInBackground();

/// Whether the file is on disk.
bool FileExists(const SaveSettings& settings = DefaultSettings());

/// Deletes the file and its copy in memory, which the next store would otherwise bring back.
void DeleteFile(const SaveSettings& settings = DefaultSettings());

/// Adds text to the end of a file that is not a key/value save.
bool AppendRaw(std::string_view text, const SaveSettings& settings);

}  // namespace SaveFiles
