/*
 * Puts the public asset functions on top of the global AssetStore and reads files into objects.
 * LoadAsset and ReadAsset both go through ReadFile, which parses the file with its bases, merges
 * them and hands the result to a JsonReader. Links met on the way come back through AssetLinks
 * into LoadAsset, so loading is recursive, and the Reading guard stops cycles. Only LoadAsset
 * caches its result.
 */
#include "platform/assets/assets.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/assets/asset_fault.h"
#include "platform/assets/asset_store.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"

namespace {

AssetStore& Store() { return Global<AssetStore>(); }

/// The asset and those that it builds on through "$base", itself first.
std::vector<JsonMember> ParseWithBases(std::string_view key) {
  std::vector<JsonMember> files;
  files.push_back({std::string(key), Store().Parse(key)});
  // Remove takes "$base" out of the document as it reads it, so the key reaches neither the merge
  // nor the reader.
  for (Json base; !(base = files.back().value.Remove("$base")).IsNull();) {
    InAsset(files.back().name, "$base", [&] {
      // The chain may not return to a file it already has, or a > b > a would never end.
      if (!Assets::Exists(base.AsString()) || std::ranges::count(files, base.AsString(), &JsonMember::name) > 0) {
        base.Expected("the key of another asset");
      }
    });
    files.push_back({base.AsString(), Store().Parse(base.AsString())});
  }
  return files;
}

template <class Read>
void ReadFile(std::string_view key, Read read) {
  const AssetStore::Reading reading(key);
  std::vector<JsonMember> files = ParseWithBases(key);
  Json merged;
  // The farthest base goes in first and the asset itself last, so its values lie on top. A file
  // without a base skips the merge.
  for (size_t index = files.size(); files.size() > 1 && index > 0; --index) merged.Merge(files[index - 1].value);
  try {
    AssetLinks links(key);
    JsonReader reader(JsonStyle::Asset, &links);
    read(files.size() > 1 ? merged : files.front().value, reader);
  } catch (const JsonError& error) {
    const auto followed = [&](const JsonMember& file) { return FollowedLength(file.value, error.Path()); };
    // On a tie max_element takes the first, which is the file nearest to the asset and therefore
    // the one whose value was used.
    RethrowInAsset(std::ranges::max_element(files, {}, followed)->name);
  } catch (...) {
    RethrowInAsset(key);
  }
}

}  // namespace

std::shared_ptr<void> detail::LoadAsset(std::string_view key, const TypeInfo& type) {
  if (std::shared_ptr<void> cached = Store().FindLoaded(key, *type.type)) return cached;
  std::shared_ptr<void> loaded;
  ReadFile(key, [&](const Json& json, JsonReader& reader) {
    const TypeInfo& actual = reader.ChooseType(json, type);
    loaded = actual.createShared();
    actual.value->read(json, loaded.get(), reader);
    // Kept only after the read has succeeded, so a failure leaves no half-read object in the
    // cache.
    Store().KeepLoaded(key, loaded, *actual.type);
  });
  // Looking it up again turns the pointer to the actual class into one to its `type` part.
  return Store().FindLoaded(key, *type.type);
}

void detail::ReadAsset(std::string_view key, void* value, const ValueType& type) {
  ReadFile(key, [&](Json& json, JsonReader& reader) {
    // The caller's value already has its type, so none is chosen here and the reader must not meet
    // the entry as a field.
    json.Remove("$type");
    type.read(json, value, reader);
  });
}

namespace Assets {

bool Exists(std::string_view key) { return Store().Find(key) != nullptr; }

std::vector<std::string> KeysIn(std::string_view folder) { return Store().KeysIn(folder); }

std::string FileOf(std::string_view key) {
  const AssetFile* file = Store().Find(key);
  return file ? "assets/" + file->path : std::string(key);
}

std::string ReadText(std::string_view key) { return Store().Read(key); }

const Json& LoadJson(std::string_view key) { return Store().ParseOnce(key); }

Task<> Fetch(std::string key) {
  if (const float delay = Store().DelayOf(key); delay > 0) {
    co_await DelayUnscaled(delay);
  } else if (!Store().WasRead(key)) {
    co_await NextFrame();
  }
  // Open also marks the key as read, which lets the next Fetch go on without waiting a frame.
  Store().Open(key);
}

void Release(std::string_view key) { Store().Release(key); }
void ReleaseUnused() { Store().ReleaseUnused(); }

}  // namespace Assets

ObjectLink AssetLinks::FindObject(const std::string&, const char*) {
  throw JsonError("only a template can point at an object");
}

std::shared_ptr<void> AssetLinks::LoadShared(const std::string& other, const TypeInfo& type) {
  // Checked here so that a wrong key counts as a content error of the file that mentions it.
  if (!Assets::Exists(other)) throw JsonError(fmt::format("unknown asset \"{}\"", other));
  return detail::LoadAsset(other, type);
}

void AssetLinks::Mention(std::string_view kind, const std::string& other) {
  if (Store().onMention) Store().onMention(key, kind, other);
}
