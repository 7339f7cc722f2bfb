#pragma once

#include <cstdint>

#include "domain/records/entry_list.h"

/// The progress along one chain of offers.
struct ContinuousBundleUserData {
  bool CanShowInMainMenu() const { return ShowedInMainMenu < SeasonId; }

  int Id = 0;
  int BundleIdUnlock = 0;  // the next level to claim
  bool isExit = false;
  int64_t timeTrigger = 0;
  int SeasonId = 0;
  int ShowedInMainMenu = -1;  // in which season
  FIELDS(ContinuousBundleUserData, Id, BundleIdUnlock, isExit, timeTrigger, SeasonId, ShowedInMainMenu)
};

/// The chains of offers whose levels are claimed in order.
struct ContinuousBundleRoammingData {
  ContinuousBundleUserData& GetContinuousBundle(int id) {
    return continuousBundles.FindOrAdd(&ContinuousBundleUserData::Id, id);
  }

  EntryList<ContinuousBundleUserData> continuousBundles;
  FIELDS(ContinuousBundleRoammingData, continuousBundles)
};
