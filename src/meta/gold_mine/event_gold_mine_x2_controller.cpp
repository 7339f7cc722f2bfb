/*
 * Ties the gold rush to its pass. Entering a season with a new number ends the pass of the old one
 * and resets the record, and a trip into the mine adds a point while the event can be shown in the
 * menu. The pass belongs to GameData's GamePass, which must exist before it is asked for.
 */
#include "meta/gold_mine/event_gold_mine_x2_controller.h"

#include "domain/player/player_data.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/gold_mine_records.h"
#include "meta/game_data/game_data.h"
#include "meta/passes/game_pass.h"
#include "server/title/server_manager.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"

EventDiceConfigServer& EventGoldMineX2Controller::ConfigServer() const { return ServerManager::Instance()->goldMineX2; }

void EventGoldMineX2Controller::EnterSeason(const BaseServerData& season) {
  EventGoldMineX2RoammingData& record = *PlayerData::Manager().EventGoldMineX2RoammingData;
  if (record.seasonId != season.IndexSeason()) {
    // Comes before the reset, because it needs the old season's number from the record.
    GoldMinePass()->EndSeason(record.seasonId, season.IndexSeason(), Utils::IsUnlockFeature(feature));
    record.CheckAndResetEvent(season.IndexSeason());
  }
  // Done for a season already known as well, so the pass has its number and end time after a
  // restart.
  GoldMinePass()->SetSeason(season.IndexSeason(), season.EndTime());
}

Task<> EventGoldMineX2Controller::OpenWindow() {
  return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupOpenEventGoldMineX2");
}

std::shared_ptr<GamePassCategoryController> EventGoldMineX2Controller::GoldMinePass() {
  return GameData::Instance()->GamePass->GetGamePassCategoryController(GamePassCategoryType::EventGoldMineX2);
}

bool EventGoldMineX2Controller::CanShowNoti() const {
  return CanShowButtonInMainMenu() && GoldMinePass()->CanShowNoti();
}

void EventGoldMineX2Controller::PlayerModeGoldMine() const {
  if (CanShowButtonInMainMenu()) {
    GoldMinePass()->AddExp(1);
    // The pass keeps its points in another record than the event, so it needs a save of its own.
    PlayerData::Manager().GamePassRoamingData.Save();
  }
  Save();
}

void EventGoldMineX2Controller::Save() const { PlayerData::Manager().EventGoldMineX2RoammingData.Save(); }
