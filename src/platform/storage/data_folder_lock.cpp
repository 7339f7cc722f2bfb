/*
 * A folder is claimed by locking a file in it named ".lock". The descriptor is a member, so the
 * claim lasts as long as the object.
 */
#include "platform/storage/data_folder_lock.h"

#include <fcntl.h>

#include "platform/storage/files.h"

namespace {

FileDescriptor OpenLockFile(const std::filesystem::path& folder) {
  try {
    std::filesystem::create_directories(folder);
    // An existing file is opened as it is: only the lock on it counts, so one left from an earlier
    // run does no harm.
    return {folder / ".lock", O_RDWR | O_CREAT};
  } catch (const std::system_error& error) {
    throw std::runtime_error(fmt::format(
        "The game cannot save in {}: {}. Make the folder yours and writable, or choose another with --data.",
        folder.string(), error.code().message()));
  }
}

}  // namespace

DataFolderLock::DataFolderLock(const std::filesystem::path& folder) : file(OpenLockFile(folder)) {
  if (file.TryLock()) {
    // Done while the lock is held; one entry out of reach makes the constructor throw, before the
    // caller can go on to save.
    for (const auto& entry : std::filesystem::directory_iterator(folder)) Files::RequireWithinReach(entry.path());
    return;
  }
  throw std::runtime_error(fmt::format(
      "The game is already running with the data in {}. Close it first, or choose another folder with --data.",
      folder.string()));
}
