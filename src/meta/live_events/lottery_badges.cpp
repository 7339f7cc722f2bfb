/*
 * Supplies the conditions for two spin badges: each compares the player's ticket balance, at the
 * moment it is asked, with a threshold of 1 or 10.
 */
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "ui/framework/badges/badge_rules.h"

namespace {

auto Tickets(int count) {
  return [count] {
    return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::EventLotteryCurrency) >= count;
  };
}

const BadgeRules kBadges{
    {NotiType::EventLotterySpin1, EFeature::None, Tickets(1)},
    {NotiType::EventLotterySpin10, EFeature::None, Tickets(10)},
};

}  // namespace
