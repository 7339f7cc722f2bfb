#include "meta/gold_mine/event_gold_mine_x2_controller.h"

#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/gold_mine_records.h"
#include "meta/game_data/game_data.h"
#include "meta/passes/game_pass.h"
#include "server/title/server_manager.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_loading_process.h"

EventGoldMineX2ConfigServer& EventGoldMineX2Controller::ConfigServer() { return ServerManager::Instance()->goldMineX2; }

const std::optional<BaseServerData>& EventGoldMineX2Controller::ServerData() { return ConfigServer().ServerData; }

bool EventGoldMineX2Controller::HasConfigServer() const {
  return ServerData() && ServerData()->StartDate != DateTime();
}

int64_t EventGoldMineX2Controller::TimeRemainSeason() const {
  return ServerData() ? ServerData()->TimeRemainSeason() : 0;
}

bool EventGoldMineX2Controller::CanShowButtonInMainMenu() const {
  return HasConfigServer() && Utils::IsUnlockFeature(EFeature::EventGoldMineX2) && ServerData()->IsOpen() &&
         TimeRemainSeason() > 0;
}

void EventGoldMineX2Controller::CheckAndResetEvent() {
  ConfigServer().RecheckEvent();
  if (!HasConfigServer()) return;
  EventGoldMineX2RoammingData& record = *PlayerData::Manager().EventGoldMineX2RoammingData;
  const int season = ServerData()->IndexSeason();
  if (record.seasonId != season) {
    GoldMinePass()->EndSeason(record.seasonId, season, Utils::IsUnlockFeature(EFeature::EventGoldMineX2));
    record.CheckAndResetEvent(season);
  }
  GoldMinePass()->UserData->timeEnd = ServerData()->EndTime();
}

void EventGoldMineX2Controller::ClickButtonOpenScreenEvent() {
  if (!Utils::IsUnlockFeature(EFeature::EventGoldMineX2, true) || !PopupUtility::ConnectInternet(true, true)) return;
  if (!BaseConfigServer::IsInitService(true)) return;
  if (CanShowButtonInMainMenu()) {
    return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupOpenEventGoldMineX2").Forget();
  }
  const PopupLoadingProcessData loading{ServerManager::Instance()->BattlePassData.LoadData(),
                                        [self = Ref(this)](const ResponsePtr& reply) {
                                          if (self) self->ShowScreenEvent(reply);
                                        }};
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLoadingProcess", {loading}).Forget();
}

void EventGoldMineX2Controller::ShowScreenEvent(const ResponsePtr& reply) const {
  if (reply && reply->IsSuccess && ServerData()) {
    return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupOpenEventGoldMineX2").Forget();
  }
  const bool isUnset = GameSetup::Instance()->IsTestServer && !ConfigServer().IsLoadSucced();
  PopupUtility::ShowToastMessage(isUnset ? "Please config server local"
                                         : LocalizeUtils::GetLocalizeCommon("something_went_wrong"))
      .Forget();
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
    PlayerData::Manager().GamePassRoamingData.Save();
  }
  Save();
}

void EventGoldMineX2Controller::Save() const { PlayerData::Manager().EventGoldMineX2RoammingData.Save(); }
