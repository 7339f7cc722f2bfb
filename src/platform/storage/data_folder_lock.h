#pragma once

#include <filesystem>

#include "platform/storage/file_descriptor.h"

/// Keeps a second copy of the game out of a data folder, where the two would overwrite each other's saves. The lock
/// goes with the process, so a crash never leaves one behind.
class DataFolderLock {
 public:
  /// Creates the folder if need be. Throws, with a message for the player, when the folder is in use or cannot be
  /// written, or when one of its files is out of reach.
  explicit DataFolderLock(const std::filesystem::path& folder);

 private:
  FileDescriptor file;
};
