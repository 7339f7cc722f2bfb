/*
 * Tunes the C library's heap and advises the kernel about the whole pages within a block.
 */
#include "platform/core/memory.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <memory>

void Memory::ReturnLargeBlocks() {
  constexpr int kLarge = 1 << 20;
  // Setting this also stops glibc from raising the threshold as mapped blocks are freed.
  mallopt(M_MMAP_THRESHOLD, kLarge);
  mallopt(M_TRIM_THRESHOLD, 2 * kLarge);
}

void Memory::ReturnFreePages() { malloc_trim(0); }

void Memory::Discard(std::span<std::byte> bytes) {
  const size_t page = sysconf(_SC_PAGESIZE);
  void* start = bytes.data();
  size_t size = bytes.size();
  // Partial pages at the ends may hold others' data and are left out: with 4096-byte pages, 10000
  // bytes starting 100 into a page leave 6004 after aligning, of which 4096 go.
  if (std::align(page, page, start, size)) madvise(start, size - size % page, MADV_DONTNEED);
}

void Memory::Populate(std::span<std::byte> bytes) {
#ifdef MADV_POPULATE_WRITE
  const size_t page = sysconf(_SC_PAGESIZE);
  void* start = bytes.data();
  size_t size = bytes.size();
  if (!std::align(page, page, start, size)) return;
  madvise(start, size - size % page, MADV_POPULATE_WRITE);
  // In a virtual machine the host still has to find them too, when they are first used.
  for (size_t i = 0; i + page <= size; i += page) static_cast<const volatile std::byte*>(start)[i];
#endif
}
