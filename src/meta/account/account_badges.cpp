#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/milestone_pass_records.h"
#include "ui/framework/badges/badge_rules.h"

namespace {

bool HasCommunityToJoin() {
  AccountRoamingData& account = *PlayerData::Manager().AccountRoamingData;
  return !account.IsDoneCommunity(Community::Fanpage) || !account.IsDoneCommunity(Community::FbGroup) ||
         !account.IsDoneCommunity(Community::Discord);
}

const BadgeRules kBadges{
    {NotiType::JoinCommunity, EFeature::None, HasCommunityToJoin},
    {NotiType::AccountPassRewards, EFeature::Account_Pass,
     [] { return PlayerData::Manager().AccountPassRoamingData->CanShowNoti(); }},
    // The badge of a group looks at that group's rewards itself.
    {NotiType::AccountPassRewards_Group, EFeature::Account_Pass, [] { return true; }},
};

}  // namespace
