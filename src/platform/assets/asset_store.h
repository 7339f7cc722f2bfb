#pragma once

#include <filesystem>
#include <functional>
#include <limits>
#include <list>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/json.h"
#include "platform/data/type_registry.h"

struct AssetFile {
  std::string path;                // under assets/
  std::filesystem::path location;  // empty for a file held in memory
  std::string text;                // of a file held in memory
  std::string rival;               // the path of another file with the same key, which is a mistake
};

/// The index and the caches behind `Assets`. Tests reach it as `Global<AssetStore>()`, to add files and cause trouble.
class AssetStore {
 public:
  /// Adds a file as if it lay at `path` under assets/ ("templates/Slime.json"), in place of any with its key.
  void Add(std::string path, std::string text);
  /// Adds every file of a folder that is laid out like assets/.
  void AddRoot(const std::filesystem::path& root);
  /// Leaves only the files that were added.
  void HideShipped() { shippedHidden = true; }
  /// Makes asynchronous loads of the asset take this long.
  void SetDelay(std::string key, float seconds) { delays[std::move(key)] = seconds; }
  /// Makes the asset unreadable, or readable again.
  void SetFailing(const std::string& key, bool fails = true);

  const AssetFile* Find(std::string_view key) const;
  std::vector<std::string> KeysIn(std::string_view folder) const;
  float DelayOf(std::string_view key) const;
  /// Rises with every file added, so that what was built from the files can be built again.
  int Revision() const { return revision; }

  /// Throws AssetError unless the file can be read.
  const AssetFile& Open(std::string_view key);
  bool WasRead(std::string_view key) const { return opened.contains(key); }
  std::string Read(std::string_view key);
  Json Parse(std::string_view key);
  const Json& ParseOnce(std::string_view key);

  /// The result points at the `type` part of the object.
  std::shared_ptr<void> FindLoaded(std::string_view key, const std::type_info& type) const;
  void KeepLoaded(std::string_view key, std::shared_ptr<void> object, const std::type_info& type);
  bool IsLoadedObject(const void* address) const { return loadedAddresses.contains(address); }
  void Release(std::string_view key);
  /// Releases so many of the assets that nobody holds. False when none are left.
  bool ReleaseUnused(int most = std::numeric_limits<int>::max());
  void ReleaseAll();

  /// Marks an asset as being read for as long as it lives. Throws JsonError when the asset turns out to need itself.
  class Reading {
   public:
    explicit Reading(std::string_view key);
    Reading(const Reading&) = delete;
    ~Reading();
  };

  /// Set while the assets are being checked.
  std::function<void(std::string_view asset, std::string_view kind, const std::string& key)> onMention;

 private:
  template <class Value>
  using ByKey = std::map<std::string, Value, std::less<>>;

  struct Loaded {
    std::shared_ptr<void> object;
    const std::type_info* type;
  };

  void Add(const std::string& key, AssetFile file);

  ByKey<AssetFile> added;
  bool shippedHidden = false;
  int revision = 0;
  ByKey<float> delays;
  std::set<std::string, std::less<>> failing;
  std::set<std::string, std::less<>> opened;
  std::vector<std::string> beingRead;
  std::list<Json> documents;
  ByKey<const Json*> parsed;
  ByKey<std::vector<Loaded>> loaded;
  std::set<const void*> loadedAddresses;
};
