/*
 * Makes a uniquely named folder and deletes it with its contents when the object goes, in shared
 * memory where that is possible.
 */
#include "platform/storage/temporary_folder.h"

#include <unistd.h>

#include <cstdlib>
#include <system_error>

namespace {

/// In memory if there is room, because saves wait for the disk each time.
std::filesystem::path Parent() {
  constexpr uintmax_t kRoom = 1 << 30;
  const std::filesystem::path memory = "/dev/shm";
  std::error_code error;
  const std::filesystem::space_info space = std::filesystem::space(memory, error);
  const bool isFit = !error && space.available >= kRoom && access(memory.c_str(), W_OK) == 0;
  // A set TMPDIR rules out memory, because temp_directory_path() honours it.
  return isFit && !std::getenv("TMPDIR") ? memory : std::filesystem::temp_directory_path();
}

}  // namespace

TemporaryFolder::TemporaryFolder() {
  // mkdtemp writes the unique letters over the X's, so the string must be writable.
  std::string pattern = Parent() / "gloamblade-XXXXXX";
  if (!mkdtemp(pattern.data())) throw std::system_error(errno, std::generic_category(), "Cannot make " + pattern);
  path = pattern;
}

TemporaryFolder::~TemporaryFolder() {
  // A destructor must not throw, so errors are dropped.
  std::error_code ignored;
  std::filesystem::remove_all(path, ignored);
}
