/*
 * Runs the campaign's room draw with extra modifiers laid on the team after the normal setup. Its
 * reports take the world name that PublishRoom left in GameSetup.
 */
#include "gameplay/modes/map_test/map_editor_game_controller.h"

#include "config/quests/quest_types.h"
#include "config/setup/game_setup.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/battle_services.h"
#include "platform/core/global.h"
#include "platform/scene/scenes.h"
#include "services/analytics/analytics_service.h"

REGISTER_COMPONENT(MapModifierTrial)
REGISTER_COMPONENT(MapEditorGameController)

Task<> MapEditorGameController::SetupTeamForRoom(int roomId) {
  co_await CatalogueGameController::SetupTeamForRoom(roomId);
  const Ref<MapModifierTrial> trial = Scenes::FindComponent<MapModifierTrial>();
  if (!trial || trial->rooms.empty()) co_return;
  // The lists wrap by remainder: with 3 lists, room 4 takes list 1. The check for an empty list
  // above also keeps this from dividing by zero.
  co_await AttachMapModifiers(teamManager, trial->rooms[roomId % trial->rooms.size()]);
}

// ChooseRoom still plans the next room, but its map is not preloaded.
Task<> MapEditorGameController::LoadMap() {
  RoomToLoad room = ChooseRoom();
  PublishRoom(room);
  co_await LoadRoom(room);
}

Task<> MapEditorGameController::OnBeforeEnd(BattleResultType battleResult) {
  // Counts as a play whatever the battle's result.
  Global<BattleServices>().TriggerQuest(QuestType::PlayCampaign, 1);
  return CatalogueGameController::OnBeforeEnd(battleResult);
}

void MapEditorGameController::AnalyticsEndRoom(int result) {
  RoomReport room = ReportOf(GameSetup::Instance()->worldName);
  room.damage = 0;
  ReportRoomEnd(room, result);
  ZQAnalyticsService::set_campaign_current(battleData->WorldId, battleData->RoomId);
}
