/*
 * Keeps experience and coins as running sums, and everything else as lists of items. A drop waits
 * in a list of its own until BankDrops moves it to the finds, which Total and ForSave read, so
 * neither counts what still lies in the room.
 */
#include "gameplay/battle/battle_earnings.h"

#include <cmath>

#include "domain/rewards/reward_lists.h"
#include "platform/math/scalar.h"

namespace {
constexpr float kPercent = 100;
}

void BattleEarnings::Add(const ItemPtr& item) {
  if (item->ItemType == ItemType::ExpAccount) {
    RewardExpAccount->Quantity += item->Quantity;
  } else if (item->ItemType == ItemType::Coin) {
    RewardCoin->Quantity += item->Quantity;
  } else {
    _rewardBonusBattle.push_back(item->Clone());
  }
}

void BattleEarnings::AddDrop(ItemPtr item) {
  _currentRewardBonusBattle.push_back(std::move(item));
  _currentRewardBonusBattle = Utils::CombineBaseItem(_currentRewardBonusBattle);
}

void BattleEarnings::BankDrops() {
  // The exchange leaves the drops empty, so banking twice in a row adds nothing the second time.
  for (ItemPtr& item : std::exchange(_currentRewardBonusBattle, {})) _rewardBonusBattle.push_back(std::move(item));
  _rewardBonusBattle = Utils::CombineBaseItem(_rewardBonusBattle);
}

void BattleEarnings::ClearFinds() {
  _rewardBonusBattle.clear();
  _currentRewardBonusBattle.clear();
}

ItemList BattleEarnings::Total(float expBonus, float coinBonus) const {
  ItemList total;
  // The bonus goes onto a copy, so asking for the total again does not compound it.
  const ItemPtr exp = RewardExpAccount->Clone();
  exp->Quantity += Math::ToInt64(expBonus * static_cast<float>(exp->Quantity) / kPercent);
  if (exp->Quantity > 0) total.push_back(exp);
  // At 50 percent, 3 coins make 4.5 and pay 4, while 5 make 7.5 and pay 8.
  const float coins = (1 + coinBonus / kPercent) * static_cast<float>(RewardCoin->Quantity);
  total.push_back(MakeItem(ItemType::Coin, Math::ToInt64(std::nearbyint(coins))));  // halves go to the even number
  total.insert(total.end(), _rewardBonusBattle.begin(), _rewardBonusBattle.end());
  return Utils::CombineBaseItem(total);
}

ItemList BattleEarnings::ForSave() const {
  ItemList total;
  if (RewardExpAccount->Quantity > 0) total.push_back(RewardExpAccount->Clone());
  total.push_back(MakeItem(ItemType::Coin, RewardCoin->Quantity));
  total.insert(total.end(), _rewardBonusBattle.begin(), _rewardBonusBattle.end());
  return total;
}
