/*
 * Fills a world's chests from table rows and decides which rooms of a run drop a box. Both forms
 * of `GetRoomBox` draw a total, split it into shares and pick that many rooms from each stretch of
 * the run, so boxes do not bunch together. One honours each slot's `canGachaBox`; the other knows
 * only the run's length.
 */
#include "config/campaign/world_rewards.h"

#include <array>

#include "config/core/table_rules.h"
#include "config/summons/summon_table.h"
#include "foundation/math/random_utils.h"
#include "platform/core/log.h"

namespace {

constexpr int kLongestRunOfTwoParts = 19;

/// Even shares, with the odd boxes late in the run.
std::vector<int> DrawShares(const GachaWorldConfig& config, int parts) {
  // The added 1 lets `maxCount` itself be drawn.
  int left = MathUtils::Random(config.minCount, config.maxCount + 1);
  std::vector<int> shares;
  for (; parts > 0; --parts) {
    // Dividing what is left by the parts still open keeps the sum exact: 8 boxes in 3 parts give
    // 2, 3 and 3.
    shares.push_back(left / parts);
    left -= shares.back();
  }
  return shares;
}

}  // namespace

void WorldRewardConfig::AddIndexRewardConfig(const WorldRewardConfigCsv& row) {
  if (rewards.empty()) {
    // The first row creates all the chests, so rows may come in any order; until its own row
    // arrives, a chest keeps the first row's room.
    for (int index = 0; index < kChestCount; ++index) rewards.emplace_back(index, row.indexRoom);
  }
  WorldIndexRewardConfig& chest = rewards.at(row.indexReward);
  chest.rewards = row.rewards;
  chest.indexRoom = row.indexRoom;
  if (!row.bossName.empty()) bossName = row.bossName;
}

std::vector<int> GachaWorldConfig::GetRoomBox(const RoomSlots& rooms, bool showLog) const {
  std::array<std::vector<int>, 3> groups;
  const int count = static_cast<int>(rooms.size());
  const int third = count / 3;
  for (int index = 0; index < count; ++index) {
    // With 10 rooms the groups cover 0 to 3, 4 to 6 and 7 to 9; rooms that may not drop a box are
    // left out.
    if (rooms[index]->canGachaBox) groups[index <= third ? 0 : index <= 2 * third ? 1 : 2].push_back(index);
  }

  const std::vector<int> shares = DrawShares(*this, groups.size());
  std::vector<int> boxes;
  std::vector<std::string> listed(groups.size());
  for (size_t group = 0; group < groups.size(); ++group) {
    for (const int index : MathUtils::RandomInt(groups[group], shares[group])) {
      boxes.push_back(index);
      listed[group] += fmt::format("{0}, ", index);
    }
  }
  if (showLog) Log::Info("Room drop item: ({})", fmt::join(listed, "), ("));
  return boxes;
}

std::vector<int> GachaWorldConfig::GetRoomBox(int totalRoom) const {
  // 19 rooms make two parts of 9, starting at 0 and 9, with room 18 left over; 20 rooms make three
  // parts of 6.
  const int parts = totalRoom > kLongestRunOfTwoParts ? 3 : 2;
  const int length = totalRoom / parts;
  const std::vector<int> shares = DrawShares(*this, parts);
  std::vector<int> boxes;
  for (int part = 0; part < parts; ++part) {
    for (const int index : MathUtils::RandomInt(length, shares[part], part * length)) boxes.push_back(index);
  }
  return boxes;
}

void GachaWorldConfig::Check(TableRules& rules) const {
  rules.Require(0 <= minCount && minCount <= maxCount, "world {} drops from {} to {} boxes", worldId, minCount,
                maxCount);
  // A summon table that failed to load is reported by itself.
  const auto summons = BaseDatabaseScriptableObject::GetDatabase<GachaScriptableObject>();
  rules.Require(!summons || summons->GetGachaConfig(gachaWrapperId), "world {} drops the unknown in-run summon {}",
                worldId, gachaWrapperId);
}
