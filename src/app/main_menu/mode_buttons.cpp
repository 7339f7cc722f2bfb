/*
 * Takes the player from a click in the main menu to a game mode, an event or a battle pass. Runs
 * go through StartRun, which sets up the shared BattleData and then loads the battle scene. The
 * other ways in check connection, unlock or remote config as each needs, and then navigate. Slow
 * loads for the boss raid and the events run inside EnterMode, which owns the loading overlay and
 * the error message. After a wait, a WaitingPlayer tells whether the player is still there to be
 * moved.
 */
#include "app/main_menu/mode_buttons.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/remote/remote_records.h"
#include "config/setup/game_setup.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/run/battle_data.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/passes/normal_pass.h"
#include "meta/passes/season_pass.h"
#include "platform/core/scope.h"
#include "server/cloud/cloud_settings.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/currency/resource_item.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/await_time.h"
#include "ui/framework/overlays/waiting_player.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_loading_process.h"
#include "ui/framework/utils/service_utils.h"

namespace {

using ModeSwitch = FeatureOnlineRemoteConfigFirebase;

// Both the price shown by OnRefresh and the one paid on a click come from here, so the two cannot
// drift apart.
ItemPtr CampaignCost() {
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::Campaign);
}

// Callers report before they check anything, so refused clicks are counted too.
void ReportClick(const char* name) { ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, name, 0); }

// The unlock check runs only if the connection check passes, so an offline player never gets as
// far as the second one.
bool IsOnlineAndUnlocked(EFeature feature) {
  return PopupUtility::ConnectInternet(true, true) && Utils::IsUnlockFeature(feature, true);
}

void ToastMaintenance() {
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("server_is_maintaince")).Forget();
}

/// Shows the small loading overlay until the mode opens, and tells the player if it fails.
Task<> EnterMode(std::function<Task<>()> enter) {
  co_await PopupUtility::SetActiveMiniLoading(true);
  const WaitingPlayer player;
  try {
    co_await enter().WasCancelled();
  } catch (const std::exception&) {
    Log::Exception("entering a mode");
    // The failure is logged in either case, but a player who has already left gets no message
    // about it.
    if (!player.IsGone()) PopupUtility::SomethingWentWrong();
  }
  // Reached after a failure as well, because the catch does not rethrow.
  co_await player.HideSign();
}

// Meant to run inside EnterMode: a failed login is thrown so that the catch there logs it and
// tells the player.
Task<> FetchEventsAndGo() {
  const WaitingPlayer player;
  if (!co_await ServerManager::Instance()->Authenticate()) throw std::runtime_error("Login  failed");
  co_await ServerManager::Instance()->WeeklyEvent.LoadData();
  if (!player.IsGone()) PopupUtility::GoTo(GotoType::Event).Forget();
}

}  // namespace

void ModeButton::Inject(Scope& scope) {
  battleData = scope.Resolve<BattleData>();
  gameData = scope.Resolve<GameData>();
  remoteConfig = scope.Resolve<IRemoteConfigService>();
}

// BattleData is configured first, since the analytics call is handed it and the run is to start
// from it. The last argument, 0, is the room. The scene load is not awaited.
void ModeButton::StartRun(GameMode mode, int world) const {
  battleData->Config(mode, world, 0);
  PopupUtility::LoadBattleScene().Forget();
  Utils::AnalyticsStartGame(*gameData, *battleData);
}

void BattleButton::OnClicked() {
  ServerManager::Instance()->CheckTime().Forget();
  ClickButtonBattle().Forget();
}

// A payment that does not go through ends the click here, before BattleData is touched.
Task<> BattleButton::ClickButtonBattle() {
  const ItemPtr price = CampaignCost();
  if (!PopupUtility::Pay(price, ZQAnalyticsServiceSource::play_campaign)) co_return;
  StartRun(GameMode::Campaign, PlayerData::Manager().CampaignRoammingData->WorldSelected);
}

Task<> BattleButton::OnRefresh() {
  cost->SetData(CampaignCost());
  return {};
}

void ArenaGamePlayButton::OnClicked() { PopupUtility::LoadArenaScene({}, {}).Forget(); }

// Here a missing record counts as closed: no value for bossraid_config gives the maintenance
// toast, just as enable = false does. TowerButton treats a missing record the other way.
Task<> BossRaidButton::Enter() {
  ReportClick(ButtonClick::boss_raid);
  if (!IsOnlineAndUnlocked(EFeature::BossRaid)) co_return;
  const auto mode = ReadRemoteRecord<ModeSwitch>(*remoteConfig, "bossraid_config");
  if (!mode || !mode->enable) co_return ToastMaintenance();
  co_await EnterMode([this, mayEnterAtRest = mode->maintance_enable] { return LoadRaid(mayEnterAtRest); });
}

// Runs inside EnterMode, so an exception from any of the requests ends up in its catch. Each
// return before GoTo leaves the player in the menu.
Task<> BossRaidButton::LoadRaid(bool mayEnterAtRest) {
  const WaitingPlayer player;
  ServerManager::Instance()->CheckTime().Forget();
  if (!PopupUtility::ConnectInternet(true, true)) co_return;
  const std::shared_ptr<BossRaidModeController> bossRaid = gameData->BossRaidMode;
  co_await bossRaid->Connect();
  if (player.IsGone()) co_return;
  // During the rest time only maintance_enable lets the player through. Otherwise the overlay is
  // taken down before the toast, as EnterMode hides its sign only after this task has ended.
  if (bossRaid->IsRestTime() && !mayEnterAtRest) {
    co_await PopupUtility::SetActiveMiniLoading(false);
    co_return co_await PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("bossraid_resting_time"));
  }
  // Both requests are issued before either is awaited, so they can overlap. The user record must
  // have arrived before the screen opens, and the top five go along as its argument.
  const auto record = gameData->Users->FetchBossRaidUserDataFromServer(false);
  const auto topFive = bossRaid->RequestRank(5);
  co_await record;
  const auto board = co_await topFive;
  if (!player.IsGone()) PopupUtility::GoTo(GotoType::BossRaid, 0, board).Forget();
}

void TowerButton::OnClicked() {
  ReportClick(ButtonClick::tower);
  if (!IsOnlineAndUnlocked(EFeature::Tower)) return;
  const auto mode = ReadRemoteRecord<ModeSwitch>(*remoteConfig, "tower_config");
  // Only a record that says enable = false closes the tower; with no record it stays open.
  if (mode && !mode->enable) return ToastMaintenance();
  PopupUtility::GoTo(GotoType::TowerEvent).Forget();
}

Task<> EventButton::Enter() {
  ReportClick(ButtonClick::mainmenu_event);
  if (!PlayerData::Manager().FeatureUnlockRoamingData->FeatureIsUnlocked(EFeature::Event)) {
    co_return co_await PopupUtility::ShowToastMessage(Utils::LocalizeUnlockFeature(EFeature::Event));
  }
  if (!PopupUtility::ConnectInternet(true, false)) co_return;
  // Once the event config is loaded, later clicks go straight to the events, with no overlay and
  // no new login.
  if (ServerManager::Instance()->WeeklyEvent.IsLoadedEventConfig())
    co_return co_await PopupUtility::GoTo(GotoType::Event);
  co_await EnterMode(FetchEventsAndGo);
}

// The normal pass goes first: if it has started, the season pass is not considered at all. Server
// time is awaited before the checks that depend on it.
Task<> BattlePassButton::Enter() {
  ReportClick(ButtonClick::torrent_pass);
  if (!Utils::IsUnlockFeature(EFeature::Battle_Pass, true)) co_return;
  co_await AwaitServerTime();
  if (!PopupUtility::ConnectInternet(true, true) || !PopupUtility::IsInitTimeServer(true)) co_return;
  // Refreshed before IsStarted is asked, so that the answer is not taken from an outdated state.
  gameData->BattlePassNormal->CheckAndRefresh(false);
  if (gameData->BattlePassNormal->IsStarted()) {
    co_return co_await ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenBattlePassNormal");
  }
  const auto open = [] { ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenBattlePass").Forget(); };
  if (gameData->BattlePass->CanClickButtonInMainMenu()) co_return open();
  BattlePassConfigServer& seasons = ServerManager::Instance()->BattlePassData;
  if (!seasons.IsInitService(true)) co_return;
  // Captures the pass and the open function by value, not this button, so the reply can be handled
  // without it. A null reply, or one of another type, makes the cast give null and counts as a
  // failure. A failed reply on a server that is not the test server always shows the general
  // error; the config hint needs both the test server and no active config.
  const auto onReply = [pass = gameData->BattlePass, open](const ResponsePtr& reply) {
    const auto* answer = dynamic_cast<const SimpleResponse*>(reply.get());
    if (answer && answer->response && pass->GetServerConfig()) return open();
    if (pass->HasConfigActive() || !GameSetup::Instance()->IsTestServer) return PopupUtility::SomethingWentWrong();
    PopupUtility::ShowToastMessage("Please config server local").Forget();
  };
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync("PopupLoadingProcess", {PopupLoadingProcessData{seasons.LoadData(), onReply}})
      .Forget();
}

REGISTER_COMPONENT(BattleButton)
REGISTER_COMPONENT(SurvivalButton)
REGISTER_COMPONENT(ArenaGamePlayButton)
REGISTER_COMPONENT(BossRaidButton)
REGISTER_COMPONENT(TowerButton)
REGISTER_COMPONENT(EventButton)
REGISTER_COMPONENT(BattlePassButton)
