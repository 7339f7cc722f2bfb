#pragma once

#include <array>

#include "config/passes/account_pass_table.h"
#include "domain/records/entry_list.h"

struct AccountPassGroupConfigData;

/// Which rewards of one milestone were taken.
struct AccountPassMilestoneUserData {
  int Level = 0;
  bool IsClaimedFree = false;
  bool IsClaimedPremium_1 = false;
  bool IsClaimedPremium_2 = false;
  FIELDS(AccountPassMilestoneUserData, Level, IsClaimedFree, IsClaimedPremium_1, IsClaimedPremium_2)
};

/// A stretch of a pass's milestones, whose two premium tracks are bought separately.
struct AccountPassMilestoneGroupUserData {
  bool IsActivePremium_1() const { return IsActivePremiums[0]; }
  bool IsActivePremium_2() const { return IsActivePremiums[1]; }
  /// Takes 0 or 1.
  void ActivePremium(int id) { IsActivePremiums.at(id) = true; }
  AccountPassMilestoneUserData& GetOrCreateLevel(int level) {
    return UserData.FindOrAdd(&AccountPassMilestoneUserData::Level, level);
  }
  /// Whether an open track's reward at that milestone was not taken yet, reached or not.
  bool HasUnclaimed(int level);
  /// Whether a reward waits for an account of this stored level, which is one below the level shown. Without
  /// `groupConfig` it goes by the account pass's table.
  bool CanShowNoti(int level, const AccountPassGroupConfigData* groupConfig = nullptr);
  /// Makes every reward claimable again.
  void Convert180();

  int GroupId = 0;
  EntryList<AccountPassMilestoneUserData> UserData;
  std::array<bool, 2> IsActivePremiums{};
  FIELDS(AccountPassMilestoneGroupUserData, GroupId, UserData, IsActivePremiums)
};

using BasePassMilestoneUserData = AccountPassMilestoneUserData;
using BasePassMilestoneGroupUserData = AccountPassMilestoneGroupUserData;

/// The groups of any pass of milestones.
struct MilestonePassUserData {
  AccountPassMilestoneGroupUserData& GetOrCreateGroup(int group) {
    return UserData.FindOrAdd(&AccountPassMilestoneGroupUserData::GroupId, group);
  }

  EntryList<AccountPassMilestoneGroupUserData> UserData;
};

/// The player's claims and purchases in the pass that goes by account level.
struct AccountPassRoamingData : MilestonePassUserData {
  AccountPassMilestoneGroupUserData& GetOrCreateGroupByLevel(int level);
  AccountPassMilestoneUserData& GetOrCreate(int level) {
    return GetOrCreateGroupByLevel(level).GetOrCreateLevel(level);
  }
  bool CanShowNoti();
  /// The last milestone reached in the player's group; -1 before its first and from its last on.
  int GetMaxLevelCanShowActive(int playerLevel) const;

  FIELDS(AccountPassRoamingData, UserData)
};

/// The player's claims and purchases in the pass of the tower or the campaign.
struct BasePassUserData : MilestonePassUserData {
  void Convert180();

  ::BasePassType BasePassType = BasePassType::Account;
  FIELDS(BasePassUserData, BasePassType, UserData)
};

/// The passes that go by progress in a mode.
struct AllPassRoamingData {
  /// Once: the rewards of version 1.8.0 can be claimed again by those who took the older ones.
  void FixData();
  BasePassUserData& GetBasePassUserData(BasePassType basePassType) {
    return BasePass.FindOrAdd(&BasePassUserData::BasePassType, basePassType);
  }

  EntryList<BasePassUserData> BasePass;
  bool IsConvertTo180 = false;
  bool hasSettledLaterWorlds = false;  // what was reached there of the campaign's pass
  FIELDS(AllPassRoamingData, BasePass, IsConvertTo180, hasSettledLaterWorlds)
};
