#pragma once

#include <vector>

#include "config/modes/arena_table.h"
#include "domain/records/user_models.h"
#include "platform/services/game_backend_models.h"
#include "server/cloud/cloud_settings.h"
#include "server/gift_codes/gift_code_models.h"
#include "server/title/schedules.h"

/// For developers, who want to see every live event on any day.
struct EventRests {
  bool areSkipped = false;
};

/// Periods of one length that come round again and again.
struct RecurringPeriod {
  /// The present or last one and those of the next half year, so that a game left running finds its successors.
  std::vector<BaseServerData> Around(DateTime start, DateTime now) const;

  int days = 1;      // that each lasts
  int every = 0;     // days from one opening to the next; 0 if they follow each other without a rest
  int from = 0;      // days from the calendar's start to the first opening
  int variants = 1;  // how many sets of rewards take turns
  FIELDS(RecurringPeriod, days, every, from, variants)
  void AfterLoad();
};

/// A gift code that every new database has.
struct SampleGiftCode {
  std::string code;
  std::vector<ItemReward> rewards;
  int usageLimit = 1'000'000;
  bool active = true;
  FIELDS(SampleGiftCode, code, rewards, usageLimit, active)
};

/// A made-up player, with whom a new board starts so that nobody climbs an empty ladder.
struct BoardRival {
  UserModels profile;
  int towerWorlds = 0;
  int64_t raidDamage = 0;  // in the lowest tier
  FIELDS(BoardRival, profile, towerWorlds, raidDamage)
};

/// What the back end goes by: assets/backend/rules.json, and the keys and arena rules that it shares with the game.
struct BackendRules {
  static BackendRules Load();

  TitleData TitleDataAt(DateTime now) const;

  DateTime calendarStart;
  BaseEventSeasonConfigServer arenaSeasons, bossRaidSeasons, survivalSeasons;
  RecurringPeriod heroBanner, battlePass, dice, lottery, goldMine, summer, star;
  EquipmentEventBanner equipmentBanners;
  WeeklyEventData weeklyEvents;
  int promotedPlaces = 0;  // the best of each board, who go up a tier when a season ends
  std::vector<SampleGiftCode> giftCodes;
  FIELDS(BackendRules, calendarStart, arenaSeasons, bossRaidSeasons, survivalSeasons, heroBanner, battlePass, dice,
         lottery, goldMine, summer, star, equipmentBanners, weeklyEvents, promotedPlaces, giftCodes)

  std::vector<BoardRival> rivals;
  int towerWorlds = 0;
  AzureFunctionSettings keys;
  std::shared_ptr<const ArenaPvPConfig> arena;
};

/// The seasons as they are told to a client.
BaseEventSeasonConfigServer SeasonsAt(BaseEventSeasonConfigServer seasons, DateTime now);
