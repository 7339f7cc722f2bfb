#pragma once

// The documents by which operators schedule seasons, events and banners. "Now" is the game's clock, and a time without
// a type is in seconds since 1970.

#include <cstdint>
#include <string>
#include <vector>

#include "platform/data/fields.h"
#include "platform/time/date_time.h"

/// A period in which something runs.
struct BaseEvent {
  /// Whether it is on. Both ends count.
  bool IsActiveEvent() const;
  /// Whether it is on. Neither end counts.
  bool IsOpen() const;

  int SeasonId = 0;
  DateTime StartDate;
  DateTime EndDate;
  bool IsActive = false;  // the operators' switch
  FIELDS(BaseEvent, SeasonId, StartDate, EndDate, IsActive)
};

struct BattlePass : BaseEvent {
  DateTime ServerTime;
  FIELDS(BattlePass, ServerTime)
};

struct ListBattlePass {
  std::vector<BattlePass> battlePass;
  FIELDS(ListBattlePass, battlePass)
};

struct HeroEventBanner {
  std::vector<BaseEvent> heroBanner;
  FIELDS(HeroEventBanner, heroBanner)
};

struct EventStarConfig : BaseEvent {
  int ID = 0;  // also the event's type
  FIELDS(EventStarConfig, ID)
};

/// A banner that moves on to another set of equipment at every step.
struct EquipmentEventSetData {
  int Id = 0;
  int SetIdBegin = 0;
  DateTime TimeStart;
  int64_t EventDuration = 0;  // of one step, in seconds
  bool IsActive = false;
  int StepIncrease = 0;
  FIELDS(EquipmentEventSetData, Id, SetIdBegin, TimeStart, EventDuration, IsActive, StepIncrease)
};

struct EquipmentEventBanner {
  std::vector<EquipmentEventSetData> equipmentSetBanner;
  FIELDS(EquipmentEventBanner, equipmentSetBanner)
};

/// One period of the dice event or of one like it. Saved progress ends with its season.
struct BaseServerData : BaseEvent {
  int64_t StartTime() const { return StartDate.ToUnixSeconds(); }
  int64_t EndTime() const { return EndDate.ToUnixSeconds(); }
  int IndexSeason() const { return SeasonId; }
  /// Negative after the end.
  int64_t TimeRemainSeason() const;

  int ConfigId = 0;  // which of the event's sets of rewards applies
  FIELDS(BaseServerData, ConfigId)
};

struct ListBaseServerData {
  std::vector<BaseServerData> baseServerData;
  FIELDS(ListBaseServerData, baseServerData)
};

/// Seasons that follow each other without end, each closing with a time of rest. The times are those of the season in
/// `SeasonId`, so `Refresh` first; with `isIgnoreSeason` they are those of season 0.
struct BaseEventSeasonConfigServer {
  /// Negative before the start.
  int SeasonAt(int64_t time) const;
  int CalculateArenaSeasonCurrent() const;
  void Refresh() { SeasonId = CalculateArenaSeasonCurrent(); }
  int64_t GetSeasonCurrent() const { return SeasonId; }

  /// The part of a season that can be played.
  int64_t Duration() const { return DurationSeason - DurationMaintance; }
  int64_t GetStartSeasonTime(bool isIgnoreSeason = false) const {
    return StartDate.ToUnixSeconds() + (isIgnoreSeason ? 0 : SeasonId * DurationSeason);
  }
  int64_t GetTimeNextSeason(bool isIgnoreSeason = false) const {
    return GetStartSeasonTime(isIgnoreSeason) + DurationSeason;
  }
  int64_t GetEndTimeCanPlay(bool isIgnoreSeason = false) const {
    return GetStartSeasonTime(isIgnoreSeason) + Duration();
  }
  int64_t GetTimeRemainCanPlay() const;
  bool IsMaintained() const;
  bool IsActiveEvent() const;

  int ID = 0;
  DateTime StartDate;
  bool IsActive = false;
  int64_t DurationSeason = 0;  // seconds
  int64_t DurationMaintance = 0;
  int64_t SeasonId = 0;
  DateTime NextSeasonDate;
  int64_t TimeNextSeasonCache = 0;
  FIELDS(BaseEventSeasonConfigServer, ID, StartDate, IsActive, DurationSeason, DurationMaintance, SeasonId,
         NextSeasonDate, TimeNextSeasonCache)
};

/// A day on which a weekly event runs.
struct EventSchedule {
  int EventId = 0;
  ::DayOfWeek DayOfWeek = DayOfWeek::Sunday;
  TimeSpan StartTime;
  TimeSpan EndTime;
  bool IsDisabled = false;
  FIELDS(EventSchedule, EventId, DayOfWeek, StartTime, EndTime, IsDisabled)
};

struct WeeklyEvent {
  std::vector<DayOfWeek> GetListDayOfWeek() const;

  int EventId = 0;   // in the table of weekly events
  std::string Name;  // this and the description are for operators
  std::string Description;
  bool IsActivated = false;
  std::vector<EventSchedule> Schedules;
  FIELDS(WeeklyEvent, EventId, Name, Description, IsActivated, Schedules)
};

struct WeeklyEventData {
  /// Activates the events that are scheduled for the day, and no others. Gives their ids, lowest first.
  std::vector<int> ActivateFor(DayOfWeek day);

  int64_t Id = 0;  // saved progress ends when it changes
  std::vector<WeeklyEvent> Events;
  FIELDS(WeeklyEventData, Id, Events)
};
