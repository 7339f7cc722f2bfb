#pragma once

#include <cstdint>
#include <vector>

#include "config/enums/item_types.h"
#include "domain/records/value_user_data.h"

/// The claims on a row of chests that quest points open. A chest's id is its position in the row.
struct QuestChestsUserData {
  virtual ~QuestChestsUserData() = default;

  ValueUserData& GetChestClaimed(int index) { return chestClaimed.Get(index); }
  bool IsClaimedChest(int index) { return GetChestClaimed(index).value == 1; }
  bool ClaimedAll();
  bool CanClaimChest();
  void Clear() { chestClaimed.clear(); }

  ValueList chestClaimed;

 private:
  virtual ItemType PointType() const = 0;
  /// The points that each chest asks for.
  virtual std::vector<int64_t> Milestones() const = 0;
};

/// The chests of today's quests.
struct DailyQuestRoammingData : QuestChestsUserData {
  int64_t timeRefreshQuest = 0;  // the end of the day that the claims belong to

 private:
  ItemType PointType() const override { return ItemType::DailyQuestPoint; }
  std::vector<int64_t> Milestones() const override;

  FIELDS(DailyQuestRoammingData, timeRefreshQuest, chestClaimed)
};

/// The chests of this week's quests.
struct WeeklyQuestRoammingData : QuestChestsUserData {
  int64_t timeRefreshQuest = 0;  // the end of the week that the claims belong to

 private:
  ItemType PointType() const override { return ItemType::WeeklyQuestPoint; }
  std::vector<int64_t> Milestones() const override;

  FIELDS(WeeklyQuestRoammingData, timeRefreshQuest, chestClaimed)
};

/// The event of a player's first seven days.
struct SevenDayRoammingData : QuestChestsUserData {
  ValueUserData& GetNewDay(int day) { return newDays.Get(day); }

  int64_t timeStart = 0;  // the midnight at which it began; 0 before
  ValueList newDays;      // by day: 1 once it was opened
  bool showedPopupMainMenu = false;

 private:
  ItemType PointType() const override { return ItemType::SevenDayPoint; }
  std::vector<int64_t> Milestones() const override;

  FIELDS(SevenDayRoammingData, chestClaimed, timeStart, newDays, showedPopupMainMenu)
};
