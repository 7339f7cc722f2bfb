/*
 * Moves purchases made while the clock was behind, so that their paid days start once it is right.
 * FollowClock keeps the latest time it has accepted and, while the clock shows an earlier one, the
 * range of times seen. Delay then shifts whatever began within that range. The last call made
 * while behind sets the end of the range.
 */
#include "meta/shop/paid_time.h"

#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"

namespace {

/// A computer whose battery ran out wakes up decades before.
constexpr int kFirstYearOfTheGame = 2026;
/// Whoever goes on by an earlier time for so long had looked ahead before.
constexpr int64_t kLongestBehind = 3 * TimeManager::TIME_SECONDS_OF_DAY;

PlayerData& Player() { return PlayerData::Manager(); }

/// Whatever was bought between these two times.
void Delay(int64_t from, int64_t to, int64_t seconds) {
  const auto move = [&](int64_t& start, int64_t& end) {
    if (start < from || start > to) return;
    start += seconds;
    end += seconds;
  };
  const auto moveDate = [&](DateTime& date) {
    int64_t start = date.ToUnixSeconds();
    // Stands in for an end time: it stays 0 when the start is out of range, and the date then does
    // not change.
    int64_t moved = 0;
    move(start, moved);
    date = date.AddSeconds(static_cast<double>(moved));
  };
  for (MonthlyBundleUserData& pack : Player().ShopRoammingData->MonthlyPacks) move(pack.timeTrigger, pack.EndTime);
  PremiumCardsRoamingData& cards = *Player().PremiumCardsRoamingData;
  for (SweepCardUserData* card : {&cards.BossRaidPremiumCards, &cards.GoldMinePremiumCards}) {
    move(card->ActiveTime, card->EndTime);
  }
  moveDate(Player().EventRoammingData->dungeonSweepCard.lastTimeEnabled);
  moveDate(Player().IdleChestRoamingData->lastTimeQuickHuntCardEnabled);
}

}  // namespace

void FollowClock() {
  if (!TimeManager::Instance().IsSyncedTimeWithServer) return;
  const int64_t now = TimeManager::Instance().NowInSeconds();
  const int64_t earliest = DateTime::Utc(kFirstYearOfTheGame, 1, 1).ToUnixSeconds();
  ClockSeen& clock = Player().ShopRoammingData->clock;
  const int64_t latest = std::max(clock.latest, earliest);
  if (now < latest && clock.behindSince == 0) clock.behindSince = now;
  // Before the first year a clock is wrong however long it runs. After it, an earlier time is
  // accepted once it has lasted more than three days, and nothing is moved, as now is still below
  // latest.
  if (now < earliest || (now < latest && now - clock.behindSince <= kLongestBehind)) {
    clock.behindUntil = now;
    return;
  }
  if (clock.behindSince > 0 && now >= latest) {
    // Say the latest time was day 100, the clock fell back to day 90 and a card was bought on day
    // 91, when it was last seen behind. The card moves by 100 - 90 = 10 days and begins on day
    // 101.
    Delay(clock.behindSince, clock.behindUntil, latest - clock.behindSince);
    PlayerData::RequestSave();
  }
  // Also clears the range, so that the next fall of the clock starts a new one.
  clock = {.latest = now};
}
