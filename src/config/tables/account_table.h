#pragma once

#include <cstdint>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"

/// The experience that it takes to leave one account level.
struct AccountConfigData {
  int level = 0;
  int64_t expRequire = 0;
  FIELDS(AccountConfigData, level, expRequire)
};

/// The rewards for leaving one account level.
struct AccountRewardConfigData {
  int level = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(AccountRewardConfigData, level, rewards)
};

/// `AccountRewardConfigData` as a spreadsheet holds it, in parallel lists.
struct AccountRewardConfigCsv {
  /// Throws when a list is short.
  AccountRewardConfigData ToRow() const;

  int level = 0;
  std::vector<int> id;
  std::vector<ItemType> item_type;
  std::vector<int64_t> quantity;
  FIELDS(AccountRewardConfigCsv, level, id, item_type, quantity)
};

/// The account levels. Both lists are read by the stored level, which is one less than the level shown.
class AccountScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  /// The shared records of every level-up between the two levels, unmerged. Levels past the last row repeat it.
  ItemList GetItemClaim(int fromlevel, int tolevel) const;

  std::vector<AccountConfigData> accountConfigDatas;
  std::vector<AccountRewardConfigData> accountRewardCfDatas;
  FIELDS(AccountScriptableObject, accountConfigDatas, accountRewardCfDatas)
};
