/*
 * Throws away the save and builds a fresh one, either booting again from TapToPlay or going
 * straight to the menu with the controls' lesson learned. Both ways call StartAfresh before
 * anything else, since items or lessons added earlier would be wiped with the old data.
 */
#include "app/cheats/player_wipe.h"

#include "app/cheats/ui_cheat.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/tables/tutorial_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/tutorial_record.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/rewards/rewards.h"
#include "domain/run/stored_run.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/services/games_services_client.h"
#include "platform/storage/preferences.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

PlayerData& Player() { return PlayerData::Manager(); }

// The order matters: records are unloaded before their file is deleted, and Initialize runs last,
// so it meets neither the old records nor the old file.
void StartAfresh() {
  DeletePreferences();
  Player().UnloadAll();
  PlayerData::DeleteFile();
  Player().Initialize(/*cached=*/true);
}

void GiveFirstThings() {
  Utils::AddRewards(MakeItem(ItemType::Coin, 0), UICheat::source);
  Utils::CheckAndAddEquipment();
}

void TellTheMenu() {
  Bus::Publish(OnRefreshMainMenu{});
  Bus::Publish(ReloadData{});
}

}  // namespace

void SkipTut() {
  TutorialData& lessons = *Player().TutorialData;
  // Lessons are appended only when there is no list yet, so existing progress is kept.
  if (!lessons.tutorialDataIds) lessons.Append(ConfigUtils::GetDatabase<TutorialContainer>()->config);
  lessons.MarkAsCompleted(TutorialKeys::controller_tut);
  Player().SaveAll();
}

Task<> CleanData() {
  const Ref<GameData> game = GameData::Instance();
  if (game->Users) Guarded("Cheats", [&] { game->Users->Clear(); });
  StartAfresh();
  Player().TutorialData->tutorialDataIds.reset();
  Player().TutorialData->Append(ConfigUtils::GetDatabase<TutorialContainer>()->config);
  GiveFirstThings();
  game->questManager->Clear();
  TellTheMenu();
  co_await ScreenNavigator::ContainerManager()->LoadActivityAsync({"TapToPlay"});
  // Reached only after the activity has loaded.
  StoredRun::DeleteSave();
}

void CleanDataSkipTut() {
  StartAfresh();
  SkipTut();
  GameData::Instance()->questManager->Clear();
  GiveFirstThings();
  PopupUtility::LoadMenuScene().Forget();
  TellTheMenu();
}

void DeletePreferences() {
  // Read before DeleteAll, which would take it too; without a stored account nothing is written
  // back.
  const std::string account = Preferences::GetString(LocalGamesServicesClient::kAccountKey);
  Preferences::DeleteAll();
  if (!account.empty()) Preferences::SetString(LocalGamesServicesClient::kAccountKey, account);
}
