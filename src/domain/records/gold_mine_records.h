#pragma once

#include <cstdint>
#include <utility>

#include "platform/data/fields.h"

/// The player's progress in the gold mine.
struct GoldMineRoammingData {
  int worldIdCanplay = 0;  // the highest world that may be entered; the one before it may be swept
  int64_t timeRefreshDay = 0;
  int64_t timeActiveGoldMine = 0;
  int numberShowAds = 0;     // watched today for another entry
  int64_t ticketsOfDay = 1;  // see `Periods::BeginsTickets`; in older saves, at most
  FIELDS(GoldMineRoammingData, worldIdCanplay, timeRefreshDay, timeActiveGoldMine, numberShowAds, ticketsOfDay)
};

/// The season of the gold mine's double rewards that the player saw last.
struct EventGoldMineX2RoammingData {
  void CheckAndResetEvent(int64_t seasionId) {
    if (std::exchange(seasonId, seasionId) != seasionId) showedPopupMainMenu = false;
  }

  int64_t seasonId = 0;
  bool showedPopupMainMenu = false;
  FIELDS(EventGoldMineX2RoammingData, seasonId, showedPopupMainMenu)
};
