#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/game_mode.h"
#include "domain/records/value_user_data.h"
#include "platform/time/date_time.h"

class TimeManager;

/// The player's results in one difficulty of a weekly event.
struct WeeklyEventDifficultyUserData {
  /// 0 is the half-way reward, 1 that for a full clear.
  ValueUserData& GetCanClaimed(int index) { return IsClaimedAchievement.Get(index); }

  WorldDifficultyType Difficulty = WorldDifficultyType::Easy;
  ValueList IsClaimedAchievement;
  bool IsDropedSpecialItem = false;
  WorldDifficultyType maxDifficultyWin = WorldDifficultyType::None;  // this difficulty, once it has been won
  FIELDS(WeeklyEventDifficultyUserData, Difficulty, IsClaimedAchievement, IsDropedSpecialItem, maxDifficultyWin)
};

/// The equipment chosen as the main reward of one difficulty.
struct EventMainItemSelectPerDifficult {
  WorldDifficultyType Difficulty = WorldDifficultyType::Easy;
  int IdItem = -1;
  FIELDS(EventMainItemSelectPerDifficult, Difficulty, IdItem)
};

/// This season's progress in one weekly event.
struct WeeklyEventUserData {
  WeeklyEventDifficultyUserData& GetDifficulty(WorldDifficultyType difficultyType) {
    return Achievement.FindOrAdd(&WeeklyEventDifficultyUserData::Difficulty, difficultyType);
  }
  ValueUserData& GetRoomId(int difficultyType) { return RoomIds.Get(difficultyType); }
  EventMainItemSelectPerDifficult& GetItemSelectId(WorldDifficultyType type) {
    return SelectedIdRewards.FindOrAdd(&EventMainItemSelectPerDifficult::Difficulty, type);
  }
  bool CanShowAds() const { return NumberShowAds < 1; }
  /// Easy shares its special item with Medium, and Hard with Nightmare.
  bool IsDropedSpecialItem(WorldDifficultyType difficultyType);
  /// Turns a drop of equipment into the chosen main reward, if there is one.
  void ValidateEquipmentReward(ItemPtr& reward) const;

  int EventId = 0;
  int CountPlay = 0;                                               // sweeps included
  WorldDifficultyType DifficultyType = WorldDifficultyType::Easy;  // as last chosen
  ValueList RoomIds;                                               // by difficulty: the furthest room
  EntryList<WeeklyEventDifficultyUserData> Achievement;
  int NumberShowAds = 0;
  bool IsNew = true;
  EntryList<EventMainItemSelectPerDifficult> SelectedIdRewards;
  ItemPtr EquipmentReward;  // not saved: the event's screen sets it
  FIELDS(WeeklyEventUserData, Named("eventId", EventId), CountPlay, DifficultyType, RoomIds, Achievement, NumberShowAds,
         IsNew, SelectedIdRewards)
};

/// The difficulties of an event that were ever won, and so may be swept.
struct SweepEventUserData {
  int EventId = 0;
  std::vector<WorldDifficultyType> Difficulties;
  FIELDS(SweepEventUserData, EventId, Difficulties)
};

/// A card that lets the player sweep dungeons.
struct DungeonSweepCard {
  static constexpr int kDuration = 2'592'000;  // 30 days

  bool IsAvailable(int quickHuntCardDuration, DateTime now) const {
    return now - lastTimeEnabled < TimeSpan::FromSeconds(quickHuntCardDuration);
  }

  DateTime lastTimeEnabled;
  FIELDS(DungeonSweepCard, lastTimeEnabled)
};

/// The player's progress in the weekly dungeon events, and the cards that sweep them.
struct EventRoammingData {
  /// Once the clock is synced: turns the old cards into the monthly one, and makes old wins sweepable.
  void FixData(TimeManager& instanceTime);

  /// The id -1 gives a blank entry that is not saved.
  WeeklyEventUserData& GetWeeklyEvent(int eventId);
  SweepEventUserData& GetSweepEventUserData(int eventId) {
    return sweepEventUserDatas.FindOrAdd(&SweepEventUserData::EventId, eventId);
  }
  /// Another season wipes the events' progress. Cards and sweepable difficulties stay.
  void CheckAndResetWeeklyEvent(int64_t seasionId);
  /// The id -1 asks about any event.
  bool IsNew(int eventId) const;

  int64_t weeklyEventSeason = 0;
  EntryList<WeeklyEventUserData> WeeklyEvent;
  std::optional<DungeonSweepCard> weaponDungeonSweepCard;  // only in old saves
  std::optional<DungeonSweepCard> heroDungeonSweepCard;    // only in old saves
  DungeonSweepCard dungeonSweepCard;
  DungeonSweepCard dungeonForeverSweepCard;
  EntryList<SweepEventUserData> sweepEventUserDatas;

 private:
  EntryList<WeeklyEventUserData> blanks;
  FIELDS(EventRoammingData, weeklyEventSeason, WeeklyEvent, weaponDungeonSweepCard, heroDungeonSweepCard,
         dungeonSweepCard, dungeonForeverSweepCard, sweepEventUserDatas)
};
