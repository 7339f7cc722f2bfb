#pragma once

#include <optional>
#include <string>
#include <vector>

#include "config/enums/item_types.h"

class BattleData;

// The rules by which the reward burst drops loot in one room. Each gives -1 when it has nothing more to give.

/// A share of the coins that the room pays.
struct CoinReward {
  float GetRandomValue(int baseCoin);

  float minPercent = 0;  // fractions
  float maxPercent = 0;
  int maxReward = 0;
  std::optional<int> baseAmount;  // fixed by the first draw
  int dropCount = 0;
};

/// A few gems, within the room's cap.
struct GemReward {
  int GetRandomValue(int currentRewardGem, int maxRewardGem) const;

  int min = 0;
  int max = 0;
};

/// The id of a shard from the run's boxes, in a room that drops items.
struct EquipmentShardReward {
  int GetRandomValue(int gachaWrapperId, const std::vector<int>& roomDropItem, int currentRoomId);

  int maxReward = 0;
  int dropCount = 0;
  std::vector<int> equipmentShardIds;
};

/// Rations the drops of `Hero10Skill`. Until it has its data it grants nothing.
class Skill10RewardPool {
 public:
  struct Drop {
    ItemType itemType = ItemType::None;
    float value = -1;  // an amount, or a shard's id
  };

  /// The rules read "weight_min_max_count", "weight_min_max" and "weight_count". A malformed one is logged and drops
  /// nothing.
  void SetData(const std::string& coinPercent, const std::string& gemPercent, const std::string& equipmentShardPercent,
               int maxGiveReward);
  /// A kind that turns out to be spent leaves the draw, and unless `isBreak` another is tried.
  Drop GetRandomReward(const BattleData& battleData, bool isBreak = false);

 private:
  /// Enters the kind by its weight, and gives the rule's `count` numbers: all 0 for a malformed one.
  std::vector<float> AddRewardTypeChange(ItemType kind, const std::string& text, size_t count);
  float Roll(ItemType kind, const BattleData& battleData);

  std::vector<ItemType> rewardTypeChange;  // each kind as often as its weight
  CoinReward coinReward;
  GemReward gemReward;
  EquipmentShardReward equipmentShardReward;
  int maxGiveReward = 0;
};

/// The first `count` numbers of a text such as "2_0.5". A malformed text is logged and gives zeros.
std::vector<float> ReadSkillNumbers(const std::string& text, size_t count);
