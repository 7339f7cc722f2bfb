#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// In a .cpp file: adds a step to `CheckAssets`. Its body is given `AssetCheck& check`.
///
///     ASSET_CHECK(Rigs) {
///       check.Each("rigs", [](const std::string& key) { Assets::Load<Rig>(key); });
///     }
#define ASSET_CHECK(Name)                                                                                 \
  static void CheckAssetsOf##Name(AssetCheck& check);                                                     \
  [[maybe_unused]] static const bool kChecksAssetsOf##Name = AssetCheck::Add(#Name, CheckAssetsOf##Name); \
  static void CheckAssetsOf##Name(AssetCheck& check)

/// Loads every asset, builds every template and resolves every key that they mention. Returns one line for each
/// problem found. It needs a running Engine.
std::vector<std::string> CheckAssets();

/// One run of `CheckAssets`, as its steps see it.
class AssetCheck {
 public:
  using Exists = std::function<bool(const std::string& key)>;

  static bool Add(std::string_view name, void (*step)(AssetCheck&));

  /// Calls `load` with the key of every file in the folder. What it throws is a problem.
  void Each(std::string_view folder, const std::function<void(const std::string& key)>& load);
  /// What `action` throws is a problem.
  void Try(const std::function<void()>& action);
  void Fail(std::string problem);
  void Fail(std::string_view asset, std::string_view problem);
  /// Says how to find the keys that assets mention as `kind` (see JsonReader::Mention). It is asked after the last
  /// step. A kind may have several ways, and a key is good when any of them finds it.
  void Resolve(std::string_view kind, Exists exists);

 private:
  friend std::vector<std::string> CheckAssets();

  struct Mention {
    std::string asset;
    std::string kind;
    std::string key;
    auto operator<=>(const Mention&) const = default;
  };

  void LoadWhatNoStepLoaded();
  void ResolveMentions();

  std::vector<std::string> problems;
  std::set<Mention> mentions;
  std::multimap<std::string, Exists> resolvers;
};
