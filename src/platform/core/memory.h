#pragma once

#include <cstddef>
#include <span>

/// Keeps what the process holds of the system's memory close to what it uses.
namespace Memory {

/// From now on a large block goes back to the system as soon as it is freed. Left to itself the allocator learns to
/// keep them, and every backdrop that is rasterised leaves megabytes behind.
void ReturnLargeBlocks();
/// Hands back the heap's free pages.
void ReturnFreePages();
/// Hands back the pages within a block that stays allocated. What they held is lost.
void Discard(std::span<std::byte> bytes);
/// Has the system find the pages behind a block that was never touched, which may be in use meanwhile. For 4 MB that
/// can take 10 ms, so it is done beside the frames.
void Populate(std::span<std::byte> bytes);

}  // namespace Memory
