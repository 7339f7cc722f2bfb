/*
 * Builds asset keys for hero skeletons: the splash art key by formatting the hero's number into a
 * pattern, the small figure's key by looking up the weapon name in a fixed table.
 */
#include "foundation/datalab/hero_skeleton_keys.h"

#include <fmt/format.h>

#include <utility>

namespace {

// The zeros before {0} are literal text, not padding, so hero 3 gives
// "HeroSpine/SplashArt/hero03/Hero_03S_SkeletonData.asset".
constexpr std::string_view SplashHeroDataAsset = "HeroSpine/SplashArt/hero0{0}/Hero_0{0}S_SkeletonData.asset";

// Folder and file names need not match the weapon name: "Cannon" leads to a path spelled "canon".
constexpr std::pair<std::string_view, std::string_view> DataAssetSpineSkeleton[] = {
    {"DualDagger", "HeroSpine/Hero/DualDagger_Hero/hero_dualdagger_SkeletonData.asset"},
    {"Heavy", "HeroSpine/Hero/Heavy_Hero/hero_heavy_SkeletonData.asset"},
    {"Katana", "HeroSpine/Hero/Katana_Hero/hero_katana_SkeletonData.asset"},
    {"Knuckle", "HeroSpine/Hero/Knuckle_Hero/hero_knuckle_SkeletonData.asset"},
    {"Shuriken", "HeroSpine/Hero/Shuriken_Hero/hero_shuriken_SkeletonData.asset"},
    {"Spear", "HeroSpine/Hero/Spear_Hero/hero_spear_SkeletonData.asset"},
    {"Sword", "HeroSpine/Hero/Sword_Hero/hero_sword_SkeletonData.asset"},
    {"Cannon", "HeroSpine/Hero/Canon_Hero/hero_canon_SkeletonData.asset"},
};

}  // namespace

std::string HeroSkeletonDataAssetKey::GetSlashArtHeroDataAssetKey(int heroId) {
  return fmt::format(SplashHeroDataAsset, heroId);
}

std::optional<std::string> HeroSkeletonDataAssetKey::GetSplashArtHeroSkeletonChibi(std::string_view weapon) {
  // The comparison is case-sensitive, so "katana" finds nothing.
  for (const auto& [name, key] : DataAssetSpineSkeleton) {
    if (name == weapon) return std::string(key);
  }
  return std::nullopt;
}
