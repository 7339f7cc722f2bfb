/*
 * Finds asset files by key and caches what is made from them. Shipped files are scanned once into
 * an index that does not change afterwards, while added files lie over it and win in Find. Reading
 * goes through Open, which rejects missing, ambiguous and failing keys, then Read and Parse.
 * Parsed documents and loaded objects are cached separately: adding a file or making it fail drops
 * its entry from both, whereas releasing drops only the objects.
 */
#include "platform/assets/asset_store.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/core/paths.h"
#include "platform/storage/files.h"
#include "platform/text/strings.h"

namespace {

using Index = std::map<std::string, AssetFile, std::less<>>;

/// In these folders a file's key does not depend on the subfolder it is sorted into.
constexpr std::string_view kKeyedByName[] = {"templates/", "tables/", "data/", "atlases/"};

// "templates/enemies/Slime.json" becomes "Slime", while "rigs/humanoid.json" becomes
// "rigs/humanoid". A "%2F" in a name keyed file puts a slash into its key:
// "templates/ui%2FMenu.json" gives "ui/Menu". Extensions other than ".json" stay in the key.
std::string KeyOf(std::string_view path) {
  if (path.ends_with(".json")) path.remove_suffix(std::string_view(".json").size());
  if (std::ranges::none_of(kKeyedByName, [path](std::string_view folder) { return path.starts_with(folder); })) {
    return std::string(path);
  }
  return Strings::Replace(path.substr(path.rfind('/') + 1), "%2F", "/");
}

void Scan(const std::filesystem::path& root, Index& index) {
  if (!std::filesystem::is_directory(root)) return;
  // Joining with "" ends the root in a separator, so that cutting this length leaves a relative
  // path without a leading slash.
  const size_t rootLength = (root / "").native().size();
  for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
    const std::string path = entry.path().native().substr(rootLength);
    const bool hidden = path.starts_with('.') || path.find("/.") != std::string::npos;
    if (hidden || path.ends_with(".gen.json") || !entry.is_regular_file()) continue;
    const auto [file, added] = index.try_emplace(KeyOf(path), AssetFile{path, entry.path()});
    // The first file found keeps the key. A clash is only noted here and fails in Open, so one bad
    // pair does not stop the whole scan.
    if (!added) file->second.rival = path;
  }
}

const Index& Shipped() {
  static const Index index = [] {
    // Both folders share one index, so a generated file with the key of a shipped one becomes its
    // rival and does not replace it.
    Index files;
    Scan(Paths::Assets(), files);
    Scan(Paths::Generated() / "assets", files);
    return files;
  }();
  return index;
}

}  // namespace

void AssetStore::Add(std::string path, std::string text) {
  // The key is taken first, because the next line moves the path away.
  const std::string key = KeyOf(path);
  Add(key, AssetFile{.path = std::move(path), .text = std::move(text)});
}

void AssetStore::AddRoot(const std::filesystem::path& root) {
  Index files;
  Scan(root, files);
  for (auto& [key, file] : files) Add(key, std::move(file));
}

void AssetStore::Add(const std::string& key, AssetFile file) {
  added[key] = std::move(file);
  // Only the pointer goes. The old document stays in `documents`, so references that ParseOnce
  // gave out remain valid but show the old content.
  parsed.erase(key);
  Release(key);
  ++revision;
}

void AssetStore::SetFailing(const std::string& key, bool fails) {
  failing.erase(key);
  if (!fails) return;
  failing.insert(key);
  // Without dropping the caches, later loads would be served from them and never reach the check
  // in Open. Find still reports the file as existing.
  parsed.erase(key);
  Release(key);
}

const AssetFile* AssetStore::Find(std::string_view key) const {
  if (const auto file = added.find(key); file != added.end()) return &file->second;
  const auto file = Shipped().find(key);
  return shippedHidden || file == Shipped().end() ? nullptr : &file->second;
}

std::vector<std::string> AssetStore::KeysIn(std::string_view folder) const {
  const std::string prefix = std::string(folder) + (folder.empty() || folder.ends_with('/') ? "" : "/");
  // Where keys are paths, the sorted index holds a folder as one run, and the loop can start at
  // its lower bound and stop at its end. A folder inside or above one that is keyed by name needs
  // a full pass; so does "", which lies above them all.
  const bool isKeyedByPath = std::ranges::none_of(
      kKeyedByName, [&](std::string_view other) { return other.starts_with(prefix) || prefix.starts_with(other); });
  std::map<std::string_view, const std::string*> byPath;
  for (const Index* index : {&Shipped(), &added}) {
    for (auto entry = isKeyedByPath ? index->lower_bound(prefix) : index->begin(); entry != index->end(); ++entry) {
      const auto& [key, file] = *entry;
      if (isKeyedByPath && !key.starts_with(prefix)) break;
      // Comparing with Find leaves out shipped files that are hidden or replaced. The path is
      // tested even in the short run, because a file keyed by name may have a key that looks like
      // this folder.
      if (file.path.starts_with(prefix) && Find(key) == &file) byPath.emplace(file.path, &key);
    }
  }
  std::vector<std::string> keys;
  for (const auto& [path, key] : byPath) keys.push_back(*key);
  return keys;
}

float AssetStore::DelayOf(std::string_view key) const {
  const auto delay = delays.find(key);
  return delay == delays.end() ? 0 : delay->second;
}

const AssetFile& AssetStore::Open(std::string_view key) {
  const AssetFile* file = Find(key);
  if (!file) throw AssetError(fmt::format("No asset has the key \"{}\"", key));
  if (!file->rival.empty()) {
    throw AssetError(fmt::format("assets/{} and assets/{} have the same key", file->path, file->rival));
  }
  if (failing.contains(key)) throw AssetError(fmt::format("assets/{} cannot be read", file->path));
  opened.emplace(key);
  return *file;
}

std::string AssetStore::Read(std::string_view key) {
  const AssetFile& file = Open(key);
  // Files from a folder are read from disk on each call, so one can have vanished since the scan.
  if (file.location.empty()) return file.text;
  std::optional<std::string> text = Files::Read(file.location);
  if (!text) throw AssetError(fmt::format("assets/{} is gone", file.path));
  return std::move(*text);
}

Json AssetStore::Parse(std::string_view key) {
  const std::string text = Read(key);
  // Read stays outside InAsset, so a missing file remains an AssetError and only faulty content
  // becomes a JsonError.
  return InAsset(key, "", [&] { return Json::ParseStrict(text); });
}

const Json& AssetStore::ParseOnce(std::string_view key) {
  if (const auto document = parsed.find(key); document != parsed.end()) return *document->second;
  // A list never moves its elements, so this address survives later additions. If Parse throws,
  // nothing is cached and the next call tries again.
  const Json& document = documents.emplace_back(Parse(key));
  parsed.emplace(key, &document);
  return document;
}

std::shared_ptr<void> AssetStore::FindLoaded(std::string_view key, const std::type_info& type) const {
  const auto entry = loaded.find(key);
  if (entry == loaded.end()) return nullptr;
  for (const Loaded& form : entry->second) {
    // The returned pointer shares ownership of the whole object but points at the requested part.
    if (void* part = AnyObject{form.object.get(), form.type}.As(type)) return {form.object, part};
  }
  return nullptr;
}

void AssetStore::KeepLoaded(std::string_view key, std::shared_ptr<void> object, const std::type_info& type) {
  loadedAddresses.insert(object.get());
  loaded[std::string(key)].push_back({std::move(object), &type});
}

void AssetStore::Release(std::string_view key) {
  const auto entry = loaded.find(key);
  if (entry == loaded.end()) return;
  // The addresses must go while the objects can still be reached. Whoever holds a released object
  // keeps it, but IsLoadedObject stops recognising it.
  for (const Loaded& form : entry->second) loadedAddresses.erase(form.object.get());
  loaded.erase(entry);
}

bool AssetStore::ReleaseUnused(int most) {
  // A use count of 1 means that only the cache holds the object.
  const auto isUnused = [&](const Loaded& form) {
    if (most <= 0 || form.object.use_count() > 1) return false;
    --most;
    loadedAddresses.erase(form.object.get());
    return true;
  };
  // One that goes may have been the last to hold others.
  for (size_t released = 1; released > 0;) {
    // If A holds B and B is visited first, B survives the first pass with a count of 2 and goes in
    // the second. Passes end when one releases nothing, which also happens once `most` is used up.
    released = 0;
    for (auto& [key, forms] : loaded) released += std::erase_if(forms, isUnused);
  }
  std::erase_if(loaded, [](const auto& entry) { return entry.second.empty(); });
  // True means that the allowance was spent, even if the last one released was also the last
  // unused.
  return most <= 0;
}

void AssetStore::ReleaseAll() {
  loaded.clear();
  loadedAddresses.clear();
}

AssetStore::Reading::Reading(std::string_view key) {
  std::vector<std::string>& beingRead = Global<AssetStore>().beingRead;
  // With a, b and c being read, asking for b reports "b > c > b". Throwing before the key is added
  // keeps the list balanced, since the destructor does not run for a failed constructor.
  if (const auto start = std::ranges::find(beingRead, key); start != beingRead.end()) {
    throw JsonError(fmt::format("the asset needs itself: {} > {}", fmt::join(start, beingRead.end(), " > "), key));
  }
  beingRead.emplace_back(key);
}

// This drops the last key without looking at it, so Readings must end in the reverse order of
// their start.
AssetStore::Reading::~Reading() { Global<AssetStore>().beingRead.pop_back(); }
