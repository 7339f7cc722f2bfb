/*
 * Draws each slot's map from the campaign table and remembers every draw, so that a map already
 * used is passed to the next draw as one to ignore. The base controller calls OnRoomPassed before
 * it moves the run on, so battleData->RoomId there still names the room just finished.
 */
#include "gameplay/modes/catalogue_game_controller.h"

#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"

const RoomConfigData* CatalogueGameController::GetRandomRoomName(GameMode, int worldId, int roomIndex,
                                                                 const PlayedRooms& ignores) const {
  return ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetRandomRoomName(worldId, roomIndex, ignores);
}

const GachaWorldConfig* CatalogueGameController::GetGachaWorldConfig(GameMode, int worldId, WorldDifficultyType) const {
  return ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetGachaWorldConfig(worldId);
}

const RoomDefinitionConfig* CatalogueGameController::PlanRoom(int roomIndex) {
  const RoomConfigData* room = GetRandomRoomName(Mode(), battleData->WorldId, roomIndex, mapLoadeds);
  // Noted at planning, not at loading, so the room planned one ahead is already excluded from the
  // following draw.
  mapLoadeds.push_back(room);
  return room;
}

void CatalogueGameController::OnRoomPassed() {
  const int world = battleData->WorldId;
  const int room = battleData->RoomId;
  if (room < FirstRewardedRoom()) return;
  // The record is asked under Easy whatever the run's own difficulty.
  if (PlayerData::Manager().CampaignRoammingData->IsClaimedFirstRewards(world, room, WorldMode::Easy)) return;
  const auto* first = ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetFirstReward(world, room);
  if (!first) return;
  for (const BaseItemConfig& reward : first->rewards) earnings.AddFind(*reward.GetBaseItem());
  battleData->ClaimFirstReward(room);
}
