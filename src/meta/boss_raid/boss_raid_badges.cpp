#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "meta/ads/ad_badges.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

static const BadgeRules kBadges{
    {NotiType::BossRaid_Playable, EFeature::BossRaid,
     [](const UINoti& badge) {
       return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(
                  ItemType::Ticket, static_cast<int>(TicketType::BossRaid)) > 0 ||
              HasAd(AdsType::BossRaidKey)(badge);
     }},
};
