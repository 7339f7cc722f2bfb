/*
 * Drives the start of the game from its first window. Injection supplies the services, OnStart
 * hooks up sign-in and remote config, and Initialize sets the boot going without waiting for it.
 * The boot loads the language table, then services and the other tables, settles which save
 * counts, repairs it, builds the game data and opens the map editor, the menu or the tutorial.
 * These steps run in sequence because the later ones read what the earlier ones load or change.
 * The bar meanwhile runs on its own clock.
 */
#include "app/boot/tap_to_play.h"

#include <algorithm>

#include "app/boot/save_recovery.h"
#include "app/boot/system_locale.h"
#include "combat/heroes/hero_controller.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/remote/remote_records.h"
#include "config/setup/game_setup.h"
#include "config/sound/music_list.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/setting_record.h"
#include "domain/records/tutorial_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/reward_services.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/notify_popup_game_progression.h"
#include "meta/game_data/game_data.h"
#include "meta/game_data/record_repairs.h"
#include "meta/shop/store_catalogue.h"
#include "meta/unlocks/unlock_function_service.h"
#include "platform/animation/rig.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/audio/audio.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/device/device.h"
#include "platform/services/online_services.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "server/arena/bot_profile_table.h"
#include "server/auth/auth_service.h"
#include "server/auth/authentication_view.h"
#include "server/cloud/cloud_settings.h"
#include "server/title/server_manager.h"
#include "services/ads/ad_manager.h"
#include "services/analytics/analytics_initializer.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/utils/player_settings.h"

namespace {

constexpr const char* kOwnKey = "TapToPlay";
constexpr const char* kLanguageTable = "Data-GameConfigScriptableObject-GameConfig-Language.asset";
constexpr const char* kArenaBotTable = "Data-ArenaPvpBotProfileConfig.asset";
constexpr float kSignInSeconds = 4;
constexpr int kFrameRate = 60;
constexpr int kTutorialWorld = -1;

Ref<WindowContainerManager> Windows() { return ScreenNavigator::ContainerManager(); }

// Analytics stay on unless the remote list exists and names this user, so a missing list leaves
// them enabled.
void ApplyAnalyticsOptOut(const IRemoteConfigService& remoteConfig, const std::string& userId) {
  const auto list = ReadRemoteRecord<AccountQARemoteConfig>(remoteConfig, "users_non_analytics");
  ZQAnalyticsService::isEnableAnalytics() = !list || std::ranges::count(list->users, userId) == 0;
}

void OnFetchRemoteSuccess(IRemoteConfigService& remoteConfig) {
  // Set first of all, so that a sign-in which ends later applies the list itself and does not
  // fetch again.
  remoteConfig.IsInitialized = true;
  ApplyAnalyticsOptOut(remoteConfig, PlayerData::Manager().AccountRoamingData->userId);
}

/// The account's record may not yet name the player who signed in.
Task<> OnLoginSuccess(Ref<IRemoteConfigService> remoteConfig, std::string userId) {
  // Sign-in and fetch may finish in either order. If the config is already there, the opt-out is
  // applied with the id from the login; otherwise a fetch is started, and its success handler
  // applies the opt-out.
  remoteConfig->IsInitialized ? ApplyAnalyticsOptOut(*remoteConfig, userId) : remoteConfig->Fetch();
  co_await ServerManager::Instance()->Preload();
}

}  // namespace

void TapToPlay::Inject(Scope& scope) {
  BattleData = scope.Resolve<::BattleData>();
  gameData = scope.Resolve<GameData>();
  SceneMemory = scope.Resolve<ISceneMemoryService>();
  remoteConfigService = scope.Resolve<IRemoteConfigService>();
  unlockFunction = scope.Resolve<UnlockFunctionService>();
}

void TapToPlay::OnStart() {
  PopupUtility::SceneMemoryService() = SceneMemory;
  Device::SetTargetFrameRate(kFrameRate);
  AzureFunctionSettings::Instance().URL_Cache = AzureFunctionSettings::Instance().URL;
  // Both outlast this window: a sign-in may end long after the boot.
  const Ref<IRemoteConfigService> remoteConfig = remoteConfigService;
  // The subscriptions are tied to the game data, and the handlers capture the config service by
  // value and not this window, so they still work after the window has closed.
  PlayFabAuthService::Instance().OnLoginSuccess.Subscribe(
      gameData.Get(), [=](const LoginResult& login) { return OnLoginSuccess(remoteConfig, login.PlayerId); });
  remoteConfig->OnFetchSuccess.Subscribe(gameData.Get(), [=] { OnFetchRemoteSuccess(*remoteConfig); });
  PlayerDataCurrencyExtension::CallbackEarnBaseItem().Clear();
}

void TapToPlay::OnPhysicsStep() {
  // The ratio grows past 1 and is capped only when drawn. At a speed of 0.25 the bar is full after
  // four seconds, however far the boot has come.
  _ratio += Clock::PhysicsStep() * speed;
  SetRatio(_ratio);
}

void TapToPlay::SetRatio(float ratio) const { progression->fillAmount = std::min(ratio, 1.f); }

Task<> TapToPlay::Initialize(Args) {
  co_await NextFrame();
  // Initialize ends after one frame while the boot goes on, so failures of the boot must be
  // handled inside Boot and do not reach the caller of Initialize.
  Boot().Forget();
}

Task<> TapToPlay::Boot() {
  try {
    co_await ConfigureApp();
  } catch (const Cancelled&) {
    throw;
  } catch (...) {
    Instantiate("StartFailure");
    throw;
  }
}

Task<> TapToPlay::ConfigureApp() {
  Log::Info("[Version Born]: {}", PlayerData::Manager().AnalyticsRoamingData->versionBorn);
  ConfigUtils::Init();
  // Choosing the locale reads this table, so it must be loaded before the next steps.
  co_await ConfigUtils::GetLoadTask<GameConfigScriptableObject>(kLanguageTable);

  const SettingRoammingData& setting = *PlayerData::Manager().SettingRoammingData;
  SetLocaleBySystem(setting);
  version->SetText(fmt::format("{}({})", Device::AppVersion(), GameSetup::Instance()->GameVersionCode));
  Utils::ApplySettings(setting);
  Audio::PlayMusic(ZQAudioLibraryMusic::BGM_MainMenu);

  co_await LoadServicesAndTables();
  // These screens are fetched ahead and nothing waits for them, so a slow one does not hold up the
  // boot.
  for (const char* screen : {"ScreenShop", "ScreenInventory", "ScreenEvent"}) Assets::Fetch(screen).Forget();
  co_await ServerManager::Instance()->Preload();
  // True means that the cloud's copy has replaced the save, so the language and settings applied
  // above are out of date and are applied again. It comes before the repairs so that they work on
  // the save that is kept.
  if (co_await RecoverSave()) {
    SetLocaleBySystem(*PlayerData::Manager().SettingRoammingData);
    Utils::ApplySettings(*PlayerData::Manager().SettingRoammingData);
  }
  RepairRecords();
  StoreClient().Initialize(StoreCatalogue());
  SetUpGameData();
  PlayerData::RequestSave();  // A full disk should be known before there is anything to lose.
  co_await OpenFirstScene();
}

Task<> TapToPlay::LoadServicesAndTables() {
  // The sign-in starts first and runs beside the loading below. The boot waits for it for at most
  // kSignInSeconds and then goes on without it.
  const Task<> signIn =
      FinishesWithin(AuthenticationView::Instance()->Authenticate(), kSignInSeconds, TimeKind::Scaled);
  FirebaseInitializer::ConnectFirebase();
  OnlineServices::Instance().Initialize().Forget();
  AdManager::Instance()->Init();
  // These run at the same time, so the slowest one sets the length of the wait.
  co_await WhenAll({signIn, ConfigUtils::PreLoadFirst(),
                    ConfigUtils::GetLoadTask<ArenaPvpBotProfileConfig>(kArenaBotTable, &ArenaPvpBotProfileConfig::Init),
                    Utils::PreLoadAtlas(Atlas::MainMenu), Utils::PreLoadAtlas(Atlas::Common)});
}

void TapToPlay::RepairRecords() const {
  ::RepairRecords();
  // The record is saved only if some feature was in fact locked again.
  if (unlockFunction->LockUnmetFeatures()) PlayerData::Manager().FeatureUnlockRoamingData.Save();
}

void TapToPlay::SetUpGameData() const {
  gameData->FixDataLogin();
  gameData->Initialize(false);
  Global<PopupServices>().gameData = gameData;
  // The selected hero must be set before its attributes are built at the end of this method.
  gameData->heroController->SetData(PlayerData::Manager().HeroRoammingData->HeroSelected);
  gameData->InitUserModels().Forget();
  gameData->ConvertEquipment();
  gameData->heroController->InitHeroAttributes();  // A new player has only now been given a weapon.
}

Task<> TapToPlay::OpenFirstScene() {
  const bool isTutorialCompleted = PlayerData::Manager().TutorialData->IsCompleted(TutorialKeys::controller_tut);
  const bool isMapEditor = GameSetup::Instance()->MapEditor;
  // The menu is loaded while this window still covers the screen, and the window is hidden further
  // down. The map editor goes before both others, whether or not the tutorial is completed.
  if (!isMapEditor && isTutorialCompleted) co_await PopupUtility::LoadScene(PopupUtility::MenuScene);

  Utils::GetBaseEquipments();
  // The reward service may not be set at this point, in which case there is nothing to clear.
  if (const Ref<IRewardDraws> draws = Global<RewardServices>().draws) draws->ClearDrawableEquipment();
  if (isMapEditor) {
    // Not awaited, so the end of the boot is reached while the editor may still be loading.
    LoadMapEditor().Forget();
  } else if (!isTutorialCompleted) {
    co_await LoadTutorial();
  }
  co_await Windows()->HideActivityAsync(kOwnKey);
  Log::Info("Start: the boot is done");
  RemindOfCloudSave();
  NotifyPopupGameProgression::Action().Forget();
}

Task<> TapToPlay::LoadTutorial() {
  BattleData->Config(GameMode::Tutorial, kTutorialWorld, 0);
  co_await Assets::LoadAsync<Rig>("rigs/hero_sword");  // The hero comes in a busy frame, and this one is idle.
  // It must be set before the window is hidden, since the hiding is what would play the
  // transition.
  transition = WindowTransition::None;                 // The loading screen has the same picture.
  co_await Windows()->HideActivityAsync(kOwnKey);
  co_await PopupUtility::LoadTutorialScene();
}

Task<> TapToPlay::LoadMapEditor() {
  BattleData->Config(GameMode::MapEditor, 0, 0);
  co_await Windows()->HideActivityAsync(kOwnKey);
  co_await Windows()->LoadScreenAsync("UIBattle");
  co_await Scenes::Load(GameSetup::Instance()->mapEditorSceneName);
}

REGISTER_COMPONENT(TapToPlay)
