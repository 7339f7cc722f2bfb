#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

/// Whole-file access for the player's data. A failure throws std::system_error, with the path in its message.
namespace Files {

/// The file of that name in the data folder. Names can come from outside (a player id), so one that could reach
/// another folder throws std::invalid_argument.
std::filesystem::path InDataFolder(std::string_view name);

/// Empty when there is no such file.
std::optional<std::string> Read(const std::filesystem::path& path);

/// Replaces the file, creating its folder if need be. Whatever happens (a crash, a power cut, a full disk), the path
/// holds either all of the old content or all of the new. A link stays, and its target is replaced.
void WriteAtomically(const std::filesystem::path& path, std::string_view content);

/// Throws, with a message for the player, when the file is there but out of reach: it may not be read, or the path is a
/// link to something that is not there, such as a save on a drive that is not connected.
void RequireWithinReach(const std::filesystem::path& path);

/// Renames a file that cannot be read to "<name>.unreadable-<n>", so that nothing overwrites it. Gives the new name.
std::string SetAside(const std::filesystem::path& path);
/// Keeps a copy of the file's content under such a name. One copy serves for all that is wrong with it.
std::string CopyAside(const std::filesystem::path& path);

}  // namespace Files
