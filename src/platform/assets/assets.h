#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/fields.h"

/// An asset is missing or cannot be read. One whose content is wrong throws JsonError instead.
class AssetError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

namespace detail {

std::shared_ptr<void> LoadAsset(std::string_view key, const TypeInfo& type);
void ReadAsset(std::string_view key, void* value, const ValueType& type);

}  // namespace detail

/// The game's files, found by key. A key is the file's path under assets/ without ".json" ("rigs/humanoid"); under
/// templates/, tables/, data/ and atlases/ it is the file's name alone. See docs/assets.md.
namespace Assets {

bool Exists(std::string_view key);
/// The keys of all files in a folder and below it, in the order of their paths.
std::vector<std::string> KeysIn(std::string_view folder);
/// "assets/rigs/humanoid.json", for messages.
std::string FileOf(std::string_view key);

/// The file's bytes. They are not cached.
std::string ReadText(std::string_view key);
/// Parsed once; the reference stays good for as long as the engine runs.
const Json& LoadJson(std::string_view key);

/// The asset read as a T, or as the subclass that its "type" names. All callers share one object until it is released.
template <class T>
std::shared_ptr<T> Load(std::string_view key) {
  return std::static_pointer_cast<T>(detail::LoadAsset(key, detail::kPointee<T>));
}

/// Reads the asset over a value of the caller's own.
template <class T>
void ReadInto(std::string_view key, T& value) {
  detail::ReadAsset(key, &value, detail::kValueType<T>);
}

/// Ends when the asset can be loaded: a frame later the first time, at once after that. Fails when it is missing.
Task<> Fetch(std::string key);

template <class T>
Task<std::shared_ptr<T>> LoadAsync(std::string key) {
  co_await Fetch(key);
  co_return Load<T>(key);
}

/// Drops the cached object. Those who hold it keep it, and the next load reads the file again.
void Release(std::string_view key);
/// Releases every asset that nobody holds. The game does so on its way back to the menu, so a pointer or reference
/// into an asset may outlast a frame only beside its `shared_ptr`.
void ReleaseUnused();

}  // namespace Assets

/// Resolves what one asset file says about others. For loaders that read a part of a file themselves:
///
///     AssetLinks links(key);
///     JsonReader reader(JsonStyle::Asset, &links);
class AssetLinks : public JsonLinks {
 public:
  /// The key must outlive the links.
  explicit AssetLinks(std::string_view key) : key(key) {}

  ObjectLink FindObject(const std::string& path, const char* mangledType) override;
  std::shared_ptr<void> LoadShared(const std::string& other, const TypeInfo& type) override;
  void Mention(std::string_view kind, const std::string& other) override;

 private:
  std::string_view key;
};
