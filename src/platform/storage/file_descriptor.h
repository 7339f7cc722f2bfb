#pragma once

#include <filesystem>
#include <string_view>

/// A file opened through the operating system, for what streams cannot do: syncing, locking and telling why a call
/// failed.
class FileDescriptor {
 public:
  /// `flags` are those of open(2). A new file is private to the user.
  FileDescriptor(std::filesystem::path path, int flags);
  FileDescriptor(const FileDescriptor&) = delete;
  FileDescriptor& operator=(const FileDescriptor&) = delete;
  ~FileDescriptor();

  std::string ReadAll();
  void WriteAll(std::string_view content);

  /// Returns once what was written is on the disk.
  void Sync();

  /// False when someone else holds the lock. Closing the file, or the end of the process, releases it.
  bool TryLock();

 private:
  [[noreturn]] void Fail(std::string_view action) const;

  std::filesystem::path path;
  int descriptor;
};
