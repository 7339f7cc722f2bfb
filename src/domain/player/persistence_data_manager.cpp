/*
 * Ties the store to the app's life: loads it at the start, saves on pause, on loss of focus and on
 * quitting, and disposes of it when the component is destroyed.
 */
#include "domain/player/persistence_data_manager.h"

#include "domain/player/player_data.h"
#include "platform/core/log.h"
#include "platform/scene/scenes.h"

REGISTER_COMPONENT(PersistenceDataManager)

namespace {

void SaveAll() {
  if (PlayerData* store = PlayerData::ManagerOrNull()) store->SaveAll();
}

}  // namespace

void PersistenceDataManager::OnRuntimeMethodLoad() {
  Log::Info("{}", Scenes::Active().name);
  PlayerData::ClearQuitApp();
  PlayerData::Manager().FirstInitialize();
}

void PersistenceDataManager::OnCreate() { Scenes::KeepAcrossLoads(Owner()); }

void PersistenceDataManager::OnAppPause(bool paused) {
  if (paused) SaveAll();
}

void PersistenceDataManager::OnAppFocus(bool focused) {
  if (!focused) SaveAll();
}

void PersistenceDataManager::OnAppQuit() { SaveAll(); }

void PersistenceDataManager::OnDestroy() {
  // Saving comes first, because `Dispose` unloads the records and clears the path.
  SaveAll();
  if (PlayerData* store = PlayerData::ManagerOrNull()) store->Dispose();
}
