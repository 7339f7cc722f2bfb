#pragma once

#include <cstdint>
#include <string>

class BaseItem;

/// A hero's shards have his id. These stand in for any hero's: the first to unlock him, the second to raise his stars.
constexpr int kAnyHeroShard = -1;
constexpr int kAnyStarShard = -2;

/// How many shards of that id the player holds.
int64_t HeldHeroShards(int id);
/// "Uses Star Shard: 5 of 10", of what stands in for what the player lacks.
std::string DescribeStandIn(const BaseItem& standIn, std::string used, std::string held);
