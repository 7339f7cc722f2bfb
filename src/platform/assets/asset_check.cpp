/*
 * Finds faults in assets by loading them and noting each key that they mention. `CheckAssets`
 * empties the store, runs the registered steps, loads what those left over, and only then looks up
 * the mentions, because steps may add resolvers until the end. Problems are gathered as text in
 * one `AssetCheck`, so one bad file does not hide the next.
 */
#include "platform/assets/asset_check.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/assets/asset_fault.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"

namespace {

// Made on first use, because `ASSET_CHECK` adds steps while statics are being initialised, in no
// fixed order across files. The map runs them by name.
std::multimap<std::string_view, void (*)(AssetCheck&)>& Steps() {
  static std::multimap<std::string_view, void (*)(AssetCheck&)> steps;
  return steps;
}

/// The registered type that a data asset or one of its bases names.
const TypeInfo* DeclaredType(const std::string& key, int depth = 0) {
  const Json& json = Assets::LoadJson(key);
  const Json& name = json.Has("$type") ? json["$type"] : json["type"];
  if (const TypeInfo* type = name.IsString() ? TypeRegistry::Find(name.AsString()) : nullptr) return type;
  const Json& base = json["$base"];
  if (base.IsNull()) return nullptr;
  return InAsset(key, "$base", [&] {
    if (depth == Json::kMaxDepth) base.Expected("the key of another asset");
    return DeclaredType(base.AsString(), depth + 1);
  });
}

/// The file and the field where an asset, or one of its bases, names a key.
std::string PlaceOfMention(const std::string& asset, const std::string& key) {
  // Follows the bases because the key may stand in one of them. If none shows it, the asset's own
  // file is named.
  for (std::string file = asset; Assets::Exists(file);) {
    const Json& json = Assets::LoadJson(file);
    if (const std::string path = PathOfValue(json, key); !path.empty()) return Assets::FileOf(file) + ": " + path;
    if (!json["$base"].IsString()) break;
    file = json["$base"].AsString();
  }
  return Assets::FileOf(asset);
}

}  // namespace

std::vector<std::string> CheckAssets() {
  AssetCheck check;
  AssetStore& store = Global<AssetStore>();
  store.ReleaseAll();  // An asset mentions its keys only while it is being read.
  std::vector<std::string>& unreadable = Global<AssetFaults>().messages;
  unreadable.clear();
  store.onMention = [&check](std::string_view asset, std::string_view kind, const std::string& key) {
    check.mentions.insert({std::string(asset), std::string(kind), key});
  };
  check.Resolve("asset", Assets::Exists);

  for (const auto& [name, step] : Steps()) check.Try([&] { step(check); });
  check.LoadWhatNoStepLoaded();
  // The callback refers to the local `check`, so it must not outlive this call.
  store.onMention = nullptr;
  check.ResolveMentions();
  // Keys and rules fail by the dozen for want of a file that cannot be read, so they wait until it can.
  return unreadable.empty() ? check.problems : unreadable;
}

bool AssetCheck::Add(std::string_view name, void (*step)(AssetCheck&)) {
  Steps().emplace(name, step);
  return true;
}

void AssetCheck::Each(std::string_view folder, const std::function<void(const std::string& key)>& load) {
  for (const std::string& key : Assets::KeysIn(folder)) {
    try {
      load(key);
    } catch (const std::exception& error) {
      // A message that already starts with a path is kept as it is, or the file would be named
      // twice.
      const bool namesItsFile = std::string_view(error.what()).starts_with("assets/");
      namesItsFile ? Fail(error.what()) : Fail(key, error.what());
    }
  }
}

void AssetCheck::Try(const std::function<void()>& action) {
  try {
    action();
  } catch (const std::exception& error) {
    Fail(error.what());
  }
}

void AssetCheck::Fail(std::string problem) {
  // Several assets can fail through the same base, so equal lines are kept once.
  if (std::ranges::count(problems, problem) == 0) problems.push_back(std::move(problem));
}

void AssetCheck::Fail(std::string_view asset, std::string_view problem) {
  Fail(fmt::format("{}: {}", Assets::FileOf(asset), problem));
}

void AssetCheck::Resolve(std::string_view kind, Exists exists) { resolvers.emplace(kind, std::move(exists)); }

void AssetCheck::LoadWhatNoStepLoaded() {
  AssetStore& store = Global<AssetStore>();
  for (const std::string_view folder : {"tables", "data"}) {
    Each(folder, [&](const std::string& key) {
      // Asked before `DeclaredType`, which reads the file itself and would make the answer
      // useless.
      const bool loaded = store.WasRead(key);
      if (const TypeInfo* type = DeclaredType(key)) {
        detail::LoadAsset(key, *type);
      } else if (!loaded) {
        Fail(key, "no asset check loads this file, and it has no \"$type\" that names a registered type");
      }
    });
  }
  // Other JSON files that nothing has read are only parsed, which still finds faults of syntax.
  Each("", [&](const std::string& key) {
    if (!store.WasRead(key) && store.Open(key).path.ends_with(".json")) store.Parse(key);
  });
}

void AssetCheck::ResolveMentions() {
  for (const Mention& mention : mentions) {
    Try([&] {
      // A kind that has no resolver gives an empty range, so its keys are reported as unknown.
      const auto [first, last] = resolvers.equal_range(mention.kind);
      if (std::any_of(first, last, [&](const auto& resolver) { return resolver.second(mention.key); })) return;
      Fail(fmt::format("{}: unknown {} \"{}\"", PlaceOfMention(mention.asset, mention.key), mention.kind, mention.key));
    });
  }
}
