/*
 * Runs a tower battle on top of the layout controller. It adds each floor's modifiers as its room
 * is set up, and reports passed floors and worlds to the tower's controller. However the run ends,
 * by victory, defeat or quitting, the score is uploaded without being waited for.
 */
#include "meta/tower/tower_game_controller.h"

#include "combat/map_mods/base_map_mod.h"
#include "config/core/config_utils.h"
#include "config/modes/tower_table.h"
#include "config/quests/quest_types.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/battle_services.h"
#include "meta/tower/tower_mode_controller.h"
#include "platform/core/scope.h"
#include "ui/framework/navigation/scene_loading.h"

REGISTER_COMPONENT(TowerGameController)

void TowerGameController::Inject(Scope& scope) {
  LayoutGameController::Inject(scope);
  Controller = scope.Resolve<TowerModeController>();
}

const RoomLayoutTable& TowerGameController::Table() const { return *ConfigUtils::GetDatabase<TowerScriptableObject>(); }

Task<> TowerGameController::Initialize() {
  // The way back is set before the base class starts the battle, so that it is known however the
  // battle ends.
  PopupUtility::ReturnToScreen("ScreenEventTower");
  return LayoutGameController::Initialize();
}

Task<> TowerGameController::SetupTeamForRoom(int roomIndex) {
  co_await LayoutGameController::SetupTeamForRoom(roomIndex);
  // The base class sets up the team first, as the modifiers are attached to it. A world or room
  // without a row in the table simply gets none.
  const auto* world = ConfigUtils::GetDatabase<TowerScriptableObject>()->GetBuffConfig(battleData->WorldId);
  const auto* floor = world ? FindRow(world->rooms, &WorldRoomTeamBuffConfig::roomIndex, roomIndex) : nullptr;
  if (floor) co_await AttachMapModifiers(teamManager, floor->mod_id);
}

void TowerGameController::OnRoomPassed() { Controller->PassFloor(battleData->WorldId, battleData->RoomId); }

ItemList TowerGameController::GetTotalRewardsEndGame(BattleResultType battleResult) {
  // Only a win pays the world's reward; any other result gives an empty list.
  return battleResult == BattleResultType::Win ? Controller->GetWorldReward(battleData->WorldId) : ItemList();
}

Task<> TowerGameController::OnBeforeEnd(BattleResultType battleResult) {
  // The quest counts a play whatever the result.
  Global<BattleServices>().TriggerQuest(QuestType::PlayTower, 1);
  return LayoutGameController::OnBeforeEnd(battleResult);
}

Task<> TowerGameController::OnVictory() {
  // Before the rewards are paid and stored: a game that is closed in between must not pay the world twice.
  Controller->PassWorld(battleData->WorldId);
  Controller->SaveData();
  // The quest comes after PassWorld, so that it is given the world id as it stands after the win.
  Global<BattleServices>().TriggerQuest(QuestType::CleanFloorTower, Controller->GetCurrentWorldId(), /*canSave=*/true);
  co_await LayoutGameController::OnVictory();
  Controller->UploadScore(battleData->RunId).Forget();
}

Task<> TowerGameController::OnDefeat() {
  co_await LayoutGameController::OnDefeat();
  Controller->UploadScore(battleData->RunId).Forget();
}

Task<> TowerGameController::OnQuit() {
  // The upload starts before the base class quits, as nothing here runs after that call.
  Controller->UploadScore(battleData->RunId).Forget();
  return LayoutGameController::OnQuit();
}
