/*
 * Runs the repairs of the player's records in turn: the hero, the campaign, the events against the
 * current time, and the tutorials, to which the table's config is appended.
 */
#include "meta/game_data/record_repairs.h"

#include "config/core/config_utils.h"
#include "config/tables/tutorial_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/records/tutorial_record.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/campaign_repairs.h"
#include "meta/game_data/hero_repairs.h"

void RepairRecords() {
  PlayerData& player = PlayerData::Manager();
  KeepHeroWithinTables();
  RepairCampaign();
  player.EventRoammingData->FixData(TimeManager::Instance());
  player.TutorialData->Append(ConfigUtils::GetDatabase<TutorialContainer>()->config);
}
