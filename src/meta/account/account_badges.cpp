/*
 * Registers the badge rule for joining communities, which holds as long as at least one of the
 * three communities is not yet marked done.
 */
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "ui/framework/badges/badge_rules.h"

namespace {

bool HasCommunityToJoin() {
  AccountRoamingData& account = *PlayerData::Manager().AccountRoamingData;
  return !account.IsDoneCommunity(Community::Fanpage) || !account.IsDoneCommunity(Community::FbGroup) ||
         !account.IsDoneCommunity(Community::Discord);
}

const BadgeRules kBadges{
    {NotiType::JoinCommunity, EFeature::None, HasCommunityToJoin},
};

}  // namespace
