/*
 * Key/value operations all pass through WithContent, which gives them either a freshly parsed file
 * or the copy in memory. Change builds on it and writes the result back when the settings name the
 * file. One shared BackgroundWrite does the storing of cached files, and PathOf waits for it, so
 * no operation meets a file half way through a save. Files found damaged are remembered by name
 * until TakeDamage asks.
 */
#include "platform/storage/save_files.h"

#include <set>

#include "platform/core/global.h"
#include "platform/storage/background_write.h"
#include "platform/storage/files.h"
#include "platform/storage/json_file.h"
#include "platform/storage/save_health.h"

namespace SaveFiles {
namespace {

struct SaveState {
  SaveSettings defaults;
  std::map<std::string, Json> cachedFiles;
  std::set<std::string> damagedFiles;
};

std::map<std::string, Json>& CachedFiles() { return Global<SaveState>().cachedFiles; }

/// The file, which nobody is writing now.
std::filesystem::path PathOf(const SaveSettings& settings) {
  // Finds a writer only if one exists; without it there is nothing to wait for.
  if (auto* write = FindGlobal<BackgroundWrite>()) write->Finish();
  return Files::InDataFolder(settings.path);
}

Json LoadFile(const SaveSettings& settings) {
  return JsonFile::Load(PathOf(settings), [&] { Global<SaveState>().damagedFiles.insert(settings.path); });
}

/// Calls `use` with the content of the copy that the settings name.
auto WithContent(const SaveSettings& settings, auto use) {
  // This content is a temporary, so changes to it are lost unless `use` stores them, as Change
  // does.
  if (settings.location == SaveLocation::File) {
    Json content = LoadFile(settings);
    return use(content);
  }
  // The check comes first because the arguments of emplace are evaluated in any case, which would
  // read the file every time.
  if (!CachedFiles().contains(settings.path)) CachedFiles().emplace(settings.path, LoadFile(settings));
  // `use` gets a reference into the map, so what it changes stays in memory for later calls.
  return use(CachedFiles().at(settings.path));
}

bool Change(const SaveSettings& settings, auto change) {
  return WithContent(settings, [&](Json& content) {
    change(content);
    // In the cache a change cannot fail, so it gives true without touching the disk. For the file,
    // the result is that of the write.
    return settings.location == SaveLocation::Cache || JsonFile::Store(PathOf(settings), content.Dump());
  });
}

}  // namespace

SaveSettings& DefaultSettings() { return Global<SaveState>().defaults; }

bool SaveEntry(std::string_view key, std::string_view typeName, Json value, const SaveSettings& settings) {
  return Change(settings, [&](Json& content) {
    // Replaces the whole entry, so nothing of an earlier value or type remains under the key.
    Json& entry = content[key] = Json::Object({{"__type", typeName}});
    entry["value"] = std::move(value);
  });
}

bool LoadEntry(std::string_view key, const std::function<void(const Json&)>& read, const SaveSettings& settings) {
  return WithContent(settings, [&](const Json& content) { return ReadEntry(content, key, read, settings); });
}

Json LoadContent(const SaveSettings& settings) {
  return WithContent(settings, [](const Json& content) { return content; });
}

bool ReadEntry(const Json& content, std::string_view key, const std::function<void(const Json&)>& read,
               const SaveSettings& settings) {
  if (!content.Has(key)) return false;
  try {
    // An exception other than JsonError passes through to the caller, and the file is then not
    // reported as damaged.
    read(content.At(key).At("value"));
    return true;
  } catch (JsonError& error) {
    // The caller goes on with defaults, and will soon save those over the entry.
    error.InMember(key);
    // What is copied is the file on disk, even if `content` came from memory.
    JsonFile::KeepCopy(PathOf(settings), error.what());
    Global<SaveState>().damagedFiles.insert(settings.path);
    return false;
  }
}

// Asking also clears the mark: after one damaged load the first call gives true and the next
// false, until damage is found again.
bool TakeDamage(const SaveSettings& settings) { return Global<SaveState>().damagedFiles.erase(settings.path) > 0; }

bool KeyExists(std::string_view key, const SaveSettings& settings) {
  return WithContent(settings, [&](const Json& content) { return content.Has(key); });
}

bool DeleteKey(std::string_view key, const SaveSettings& settings) {
  // An absent key counts as deleted and causes no write.
  return !KeyExists(key, settings) || Change(settings, [&](Json& content) { content.Remove(key); });
}

bool SaveRaw(std::string_view text, const SaveSettings& settings) {
  // Parsed and checked before Change, so a bad text leaves both the file and the copy in memory
  // alone.
  Json replacement = Json::Parse(text);
  if (!replacement.IsObject()) replacement.Expected("an object");
  // Change loads the old content first if it is not in memory, so a damaged file is set aside
  // rather than overwritten.
  return Change(settings, [&](Json& content) { content = std::move(replacement); });
}

void CacheFile(const SaveSettings& settings) {
  // Without the check, a missing file would load as an empty object and wipe the copy in memory.
  if (FileExists(settings)) CachedFiles().insert_or_assign(settings.path, LoadFile(settings));
}

bool StoreCachedFile(const SaveSettings& settings) {
  const auto cached = CachedFiles().find(settings.path);
  // Having no copy in memory counts as success. The path needs no PathOf here, since StoreNow
  // itself waits for the earlier write.
  return cached == CachedFiles().end() ||
         Global<BackgroundWrite>().StoreNow(Files::InDataFolder(settings.path), cached->second.Dump());
}

void StoreInBackground(const SaveSettings& settings) {
  const auto cached = CachedFiles().find(settings.path);
  if (cached == CachedFiles().end()) return;
  // The text is made here, before the thread starts, so the game may change the copy in memory
  // while it is being written.
  Global<BackgroundWrite>().Start(Files::InDataFolder(settings.path), cached->second.Dump());
}

bool IsStoringInBackground() {
  const auto* write = FindGlobal<BackgroundWrite>();
  return write && write->IsRunning();
}

bool HasStoreFailed() {
  const auto* write = FindGlobal<BackgroundWrite>();
  return write && write->HasFailed();
}

bool FileExists(const SaveSettings& settings) { return std::filesystem::exists(PathOf(settings)); }

void DeleteFile(const SaveSettings& settings) {
  // PathOf waits for a running write first; otherwise that could put the file back after its
  // removal.
  std::filesystem::remove(PathOf(settings));
  CachedFiles().erase(settings.path);
}

bool AppendRaw(std::string_view text, const SaveSettings& settings) {
  // The whole file is read and replaced, not extended in place, so a failure leaves the old text
  // complete. A missing file starts out empty.
  return JsonFile::Store(PathOf(settings), Files::Read(PathOf(settings)).value_or("").append(text));
}

}  // namespace SaveFiles
