/*
 * Puts the dice, lottery and summer events back to their start for a new season. Each reset runs
 * the shared `StartSeason`, then clears what its own event adds.
 */
#include "domain/records/season_event_records.h"

#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"

REGISTER_TYPE(EventDiceRoammingData)
REGISTER_TYPE(EventLotteryRoammingData)
REGISTER_TYPE(EventSummerRoammingData)

namespace {

void ClearDiceCurrency() {
  PlayerData::Manager().CurrencyRoammingData.Update(
      [](CurrencyRoammingData& currency) { currency.SetCurrency(ItemType::EventDiceCurrencyReward, 0); });
}

}  // namespace

// Does not compare the season with the one before, so a call for the running season wipes its
// purchases and login count too. The caller decides when a season is new.
void SeasonEventUserData::StartSeason(int64_t season) {
  seasonId = season;
  exchangeItems.clear();
  bundleItems.clear();
  timeDailylogin = 0;
  amountDailylogin = 0;
}

void EventDiceRoammingData::CheckAndResetEvent(int64_t seasionId) {
  StartSeason(seasionId);
  showedPopupMainMenu = false;
  chestClaimed.clear();
  chestPoint = 0;
  currentBox = 0;
  // The lottery's reset empties this same balance.
  ClearDiceCurrency();
}

void EventLotteryRoammingData::CheckAndResetEvent(int64_t seasionId) {
  StartSeason(seasionId);
  showedPopupMainMenu = false;
  continueClaimed.clear();
  continuePoint = 0;
  ClearDiceCurrency();  // The lottery's own currency carries over.
}

void EventSummerRoammingData::CheckAndResetEvent(int64_t seasionId) {
  StartSeason(seasionId);
  fishesUnlocked.clear();
  unlockGoldShops.items.clear();
  claimedAtlasMap.Reset();
  mapUnlock = 0;
  totalWeightFish = 0;
}
