#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

#include "platform/data/json.h"

/// The handling that save files and preferences share: a file holding one JSON object, whose loss must be avoided.
namespace JsonFile {

/// The file's object, or an empty one when there is no file. A damaged file is reported and renamed to
/// "<name>.unreadable-<n>", so that no later save overwrites it. If even that fails, or if the file is out of reach or
/// its disk fails, this throws and the file stays as it is.
Json Load(const std::filesystem::path& path, const std::function<void()>& onDamage = {});

/// Reports a file that is readable only in part and keeps a copy of it, named as above.
void KeepCopy(const std::filesystem::path& path, std::string_view problem);

/// Replaces the file. A failure is reported, gives false and leaves the old file whole.
bool Store(const std::filesystem::path& path, std::string_view text);

}  // namespace JsonFile
