#pragma once

#include <optional>
#include <string>
#include <string_view>

/// The asset keys of the hero figures shown in the menus.
namespace HeroSkeletonDataAssetKey {

/// The full-size portrait of a hero.
std::string GetSlashArtHeroDataAssetKey(int heroId);

/// The small figure that holds a weapon, by the weapon's exact name ("Katana").
std::optional<std::string> GetSplashArtHeroSkeletonChibi(std::string_view weapon);

}  // namespace HeroSkeletonDataAssetKey
