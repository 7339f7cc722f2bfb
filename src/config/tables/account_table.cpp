/*
 * Builds reward rows from parallel lists, checks the level tables and gathers the rewards of a
 * span of levels.
 */
#include "config/tables/account_table.h"

#include <algorithm>
#include <limits>

#include "config/core/table_rules.h"

REGISTER_TYPE(AccountScriptableObject)

AccountRewardConfigData AccountRewardConfigCsv::ToRow() const {
  AccountRewardConfigData row{level};
  // `id` sets the number of rewards; entries beyond it in the other lists are ignored.
  for (size_t index = 0; index < id.size(); ++index) {
    BaseItemConfig& reward = row.rewards.emplace_back();
    reward.id = id[index];
    reward.itemType = item_type.at(index);
    reward.quantity = quantity.at(index);
  }
  return row;
}

void AccountScriptableObject::CheckRules(TableRules& rules) const {
  rules.Numbered("accountConfigDatas", accountConfigDatas, &AccountConfigData::level);
  rules.Numbered("accountRewardCfDatas", accountRewardCfDatas, &AccountRewardConfigData::level);
  rules.Covers("accountRewardCfDatas", accountRewardCfDatas, 1);
  for (const AccountConfigData& row : accountConfigDatas) {
    rules.Require(row.expRequire > 0, "level {} needs no experience", row.level);
  }
  // The test for an empty list comes first because `back` needs a row.
  rules.Require(!accountConfigDatas.empty() && accountConfigDatas.back().expRequire >= std::numeric_limits<int>::max(),
                "a player could leave the last level");
}

ItemList AccountScriptableObject::GetItemClaim(int fromlevel, int tolevel) const {
  const int lastRow = static_cast<int>(accountRewardCfDatas.size()) - 1;
  ItemList items;
  for (int level = fromlevel; level < tolevel; ++level) {
    // The level is the row's index, so the rows must stay in level order from 0. With four rows,
    // going from 2 to 5 reads rows 2, 3 and 3. Equal levels give an empty list.
    for (const BaseItemConfig& reward : accountRewardCfDatas.at(std::min(level, lastRow)).rewards) {
      items.push_back(reward.GetBaseItem());
    }
  }
  return items;
}
