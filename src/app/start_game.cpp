#include "app/start_game.h"

#include "domain/player/persistence_data_manager.h"
#include "platform/scene/scenes.h"

namespace {

constexpr const char* kFirstScene = "TrainingGround";

}  // namespace

void StartGame(const LaunchOptions& options) {
  Scenes::LoadNow(options.scene.empty() ? kFirstScene : options.scene);
  PersistenceDataManager::OnRuntimeMethodLoad();
  SceneObject::Create("PersistenceDataManager")->AddComponent<PersistenceDataManager>();
}
