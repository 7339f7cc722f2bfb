#pragma once

#include <string>

#include "config/core/base_item_config.h"
#include "config/core/table.h"
#include "platform/data/stable_list.h"

/// The progress that a level pass follows.
ENUM(BasePassType, Account, Tower, Campaign)

/// A milestone of a level pass.
struct AccountPassRowConfigData {
  int Level = 0;
  BaseItemConfig Reward;
  FIELDS(AccountPassRowConfigData, Level, Reward)
};

/// A lane of a level pass, and the product that opens it.
struct AccountPassColConfigData {
  AccountPassRowConfigData& GetOrCreateLevel(int level);
  /// With like items merged.
  ItemList GetTotalReward() const;
  /// The last milestone reached; -1 before the first and from the last on.
  int GetMaxLevelCanShowActive(int currentLevel) const;

  std::string productId;
  StableList<AccountPassRowConfigData> Milestone;
  FIELDS(AccountPassColConfigData, productId, Milestone)
};

/// A range of levels whose lanes are bought together.
struct AccountPassGroupConfigData {
  AccountPassColConfigData& GetOrCreateCol(const std::string& productId);
  /// Of all lanes, with like items merged.
  ItemList GetTotalReward() const;

  int GroupId = 0;
  int FromLevel = 0;
  int ToLevel = 0;
  StableList<AccountPassColConfigData> Datas;
  FIELDS(AccountPassGroupConfigData, GroupId, FromLevel, ToLevel, Datas)
};

/// A pass that pays as the account, the tower or the campaign advances.
struct AccountPassConfigData {
  /// The id of the level's group, or of the last one beyond them all. Throws when there are none.
  int FindGroup(int level) const;
  AccountPassGroupConfigData& GetOrCreate(int groupId);

  StableList<AccountPassGroupConfigData> Groups;
  FIELDS(AccountPassConfigData, Groups)
};

/// The pass of the account level.
class AccountPassScriptableObject : public BaseDatabaseScriptableObject {
 public:
  int FindGroup(int level) const { return Config.FindGroup(level); }
  void CheckRules(TableRules& rules) const override;

  AccountPassConfigData Config;
  FIELDS(AccountPassScriptableObject, Config)
};

/// The passes of the tower and of the campaign.
class AllPassScriptableObject : public BaseDatabaseScriptableObject {
 public:
  /// Null for the account pass, which has its own table.
  const AccountPassConfigData* GetBasePassConfig(BasePassType passType) const;
  void CheckRules(TableRules& rules) const override;

  AccountPassConfigData Tower;
  AccountPassConfigData Account;
  AccountPassConfigData Campaign;
  AccountPassConfigData LaterWorlds;  // of the campaign, for saves that still have something to claim there
  FIELDS(AllPassScriptableObject, Tower, Account, Campaign, LaterWorlds)
};
