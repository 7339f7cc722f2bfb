/*
 * Maps a file read-only for the life of the object, so its pages are loaded as they are first
 * touched. Spans from Content() must not outlive it.
 */
#include "platform/storage/mapped_file.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <system_error>

MappedFile::MappedFile(const std::filesystem::path& path) {
  // An empty file ends in the exception below, since mmap() refuses a length of zero.
  const size_t size = std::filesystem::file_size(path);
  const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  void* start = descriptor < 0 ? MAP_FAILED : mmap(nullptr, size, PROT_READ, MAP_PRIVATE, descriptor, 0);
  // Kept before close(), which could change it.
  const int error = errno;
  // The mapping stays valid without the descriptor.
  if (descriptor >= 0) close(descriptor);
  if (start == MAP_FAILED) throw std::system_error(error, std::generic_category(), "Cannot open " + path.string());
  content = {static_cast<const std::byte*>(start), size};
}

MappedFile::~MappedFile() { munmap(const_cast<std::byte*>(content.data()), content.size()); }
