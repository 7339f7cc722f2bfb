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
/// holds either all of the old content or all of the new.
void WriteAtomically(const std::filesystem::path& path, std::string_view content);

}  // namespace Files
