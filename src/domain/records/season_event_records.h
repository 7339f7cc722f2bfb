#pragma once

#include <cstdint>
#include <vector>

#include "config/live_events/fishing_records.h"
#include "domain/records/value_user_data.h"

/// What the dice, lottery and summer events share: a season, an exchange shop, bundles and login days.
struct SeasonEventUserData {
  ValueUserData& GetExchangeUserData(int id) { return exchangeItems.FindOrAdd(&ValueUserData::id, id); }
  ValueUserData& GetBundleUserData(int id) { return bundleItems.FindOrAdd(&ValueUserData::id, id); }

  int64_t seasonId = 0;
  ValueList exchangeItems;     // by item: how often it was taken
  ValueList bundleItems;       // by bundle: how often it was bought
  int64_t timeDailylogin = 0;  // the end of the last day counted
  int amountDailylogin = 0;

 protected:
  void StartSeason(int64_t season);
};

/// The player's progress on the dice board.
struct EventDiceRoammingData : SeasonEventUserData {
  /// Starts a season. A roll in progress carries over.
  void CheckAndResetEvent(int64_t seasionId);
  ValueUserData& GetChestPointUserData(int id) { return chestClaimed.FindOrAdd(&ValueUserData::id, id); }

  int64_t chestPoint = 0;
  ValueList chestClaimed;
  int currentBox = 0;
  int randomNumber1 = 0;  // the dice of a roll in progress, so that quitting does not roll again
  int randomNumber2 = 0;
  std::vector<int> analyticChest;  // the chest levels that were reported
  bool showedPopupMainMenu = false;
  int64_t timeStartEvent = 0;
  FIELDS(EventDiceRoammingData, seasonId, exchangeItems, bundleItems, chestPoint, chestClaimed, currentBox,
         timeDailylogin, amountDailylogin, randomNumber1, randomNumber2, analyticChest, showedPopupMainMenu,
         timeStartEvent)
};

/// The player's progress in the lottery.
struct EventLotteryRoammingData : SeasonEventUserData {
  /// Starts a season.
  void CheckAndResetEvent(int64_t seasionId);
  ValueUserData& GetContinousClaimed(int id) { return continueClaimed.FindOrAdd(&ValueUserData::id, id); }

  bool showedPopupMainMenu = false;
  int continuePoint = 0;  // spins this season
  ValueList continueClaimed;
  bool isSkipAnimation = false;
  int64_t timeStartEvent = 0;
  FIELDS(EventLotteryRoammingData, seasonId, exchangeItems, bundleItems, timeDailylogin, amountDailylogin,
         showedPopupMainMenu, continuePoint, continueClaimed, isSkipAnimation, timeStartEvent)
};

/// The player's progress in summer fishing.
struct EventSummerRoammingData : SeasonEventUserData {
  /// Starts a season. The rod carries over.
  void CheckAndResetEvent(int64_t seasionId);

  RarityRodType rarityRod = RarityRodType::Rare;
  float totalWeightFish = 0;
  std::vector<FishType> fishesUnlocked;
  ListValueUserData claimedAtlasMap;  // by map
  int mapUnlock = 0;
  ListValueUserData unlockGoldShops;  // by the weight that an entry of the shop asks for
  FIELDS(EventSummerRoammingData, seasonId, exchangeItems, bundleItems, timeDailylogin, amountDailylogin, rarityRod,
         totalWeightFish, fishesUnlocked, claimedAtlasMap, mapUnlock, unlockGoldShops)
};
