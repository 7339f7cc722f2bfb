/*
 * Gives the rules for the boss raid's three badges: a fight can be played, rewards wait, or a
 * sweep is possible. The playable rule needs only a ticket or an ad, so it works without the
 * raid's record. The other two stay off until the record has arrived.
 */
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "meta/ads/ad_badges.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

bool HasTicket() {
  constexpr int kTicket = static_cast<int>(TicketType::BossRaid);
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::Ticket, kTicket) > 0;
}

/// Null while the player's record has not come from the back end.
Ref<BossRaidModeController> Raid(const UINoti& badge) {
  const auto raid = badge.Service<BossRaidModeController>();
  return raid->IsConnected() ? raid : nullptr;
}

const BadgeRules kBadges{
    {NotiType::BossRaid_Playable, EFeature::BossRaid,
     [](const UINoti& badge) { return HasTicket() || HasAd(AdsType::BossRaidKey)(badge); }},
    {NotiType::BossRaid_Rewards, EFeature::BossRaid,
     [](const UINoti& badge) {
       const auto raid = Raid(badge);
       return raid && raid->HasRewards();
     }},
    {NotiType::BossRaid_Sweepable, EFeature::BossRaid,
     [](const UINoti& badge) {
       const auto raid = Raid(badge);
       // A sweep needs an earlier play as well as a ticket, so a ticket alone lights only the
       // playable badge.
       return raid && raid->PlayTimes() > 0 && HasTicket();
     }},
};

}  // namespace
