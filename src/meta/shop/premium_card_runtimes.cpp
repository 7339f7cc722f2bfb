/*
 * Sells the cards that bring gems or tickets and a privilege that runs for a time. A constructor
 * gives PremiumCardRuntime the product, the rewards and a function that switches the privilege on.
 * BuyBundle registers the purchase with Periods and then calls that function, while the rewards
 * are only handed out through Rewards and not paid here. Update later lets Periods follow the
 * card's start and length. The raid and gold mine cards also store whether they are active, and
 * take that from the result.
 */
#include "meta/shop/premium_card_runtimes.h"

#include "config/rewards/idle_chest_table.h"
#include "config/shop/iap_product_ids.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/event_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "services/analytics/analytics_sources.h"

namespace {

using ZQAnalyticsServiceSource::premium_card;
using ZQAnalyticsServiceSource::weekly_event_sweep;

// Thirty days: 30 * 86,400 seconds.
constexpr int64_t kSweepSeconds = 2'592'000;
constexpr int kInstantGems = 500;
constexpr int kLifetimeGems = 1500;
constexpr int kLifetimeYears = 100;
constexpr const char* kNewDaySource = "new_day_sweep_card";

using SweepCard = SweepCardUserData PremiumCardsRoamingData::*;
// Pointers to members choose the card inside the record, so that one set of functions serves both.
constexpr SweepCard kBossRaid = &PremiumCardsRoamingData::BossRaidPremiumCards;
constexpr SweepCard kGoldMine = &PremiumCardsRoamingData::GoldMinePremiumCards;

PlayerData& Player() { return PlayerData::Manager(); }
const TimeManager& Time() { return TimeManager::Instance(); }

ItemPtr Gems(int count) { return MakeItem(ItemType::Gem, count); }
ItemPtr Tickets(TicketType type, int count) { return MakeItem(ItemType::Ticket, count, static_cast<int>(type)); }

// The new time counts from now, so days left from an earlier purchase are not added. The daily
// refresh is set to the end of today, as today's ticket comes with the purchase.
std::function<void()> ActivateSweep(SweepCard which) {
  return [which] {
    Player().PremiumCardsRoamingData.Update([which](PremiumCardsRoamingData& cards) {
      const int64_t now = Time().NowInSeconds();
      (cards.*which).Active(now, now + kSweepSeconds);
      (cards.*which).timeRefreshDaily = Time().EndTimeOfDaySeconds();
    });
  };
}

/// A card that has run out goes on if the clock turns out to have been wrong.
void FollowDate(SweepCard which, const char* productId) {
  // The unary * binds before .*, so the record is dereferenced first and the card is then picked
  // from it.
  SweepCardUserData& card = *Player().PremiumCardsRoamingData.*which;
  const DateTime began = DateTime::FromUnixSeconds(card.ActiveTime);
  // The length comes from the stored times and not from kSweepSeconds, so a card whose start and
  // end were both moved keeps its length.
  const bool runs = Periods::Follow(productId, began, card.EndTime - card.ActiveTime);
  // Written only when the state changes, so repeated updates save nothing. The card was changed
  // through a plain reference, which is why Save is called by hand.
  if (runs == card.IsActive) return;
  card.IsActive = runs;
  Player().PremiumCardsRoamingData.Save();
}

// Only a start is stored. With 0 years it is now, and with 100 it lies a century ahead, which is
// how the lifetime card is kept from running out.
std::function<void()> ActivateDungeons(DungeonSweepCard EventRoammingData::* card, int yearsAhead) {
  return [card, yearsAhead] {
    Player().EventRoammingData.Update(
        [&](EventRoammingData& event) { (event.*card).lastTimeEnabled = Time().Now().AddYears(yearsAhead); });
  };
}

void ActivateQuickHunt() {
  Player().IdleChestRoamingData.Update([](IdleChestRoamingData& chest) {
    chest.quickHuntCardEnabled = true;
    chest.quickHuntCount = IdleChestConfig::MAX_QUICK_HUNT_PER_DAY;
    chest.lastTimeQuickHuntCardEnabled = Time().Now();
  });
  // SetEnergy takes the new total, so the card's energy is added to what the player holds.
  Player().CurrencyRoammingData.Update(
      [](CurrencyRoammingData& held) { held.SetEnergy(held.Energy() + IdleChestConfig::QUICK_HUNT_CARD_ENERGY); });
}

}  // namespace

void PremiumCardRuntime::BuyBundle() {
  Periods::Buy(productId);
  activate();
}

// Gives out clones, so that a caller who changes an item does not alter what the next purchase
// brings.
ItemList PremiumCardRuntime::Rewards() const {
  ItemList copies;
  for (const ItemPtr& item : rewards) copies.push_back(item->Clone());
  return copies;
}

BossRaidSweepCardBundleRuntime::BossRaidSweepCardBundleRuntime()
    : PremiumCardRuntime(IAPProductIds::BossRaidSweepCard, premium_card,
                         {Gems(kInstantGems), Tickets(TicketType::BossRaid, 1)}, ActivateSweep(kBossRaid)) {}

void BossRaidSweepCardBundleRuntime::Update() { FollowDate(kBossRaid, IAPProductIds::BossRaidSweepCard); }

// Does not check whether today's ticket was already given: each call with an active card adds one,
// so the caller must see to it that it runs once a day.
void BossRaidSweepCardBundleRuntime::GrantDailyTicket() {
  if (!Player().PremiumCardsRoamingData->BossRaidPremiumCards.IsActive) return;
  Player().PremiumCardsRoamingData.Update([](PremiumCardsRoamingData& cards) {
    cards.BossRaidPremiumCards.RefreshDaily();
    Utils::AddRewards(Tickets(TicketType::BossRaid, 1), kNewDaySource, {.showPopup = false});
    cards.BossRaidPremiumCards.timeRefreshDaily = Time().EndTimeOfDaySeconds();
  });
  // The ticket goes through Utils::AddRewards and not into the card record, so saving that record
  // alone would not be enough.
  Utils::SaveAllPlayerData(true);
}

GoldMineSweepCardBundleRuntime::GoldMineSweepCardBundleRuntime()
    : PremiumCardRuntime(IAPProductIds::GoldMineSweepCard, premium_card,
                         {Gems(kInstantGems), Tickets(TicketType::GoldMine, 2)}, ActivateSweep(kGoldMine)) {}

void GoldMineSweepCardBundleRuntime::Update() { FollowDate(kGoldMine, IAPProductIds::GoldMineSweepCard); }

// Reads the stored flag, which is as fresh as the last purchase or Update.
bool GoldMineSweepCardBundleRuntime::IsActived() const {
  return Player().PremiumCardsRoamingData->GoldMinePremiumCards.IsActive;
}

IdleQuickHuntPremiumCardBundleRuntime::IdleQuickHuntPremiumCardBundleRuntime()
    : PremiumCardRuntime(IAPProductIds::QuickHuntCard, premium_card,
                         {Gems(IdleChestConfig::QUICK_HUNT_CARD_INSTANT_REWARD)}, ActivateQuickHunt) {}

// The record holds only the start of this card, so the length comes from the config.
void IdleQuickHuntPremiumCardBundleRuntime::Update() {
  const DateTime enabled = Player().IdleChestRoamingData->lastTimeQuickHuntCardEnabled;
  Periods::Follow(ProductId(), enabled, IdleChestConfig::QUICK_HUNT_CARD_DURATION_IN_SECOND);
}

DungeonForeverPremiumCardBundleRuntime::DungeonForeverPremiumCardBundleRuntime()
    : PremiumCardRuntime(IAPProductIds::DungeonForeverCard, weekly_event_sweep, {Gems(kLifetimeGems)},
                         ActivateDungeons(&EventRoammingData::dungeonForeverSweepCard, kLifetimeYears)) {}

DungeonPremiumCardBundleRuntime::DungeonPremiumCardBundleRuntime()
    : PremiumCardRuntime(IAPProductIds::DungeonCard, weekly_event_sweep, {Gems(kInstantGems)},
                         ActivateDungeons(&EventRoammingData::dungeonSweepCard, 0)) {}

// Follows the thirty-day card only. The lifetime card has a field of its own and no Update.
void DungeonPremiumCardBundleRuntime::Update() {
  const DateTime enabled = Player().EventRoammingData->dungeonSweepCard.lastTimeEnabled;
  Periods::Follow(ProductId(), enabled, DungeonSweepCard::kDuration);
}
