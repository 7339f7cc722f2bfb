#pragma once

#include <filesystem>

/// Where the game finds its files.
namespace Paths {

/// The hand-written assets.
const std::filesystem::path& Assets();
/// What the build derives from the hand-written assets.
const std::filesystem::path& Generated();
/// The player's data, as given to the Engine. Throws without one, so that nothing is written by accident.
const std::filesystem::path& Data();
void SetData(std::filesystem::path folder);
/// $XDG_DATA_HOME/gloamblade.
std::filesystem::path DefaultData();

}  // namespace Paths
