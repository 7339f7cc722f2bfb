/*
 * Wraps one descriptor from open to close and turns failed calls into std::system_error through
 * Fail. Calls that a signal interrupts are repeated, so callers never see EINTR from reading,
 * writing or syncing.
 */
#include "platform/storage/file_descriptor.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

// `path` is declared before `descriptor`, so it is ready when open() uses it. O_CLOEXEC keeps
// programs started later from inheriting the file, and with it the lock.
FileDescriptor::FileDescriptor(std::filesystem::path file, int flags)
    : path(std::move(file)), descriptor(open(path.c_str(), flags | O_CLOEXEC, 0600)) {
  if (descriptor < 0) Fail("open");
}

FileDescriptor::~FileDescriptor() { close(descriptor); }

std::string FileDescriptor::ReadAll() {
  std::string content;
  struct stat status{};
  // The size only saves reallocations; the loop reads until the end, even if the file has grown.
  if (fstat(descriptor, &status) == 0) content.reserve(status.st_size);
  char block[1 << 16];
  // Zero is the end of the file; a negative count enters the loop and throws.
  while (const ssize_t count = TEMP_FAILURE_RETRY(read(descriptor, block, sizeof block))) {
    if (count < 0) Fail("read");
    content.append(block, count);
  }
  return content;
}

void FileDescriptor::WriteAll(std::string_view content) {
  while (!content.empty()) {
    const ssize_t count = TEMP_FAILURE_RETRY(write(descriptor, content.data(), content.size()));
    if (count < 0) Fail("write");
    // write() may take only part of the content, and the next round goes on from there.
    content.remove_prefix(count);
  }
}

void FileDescriptor::Sync() {
  // EINVAL: this file system has nothing to sync.
  if (TEMP_FAILURE_RETRY(fsync(descriptor)) < 0 && errno != EINVAL) Fail("sync");
}

bool FileDescriptor::TryLock() {
  if (flock(descriptor, LOCK_EX | LOCK_NB) == 0) return true;
  // EWOULDBLOCK means that the lock is taken, which is an answer and not a failure.
  if (errno != EWOULDBLOCK) Fail("lock");
  return false;
}

void FileDescriptor::Fail(std::string_view action) const {
  // Saved first, since building the message could change errno.
  const int error = errno;
  throw std::system_error(error, std::generic_category(), fmt::format("Cannot {} {}", action, path.string()));
}
