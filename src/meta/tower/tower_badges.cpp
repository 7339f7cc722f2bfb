/*
 * Decides when the tower's badge is due: a reward can be claimed, or the entry can be paid while
 * there are worlds left to climb.
 */
#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/tower_record.h"
#include "domain/rewards/currency_operations.h"
#include "ui/framework/badges/badge_rules.h"

static const BadgeRules kBadges{
    {NotiType::TowerRewards, EFeature::Tower,
     [] {
       const TowerUserData& climb = PlayerData::Manager().TowerRoammingData->TowerData;
       const ItemPtr entry = ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::Tower);
       // A waiting reward counts even after the last world; a payable entry does not.
       return climb.CanClaimReward() ||
              (PlayerDataCurrencyExtension::CanSpentCurrency(*entry) && !climb.FinishAllWorld());
     }},
};
