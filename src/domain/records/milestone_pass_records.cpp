/*
 * Tells whether a milestone reward waits to be claimed, and resets claims once for the 1.8.0
 * rewards. The account pass is split into groups: the config table picks the group for a level,
 * and the group's claims are looked up by milestone level. Look-ups add the records they do not
 * find, so even a mere check can make the save grow.
 */
#include "domain/records/milestone_pass_records.h"

#include <utility>

#include "config/core/config_utils.h"
#include "config/passes/account_pass_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "foundation/logging/debug.h"

REGISTER_TYPE(AccountPassRoamingData)
REGISTER_TYPE(AllPassRoamingData)

namespace {

AccountPassScriptableObject& AccountPass() { return *ConfigUtils::GetDatabase<AccountPassScriptableObject>(); }

}  // namespace

bool AccountPassMilestoneGroupUserData::CanShowNoti(int level, const AccountPassGroupConfigData* groupConfig) {
  if (!groupConfig) groupConfig = &AccountPass().Config.GetOrCreate(GroupId);
  for (const auto& track : groupConfig->Datas) {
    for (const auto& row : track.Milestone) {
      // Rows go by the level shown, so stored level 4 reaches milestone 5: 5 - 1 <= 4.
      if (HasUnclaimed(row.Level) && row.Level - 1 <= level) return true;
    }
  }
  return false;
}

bool AccountPassMilestoneGroupUserData::HasUnclaimed(int level) {
  const AccountPassMilestoneUserData& claims = GetOrCreateLevel(level);
  // Premium rewards count only once their track is bought.
  return !claims.IsClaimedFree || (IsActivePremium_1() && !claims.IsClaimedPremium_1) ||
         (IsActivePremium_2() && !claims.IsClaimedPremium_2);
}

void AccountPassMilestoneGroupUserData::Convert180() {
  // Only the claims go back to false; bought tracks stay bought, as `IsActivePremiums` is not
  // touched.
  for (AccountPassMilestoneUserData& claims : UserData) claims = {.Level = claims.Level};
}

AccountPassMilestoneGroupUserData& AccountPassRoamingData::GetOrCreateGroupByLevel(int level) {
  return GetOrCreateGroup(AccountPass().FindGroup(level));
}

bool AccountPassRoamingData::CanShowNoti() {
  const int level = PlayerData::Manager().AccountRoamingData->Level();
  for (int group = 0; group < std::ssize(AccountPass().Config.Groups); ++group) {
    if (GetOrCreateGroup(group).CanShowNoti(level)) return true;
  }
  return false;
}

int AccountPassRoamingData::GetMaxLevelCanShowActive(int playerLevel) const {
  const auto& groups = AccountPass().Config.Groups;
  return groups.at(AccountPass().FindGroup(playerLevel)).Datas.at(0).GetMaxLevelCanShowActive(playerLevel);
}

void BasePassUserData::Convert180() {
  for (BasePassMilestoneGroupUserData& group : UserData) group.Convert180();
}

void AllPassRoamingData::FixData() {
  // Sets the flag and reads its old value in one step, so later calls leave before any claim is
  // reset.
  if (std::exchange(IsConvertTo180, true)) return;
  for (BasePassUserData& pass : BasePass) {
    if (pass.BasePassType != BasePassType::Account) pass.Convert180();
  }
  PlayerData::Manager().AllPassRoamingData.Save();
  Debug::Log("Convert base pass to version 1.8.0");
}
