#pragma once

#include "config/core/base_item.h"

/// What a run has earned: account experience, coins, and whatever else it has found. Nothing here is the player's yet.
class BattleEarnings {
 public:
  /// Counts at once.
  void Add(const ItemPtr& item);
  /// Counts at once. Even coins stay an entry of their own until the run ends, and the hero's bonuses pass them by.
  void AddFind(const BaseItem& item) { _rewardBonusBattle.push_back(item.Clone()); }
  /// Lies in the room, and counts once it is banked.
  void AddDrop(ItemPtr item);
  void BankDrops();
  /// Forgets everything but the experience and the coins.
  void ClearFinds();

  /// With the hero's bonuses, which are percentages.
  ItemList Total(float expBonus, float coinBonus) const;
  /// Without the hero's bonuses, and with each find as it came.
  ItemList ForSave() const;

  ItemPtr RewardExpAccount = MakeItem(ItemType::ExpAccount, 0);
  ItemPtr RewardCoin = MakeItem(ItemType::Coin, 0);

 private:
  ItemList _rewardBonusBattle;         // the finds that have been collected
  ItemList _currentRewardBonusBattle;  // those that still lie in the room
};
