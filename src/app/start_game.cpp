#include "app/start_game.h"

#include "app/boot/save_warning.h"
#include "app/connect_backend.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/persistence_data_manager.h"
#include "domain/player/player_data.h"
#include "meta/gacha/gacha_draws.h"
#include "platform/scene/scenes.h"
#include "services/analytics/analytics_data_gatherer.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

constexpr const char* kFirstScene = "SplashScene";

}  // namespace

void StartGame(const LaunchOptions& options) {
  ConnectBackend(options.backendUrl);
  Global<RewardServices>().draws = Global<GachaDraws>();
  ScreenNavigator::InitBeforeSceneLoad();
  SaveWarning::Watch();
  PlayerData::Manager();   // A save that cannot be read stops the start, before anything could replace it.
  CloudSave::DueChoice();  // The first save after a damage has a note of that.
  Scenes::LoadNow(options.scene.empty() ? kFirstScene : options.scene);
  PersistenceDataManager::OnRuntimeMethodLoad();
  SceneObject::Create("PersistenceDataManager")->AddComponent<PersistenceDataManager>();
  SceneObject::Create("AnalyticsDataGatherer")->AddComponent<ZQAnalyticsDataGatherer>();
}
