#include "platform/storage/data_folder_lock.h"

#include <fcntl.h>

#include "platform/storage/files.h"

namespace {

std::filesystem::path LockFileIn(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  return folder / ".lock";
}

}  // namespace

DataFolderLock::DataFolderLock(const std::filesystem::path& folder) : file(LockFileIn(folder), O_RDWR | O_CREAT) {
  if (file.TryLock()) {
    for (const auto& entry : std::filesystem::directory_iterator(folder)) Files::RequireWithinReach(entry.path());
    return;
  }
  throw std::runtime_error(fmt::format(
      "The game is already running with the data in {}. Close it first, or choose another folder with --data.",
      folder.string()));
}
