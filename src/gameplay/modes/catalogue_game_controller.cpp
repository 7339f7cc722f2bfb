#include "gameplay/modes/catalogue_game_controller.h"

#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"
#include "map/rooms/map_manager.h"
#include "platform/text/format.h"

const RoomConfigData* CatalogueGameController::GetRandomRoomName(GameMode, int worldId, int roomIndex,
                                                                 const PlayedRooms& ignores) const {
  return ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetRandomRoomName(worldId, roomIndex, ignores);
}

const GachaWorldConfig* CatalogueGameController::GetGachaWorldConfig(GameMode, int worldId, WorldDifficultyType) const {
  return ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetGachaWorldConfig(worldId);
}

const RoomConfigData* CatalogueGameController::DrawRoom(int roomIndex) {
  const RoomConfigData* room = GetRandomRoomName(Mode(), battleData->WorldId, roomIndex, mapLoadeds);
  mapLoadeds.push_back(room);
  return room;
}

BaseBattleGameController::RoomToLoad CatalogueGameController::ChooseRoom() {
  const int roomId = battleData->RoomId;
  SetCampaignData(battleData->GetCampaignData());
  _curentConfigData = _nextConfigData ? _nextConfigData : DrawRoom(roomId);
  if (!_curentConfigData) {
    throw std::runtime_error(
        Format("CurentConfigData == null: {0}, WorldId {1}, RoomId {2}", Mode(), battleData->WorldId, roomId));
  }
  // The last room keeps its own map as the next, which gives the tutorial's last exit a look.
  if (!IsLastRoom()) _nextConfigData = DrawRoom(roomId + 1);
  return {.mapName = _curentConfigData->worldName, .config = _curentConfigData, .next = _nextConfigData};
}

void CatalogueGameController::PublishRoom(RoomToLoad& room) const {
  GameSetup& setup = *GameSetup::Instance();
  setup.roomDifficulty = static_cast<int>(room.config->roomDifficulty);
  setup.roomType = static_cast<int>(room.config->roomType);
  setup.worldName = room.config->worldName;
  if (setup.IsMapTest) room.mapName = setup.nameMapTest;
}

void CatalogueGameController::PreloadNextRoom() const {
  if (_nextConfigData && !IsLastRoom()) mapManager->PreloadInBackground(_nextConfigData->worldName).Forget();
}

Task<> CatalogueGameController::NextLevel() {
  battleData->PassRoom(battleData->RoomId);
  TakeFirstReward();
  battleData->SetRoomData(battleData->RoomId + 1, _campaignData->roomDifficulty, _campaignData->roomType);
  co_await PrepareLevel();
}

void CatalogueGameController::TakeFirstReward() {
  const int world = battleData->WorldId;
  const int room = battleData->RoomId;
  if (room < FirstRewardedRoom()) return;
  if (PlayerData::Manager().CampaignRoammingData->IsClaimedFirstRewards(world, room, WorldMode::Easy)) return;
  const auto* first = ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetFirstReward(world, room);
  if (!first) return;
  for (const BaseItemConfig& reward : first->rewards) _rewardBonusBattle.push_back(reward.GetBaseItem()->Clone());
  battleData->ClaimFirstReward(room);
}

void CatalogueGameController::AnalyticsStartRoom(int) { ReportRoomStart(ReportOf(GameSetup::Instance()->worldName)); }
