/*
 * Decides whether an event is running and takes the player into it from the menu. A tap first
 * tries the schedule already held; if that shows no running event, the schedule is loaded and the
 * reply goes to ShowScreenEvent. Both paths call CheckAndResetEvent first, so the player's record
 * fits the season before a window opens.
 */
#include "meta/live_events/scheduled_event.h"

#include "config/setup/game_setup.h"
#include "server/title/server_manager.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_loading_process.h"

bool ScheduledEvent::HasConfigServer() const {
  // ServerData may be null, and a default start date also counts as no season. The methods below
  // rely on this check before they dereference it.
  const auto& season = ConfigServer().ServerData;
  return season && season->StartDate != DateTime();
}

int64_t ScheduledEvent::TimeRemainSeason() const {
  return HasConfigServer() ? ConfigServer().ServerData->TimeRemainSeason() : 0;
}

bool ScheduledEvent::CanShowButtonInMainMenu() const {
  return HasConfigServer() && Utils::IsUnlockFeature(feature) && ConfigServer().ServerData->IsOpen() &&
         TimeRemainSeason() > 0;
}

void ScheduledEvent::CheckAndResetEvent() {
  ConfigServer().RecheckEvent();
  if (!HasConfigServer()) return;
  // A copy, so that EnterSeason works on one unchanging season from start to end.
  const BaseServerData season = *ConfigServer().ServerData;
  EnterSeason(season);
}

Task<> ScheduledEvent::ClickButtonOpenScreenEvent() {
  if (!Utils::IsUnlockFeature(feature, true) || !PopupUtility::ConnectInternet()) co_return;
  if (!BaseConfigServer::IsInitService(true)) co_return;
  CheckAndResetEvent();
  if (CanShowButtonInMainMenu()) co_return co_await OpenWindow();
  const PopupLoadingProcessData request{ServerManager::Instance()->BattlePassData.LoadData(),
                                        [self = Ref(this)](const ResponsePtr& response) {
                                          if (self) self->ShowScreenEvent(response);
                                        }};
  co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLoadingProcess", {request});
}

void ScheduledEvent::ShowScreenEvent(const ResponsePtr& response) {
  CheckAndResetEvent();
  // Success alone is not enough, since the reply may announce no season.
  if (response->IsSuccess && HasConfigServer()) return OpenWindow().Forget();
  if (!ConfigServer().GetData() && GameSetup::IsTestServerBridge()) {
    return PopupUtility::ShowToastMessage("Please config server local").Forget();
  }
  PopupUtility::SomethingWentWrong();
}
