/*
 * Puts the player straight into a run without a walk through the menus. Both commands settle what
 * the run is to be in the battle data of the app scope, and then have the battle scene loaded. The
 * order matters, as the scene is to find its data ready. Nobody awaits the loading, so a command
 * returns before the run is on.
 */
#include "bots/commands/menu_command.h"
#include "config/core/config_utils.h"
#include "config/modes/weekly_event_table.h"
#include "config/setup/game_setup.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "platform/core/scope.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/navigation/scene_loading.h"

namespace {

// For a dungeon the world is an index into the weekly events, and one outside the table throws.
// The other modes get the number as it is.
void ConfigureRun(BattleData& run, GameMode mode, int world) {
  if (mode != GameMode::Dungeon) return run.Config(mode, world, 0);
  const auto events = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>();
  const WeeklyEventConfig& event = events->weeklyEvent.at(world);
  run.SetDungeonData(WorldDifficultyType::Easy, event.dungeonType, event.eventId, event.worldId);
}

/// What the modes' screens have done by the time that a run starts.
Task<> Prepare(GameMode mode) {
  co_await GameData::Instance()->Users->CheckAndInitUserModels();
  if (mode != GameMode::BossRaid) co_return;
  co_await GameData::Instance()->BossRaidMode->Connect();
  co_await GameData::Instance()->Users->FetchBossRaidUserDataFromServer(false);
}

}  // namespace

MENU_COMMAND(PlayMode, "play-mode MODE [WORLD]",
             "starts a run of a mode (Tower, BossRaid, Survival, GoldMine, Dungeon) free of charge") {
  const std::string name = words.Word();
  const auto mode = ParseEnum<GameMode>(name);
  if (!mode) throw PlaytestFailure("there is no mode " + name);
  // Unlike the loading of the scene, this is awaited, as the user data has to be there before the
  // run is configured.
  Await(playtest, Prepare(*mode));
  ConfigureRun(*Global<AppScope>().scope->Resolve<BattleData>(), *mode, words.AtEnd() ? 0 : words.Whole());
  PopupUtility::LoadBattleScene().Forget();
}

MENU_COMMAND(PlayRoom, "play-room NAME [WORLD]", "starts a campaign run in which every room is the one of that name") {
  GameSetup& setup = *GameSetup::Instance();
  // Name, flag and world are all in place before the scene is asked for.
  setup.nameMapTest = words.Word();
  setup.IsMapTest = true;
  const int world = words.AtEnd() ? 0 : words.Whole();
  Global<AppScope>().scope->Resolve<BattleData>()->Config(GameMode::Campaign, world, 1);
  PopupUtility::LoadBattleScene().Forget();
}
