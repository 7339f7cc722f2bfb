#pragma once

#include "config/core/base_item.h"
#include "domain/records/entry_list.h"
#include "platform/time/date_time.h"

/// When a campaign world was first won.
struct IdleChestByWorld {
  int worldId = 0;
  DateTime timePassed;
  FIELDS(IdleChestByWorld, worldId, timePassed)
};

/// The chest that fills while the player is away, and the quick hunts that fill it at once.
struct IdleChestRoamingData {
  bool IsQuickHuntCardActive(int durationSeconds, DateTime now) const {
    return quickHuntCardEnabled && now - lastTimeQuickHuntCardEnabled < TimeSpan::FromSeconds(durationSeconds);
  }
  /// Only the first call for a world counts.
  void AddIdleChestByWorld(int world, DateTime time) {
    idleChestByWorld.FindOrAdd(&IdleChestByWorld::worldId, world, {.timePassed = time});
  }

  DateTime lastTimeClaimed;
  DateTime lastTimeHunted;  // the start of the time not yet paid for
  DateTime lastTimeQuickHunted;
  int quickHuntCount = 0;  // left today for currency
  int adWatchCount = 0;    // left today for an ad
  DateTime lastTimeGenerated;
  int lastGeneratedCount = 0;  // intervals since the last claim
  ItemList unclaimedRewards;
  EntryList<IdleChestByWorld> idleChestByWorld;
  bool quickHuntCardEnabled = false;
  DateTime lastTimeQuickHuntCardEnabled;
  DateTime lastTimeClaimedDailyReward;

 private:
  void AfterLoad() { DropMissingItems(unclaimedRewards); }

  FIELDS(IdleChestRoamingData, lastTimeClaimed, lastTimeHunted, lastTimeQuickHunted, quickHuntCount, adWatchCount,
         lastTimeGenerated, lastGeneratedCount, unclaimedRewards, idleChestByWorld, quickHuntCardEnabled,
         lastTimeQuickHuntCardEnabled, lastTimeClaimedDailyReward)
};
