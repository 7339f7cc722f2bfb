#pragma once

#include <cstdint>

/// A hero's shards have his id. These stand in for any hero's: the first to unlock him, the second to raise his stars.
constexpr int kAnyHeroShard = -1;
constexpr int kAnyStarShard = -2;

/// How many shards of that id the player holds.
int64_t HeldHeroShards(int id);
