#include "platform/storage/files.h"

#include <fcntl.h>

#include "platform/core/paths.h"
#include "platform/storage/file_descriptor.h"

namespace fs = std::filesystem;

fs::path Files::InDataFolder(std::string_view name) {
  constexpr std::string_view kForbidden("/\\\0", 3);
  if (name.empty() || name.starts_with('.') || name.find_first_of(kForbidden) != name.npos) {
    throw std::invalid_argument(fmt::format("\"{}\" is not a plain file name", name));
  }
  return Paths::Data() / name;
}

std::optional<std::string> Files::Read(const fs::path& path) {
  if (!fs::exists(path)) return std::nullopt;
  return FileDescriptor(path, O_RDONLY).ReadAll();
}

void Files::WriteAtomically(const fs::path& path, std::string_view content) {
  const fs::path folder = fs::absolute(path).parent_path();
  fs::create_directories(folder);

  // One fixed name, so that crashes cannot pile up leftovers.
  const fs::path temporary = path.string() + ".tmp";
  try {
    FileDescriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
    file.WriteAll(content);
    file.Sync();
    fs::rename(temporary, path);
  } catch (const std::system_error&) {
    std::error_code ignored;
    fs::remove(temporary, ignored);
    throw;
  }
  FileDescriptor(folder, O_RDONLY | O_DIRECTORY).Sync();
}
