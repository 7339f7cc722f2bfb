/*
 * Reads and replaces whole files, and puts unreadable ones out of the way under numbered names.
 * WriteAtomically is the core: it fills a temporary file beside the target, syncs it and renames
 * it over the target. SetAside moves a file while CopyAside leaves it in place, and both take
 * their number from FirstFreeNumber.
 */
#include "platform/storage/files.h"

#include <fcntl.h>
#include <unistd.h>

#include "platform/core/paths.h"
#include "platform/storage/file_descriptor.h"

namespace fs = std::filesystem;

namespace {

fs::path AsideName(const fs::path& path, int number) { return fmt::format("{}.unreadable-{}", path.string(), number); }

int FirstFreeNumber(const fs::path& path) {
  int number = 1;
  while (fs::exists(AsideName(path, number))) ++number;
  return number;
}

}  // namespace

fs::path Files::InDataFolder(std::string_view name) {
  // The length is given because the zero character would otherwise end the string early.
  constexpr std::string_view kForbidden("/\\\0", 3);
  // Refusing a leading dot rules out "." and "..", which contain no separator.
  if (name.empty() || name.starts_with('.') || name.find_first_of(kForbidden) != name.npos) {
    throw std::invalid_argument(fmt::format("\"{}\" is not a plain file name", name));
  }
  return Paths::Data() / name;
}

std::optional<std::string> Files::Read(const fs::path& path) {
  if (!fs::exists(path)) return std::nullopt;
  return FileDescriptor(path, O_RDONLY).ReadAll();
}

void Files::WriteAtomically(const fs::path& link, std::string_view content) {
  // Renaming onto a link would replace the link itself, so the file it leads to becomes the
  // target.
  const fs::path path = fs::is_symlink(link) ? fs::canonical(link) : link;
  // Made absolute first, since a bare file name has no parent folder to create or sync.
  const fs::path folder = fs::absolute(path).parent_path();
  fs::create_directories(folder);

  // One fixed name, so that crashes cannot pile up leftovers.
  const fs::path temporary = path.string() + ".tmp";
  try {
    FileDescriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
    file.WriteAll(content);
    // Must come before the rename, or a power cut could leave the new name on content that never
    // reached the disk.
    file.Sync();
    fs::rename(temporary, path);
  } catch (const std::system_error&) {
    std::error_code ignored;
    // The error code keeps a failed removal from throwing in place of the error that matters.
    fs::remove(temporary, ignored);
    throw;
  }
  // Syncing the folder puts the rename itself on the disk.
  FileDescriptor(folder, O_RDONLY | O_DIRECTORY).Sync();
}

void Files::RequireWithinReach(const fs::path& path) {
  // is_symlink looks at the link and exists at its target, so both together find a link that leads
  // nowhere.
  if (fs::is_symlink(path) && !fs::exists(path)) {
    throw std::runtime_error(fmt::format("{} is a link to {}, which is not there. Is its drive connected?",
                                         path.string(), fs::read_symlink(path).string()));
  }
  if (fs::is_regular_file(path) && access(path.c_str(), R_OK) != 0) {
    throw std::runtime_error(
        fmt::format("{} may not be read, so the game leaves everything as it is. Does the file belong to another user?",
                    path.string()));
  }
}

std::string Files::SetAside(const fs::path& path) {
  const fs::path aside = AsideName(path, FirstFreeNumber(path));
  fs::rename(path, aside);
  return aside.filename().string();
}

std::string Files::CopyAside(const fs::path& path) {
  const std::string content = Read(path).value_or("");
  // The newest copy, or 0 if there is none. With copies 1 and 2, the content is compared with 2:
  // if equal, 2 is returned, otherwise 3 is written. Number 0 has no file, so the first copy
  // becomes 1.
  int number = FirstFreeNumber(path) - 1;
  if (Read(AsideName(path, number)) != content) WriteAtomically(AsideName(path, ++number), content);
  return AsideName(path, number).filename().string();
}
