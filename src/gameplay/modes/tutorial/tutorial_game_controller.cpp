/*
 * Plays the campaign table's rooms by index instead of by draw, and sends a tutorial step at each
 * start of a room, kill and tracking box. Clearing a room that is not the last takes the ordinary
 * path. Clearing the last also reports the end and switches the battle to campaign mode, carrying
 * over a boon popup that is still owed.
 */
#include "gameplay/modes/tutorial/tutorial_game_controller.h"

#include "config/campaign/campaign_table.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/tutorial_record.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/battle_hud.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/modes/tutorial/tutorial_tracking.h"
#include "platform/core/bus.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(TutorialGameController)

namespace {

using enum EventTrackingTutorial;
// Indexed by RoomId, so the order must follow the rooms.
constexpr std::array kKillStepOfRoom{room_W0_A1_kill, room_W0_A2_kill, room_W0_A3_kill, room_W0_A4_kill,
                                     room_W0_A5_kill};

}  // namespace

Task<> TutorialGameController::Initialize() {
  Bus::Subscribe<TrackingMessage>(this, &TutorialGameController::TrackingPointTutorialTrigger);
  return CatalogueGameController::Initialize();
}

void TutorialGameController::TrackingPointTutorialTrigger(const TrackingMessage& message) {
  ZQAnalyticsService::tutorial_step(EnumName(message.evt));
}

// The list of played rooms is ignored, since the index alone decides the room.
const RoomConfigData* TutorialGameController::GetRandomRoomName(GameMode, int worldId, int roomIndex,
                                                                const PlayedRooms&) const {
  return ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetRoomConfigData(worldId, roomIndex);
}

Task<> TutorialGameController::LoadMap() {
  // The room is not published to GameSetup, which is why the end report uses WorldName() instead.
  co_await LoadRoom(ChooseRoom());
  PreloadNextRoom();
}

Task<> TutorialGameController::PrepareLevel() {
  co_await CatalogueGameController::PrepareLevel();
  // Waits for the base's preparation, and is skipped when there is no battle screen.
  if (UiBattle) UiBattle->NextMap();
}

void TutorialGameController::AnalyticsStartRoom(int type) {
  ZQAnalyticsService::tutorial_step(Format("room_{0}", WorldName()));
  CatalogueGameController::AnalyticsStartRoom(type);
}

void TutorialGameController::OnEnemyKilled(const BaseEnemy& enemy) {
  CatalogueGameController::OnEnemyKilled(enemy);
  // Rooms 0 to 4 have a step. A negative number turns into a huge unsigned one and fails the same
  // test. The step is sent for each kill, not just the room's last.
  if (const auto room = static_cast<size_t>(battleData->RoomId); room < kKillStepOfRoom.size()) {
    ZQAnalyticsService::tutorial_step(EnumName(kKillStepOfRoom[room]));
  }
}

Task<> TutorialGameController::OnDefeat() {
  // The base's defeat is not called, so the popup is all that happens here.
  return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupDefeatTutorial");
}

void TutorialGameController::OnKillAllEnemy() {
  if (!IsLastRoom()) return ClearedRoom().Forget();
  ZQAnalyticsService::tutorial_step("tutorial_end");
  // Not awaited, so the report and the change of mode do not wait for it to finish.
  ClearedRoom().Forget();
  AnalyticsEndRoom(1);
  TutorialToWorld1().Forget();
}

Task<> TutorialGameController::TutorialToWorld1() {
  battleData->SetRerollBoonCount(1);
  // Read before the count is cleared, and kept in a local because the campaign's controller can
  // only receive it after the change of mode.
  const int owed = PopupBoonCount();
  SetPopupBoonCount(0);

  PlayerData& player = PlayerData::Manager();
  player.TutorialData->MarkAsCompleted(TutorialKeys::controller_tut);
  player.TutorialData.Save();
  player.CampaignRoammingData->WorldSelected = 0;
  player.CampaignRoammingData.Save();
  // The run that follows stores itself room by room. After a crash it must not be offered over the tutorial.
  PlayerData::StoreCachedFile();

  const auto campaign = (co_await battleManager->ChangeMode(GameMode::Campaign, 0, 0)).As<BaseBattleGameController>();
  // Exactly one owed popup is passed on. With any other number the campaign keeps its own count.
  if (owed == 1) campaign->SetPopupBoonCount(1);
  campaign->TutorialToWorld1();
  campaign->SetAllowRevive(false);
  battleData->SetRerollBoonCount(1);
}
