#pragma once

// The config of each key of the title data.

#include <optional>
#include <vector>

#include "platform/core/event.h"
#include "server/title/config_server.h"
#include "server/title/schedules.h"

enum class DungeonType;

class HeroEventBannerConfigServer : public ConfigServer<HeroEventBanner> {
 public:
  std::string GetKey() const override { return "HeroEventBanner"; }
  /// Whether a banner is up. While there are none it says no, and tries to load them.
  bool IsActive();
};

class EquipmentEventBannerConfigServer : public ConfigServer<EquipmentEventBanner> {
 public:
  std::string GetKey() const override { return "EquipmentEventSetBanner"; }
};

class BattlePassConfigServer : public ConfigServer<ListBattlePass> {
 public:
  std::string GetKey() const override { return "BattlePass"; }
};

class BossRaidConfigServer : public ConfigServer<BaseEventSeasonConfigServer> {
 public:
  std::string GetKey() const override { return "BossRaid"; }
};

class EventSurvivalConfigServer : public ConfigServer<BaseEventSeasonConfigServer> {
 public:
  std::string GetKey() const override { return "EventSurvival"; }
};

class EventStarConfigServer : public ConfigServer<std::vector<EventStarConfig>> {
 public:
  std::string GetKey() const override { return "EventStar"; }
};

/// The periods of an event, and which of them is open.
class EventDiceConfigServer : public ConfigServer<ListBaseServerData> {
 public:
  std::string GetKey() const override { return "EventDice"; }

  /// Chooses again, unless the period held is still open.
  void RecheckEvent();
  /// Chooses the last open period of the list.
  void UpdateConfigEvent(bool canCallBack);

  std::optional<BaseServerData> ServerData;
  std::function<void()> OnLoadCompleteData;

 protected:
  void LoadCompleteData() override;
};

class EventLotteryConfigServer : public EventDiceConfigServer {
 public:
  std::string GetKey() const override { return "EventLottery"; }
};

class EventGoldMineX2ConfigServer : public EventDiceConfigServer {
 public:
  std::string GetKey() const override { return "EventGoldMineX2"; }
};

class EventSummerConfigServer : public EventDiceConfigServer {
 public:
  std::string GetKey() const override { return "EventSummer"; }
};

/// The back end sends the events of the day on which it is asked. At midnight they turn by themselves.
class WeeklyEventConfigServer : public ConfigServer<WeeklyEventData> {
 public:
  std::string GetKey() const override { return "NewWeeklyEvent"; }

  bool IsLoadedEventConfig() const { return IsLoadSucced(); }
  /// 0 until loaded.
  int64_t GetSeason() const;
  std::vector<WeeklyEvent> GetWeeklyEventActive() const;
  /// The weekly events of one kind, activated or not; nothing when they cannot be loaded.
  Task<std::optional<std::vector<WeeklyEvent>>> GetWeeklyEvents(DungeonType dungeonType);
  /// For the cheat panel, once it has moved the clock: activates the new day's events.
  Task<> CheatNextDayWeeklyEvent();

 protected:
  void LoadCompleteData() override;

 private:
  int _cheatSeasonId = 0;
  std::vector<int> _weeklyEventCacheLast;
  Subscription midnights;
};
