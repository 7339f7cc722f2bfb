/*
 * Wipes a star event's season, then reopens tier 0, whose entry the wipe removed, and resets the
 * daily popup flags.
 */
#include "domain/records/event_star_record.h"

REGISTER_TYPE(EventStarRoammingData)

void EventStarSeasonUserData::CheckAndResetEvent(int64_t seasionId) {
  SeasonId = seasionId;
  ExchangeItems.clear();
  PackItems.clear();
  MainQuests.clear();
  CurrentLoopMainQuests = 0;
  UnlockExchangeTier(0);
}

void EventStarRoammingData::NextDay() {
  for (EventStarOpenPopup& popup : OpenEvents) popup.IsShowInDay = false;
}
