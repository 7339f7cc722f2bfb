/*
 * Reports a room's start and end to analytics, joining the identity kept in the report with the
 * live run and the player's records. `Of` fills in only that identity, so `damage` and `seconds`
 * stay 0 unless the caller sets them before `End`.
 */
#include "gameplay/battle/room_report.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/mastery_record.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "services/analytics/analytics_service.h"

RoomReport RoomReport::Of(const BattleData& run) {
  return {.levelMode = EnumSnakeName(run.gameMode),
          .worldId = run.WorldId,
          .roomId = run.RoomId,
          .roomName = GameSetup::Instance()->worldName};
}

void RoomReport::Start(const BattleData& run) const {
  PlayerData& player = PlayerData::Manager();
  // The boost still counts in the very second it runs out.
  const bool isBoosted = player.MasteryRoamingData->timeBoots >= TimeManager::Instance().NowInSeconds();
  ZQAnalyticsService::level_start(levelMode, worldId, roomId, isBoosted, run.RunId, roomName,
                                  player.AnalyticsRoamingData->GetGameModeStatics(run.gameMode, worldId).RunOrder);
}

void RoomReport::End(const BattleData& run, const Ref<Hero>& hero, int result) const {
  AnalyticsRoamingData& record = *PlayerData::Manager().AnalyticsRoamingData;
  // Keyed by the run's own world and room, not by this report's numbers. It comes first, so the
  // counts read below include this try.
  const RoomStatistics& tries = record.AddRoomStatistics({run.gameMode, run.WorldId, run.RoomId}, result);
  // The win is already counted here: the first clear reads 1, a second reads 2.
  const bool isFirstClear = result == 1 && tries.winCount == 1;
  // Without a hero, boons and health are sent as 0. The revival flag is set only when the revival
  // was in this very room.
  ZQAnalyticsService::level_end(levelMode, worldId, roomId, run.RunId, result,
                                hero ? hero->boonManager->GetBoonCount() : 0, run.RevivedAtRoom == run.RoomId,
                                hero ? hero->vitals->Health : 0, tries.loseCount, isFirstClear, roomName, seconds,
                                record.GetGameModeStatics(run.gameMode, worldId).RunOrder, damage);
}
