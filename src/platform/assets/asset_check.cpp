#include "platform/assets/asset_check.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"

namespace {

std::multimap<std::string_view, void (*)(AssetCheck&)>& Steps() {
  static std::multimap<std::string_view, void (*)(AssetCheck&)> steps;
  return steps;
}

/// The registered type that a data asset or one of its bases names.
const TypeInfo* DeclaredType(const std::string& key, int depth = 0) {
  const Json& json = Assets::LoadJson(key);
  const Json& name = json.Has("$type") ? json["$type"] : json["type"];
  if (const TypeInfo* type = name.IsString() ? TypeRegistry::Find(name.AsString()) : nullptr) return type;
  return json["$base"].IsString() && depth < Json::kMaxDepth ? DeclaredType(json["$base"].AsString(), depth + 1)
                                                             : nullptr;
}

}  // namespace

std::vector<std::string> CheckAssets() {
  AssetCheck check;
  AssetStore& store = Global<AssetStore>();
  store.ReleaseAll();  // An asset mentions its keys only while it is being read.
  store.onMention = [&check](std::string_view asset, std::string_view kind, const std::string& key) {
    check.mentions.insert({std::string(asset), std::string(kind), key});
  };
  check.Resolve("asset", Assets::Exists);

  for (const auto& [name, step] : Steps()) check.Try([&] { step(check); });
  check.LoadWhatNoStepLoaded();
  store.onMention = nullptr;
  check.ResolveMentions();
  return check.problems;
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
  // Everything that builds on a broken file fails with that file's message.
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
      const bool loaded = store.WasRead(key);
      if (const TypeInfo* type = DeclaredType(key)) {
        detail::LoadAsset(key, *type);
      } else if (!loaded) {
        Fail(key, "no asset check loads this file, and it has no \"$type\" that names a registered type");
      }
    });
  }
  Each("", [&](const std::string& key) {
    if (!store.WasRead(key) && store.Open(key).path.ends_with(".json")) store.Parse(key);
  });
}

void AssetCheck::ResolveMentions() {
  for (const Mention& mention : mentions) {
    Try([&] {
      const auto [first, last] = resolvers.equal_range(mention.kind);
      if (std::any_of(first, last, [&](const auto& resolver) { return resolver.second(mention.key); })) return;
      Fail(mention.asset, fmt::format("unknown {} \"{}\"", mention.kind, mention.key));
    });
  }
}
