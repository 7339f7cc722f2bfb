/*
 * Starts an arena battle between two fighters of the tester's choice. The command first registers
 * a battle with the back end, then takes the player's own models and the first bot on the
 * leaderboard, and puts the requested heroes and gear on copies of them. Both sides and the
 * battle's mode have to be set before the arena scene is loaded.
 */
#include "arena/duel/arena_battle_configuration.h"
#include "arena/season/arena_mode_controller.h"
#include "bots/commands/menu_command.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "meta/game_data/game_data.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/navigation/scene_loading.h"

namespace {

/// In place of the build that this player's or bot's record has.
std::shared_ptr<UserModels> Equip(UserModels fighter, CommandWords& words) {
  // Reads the hero first and the weapon further down, in the order of the command's words. The
  // fighter is taken by value, so the player's models and the leaderboard stay as they are.
  fighter.Hero = {.HeroId = words.Whole(), .HeroLevel = 20};
  fighter.Inventory = {};
  const auto wear = [&](EquipmentType slot, int key) {
    UserEquipmentModels item;
    item.DbKey = key;
    item.Level = 15;
    item.EquipmentType = slot;
    fighter.Inventory.Equipments.push_back(item);
  };
  wear(EquipmentType::Weapon, words.Whole());
  // Armor and gloves are the defaults for both fighters, so that they differ in hero and weapon
  // alone.
  for (const EquipmentType slot : {EquipmentType::Armor, EquipmentType::Glove}) {
    wear(slot, UserModels::EquipmentDefaut(slot));
  }
  return std::make_shared<UserModels>(std::move(fighter));
}

/// What the arena's page and the start of a battle do.
Task<bool> Register(std::shared_ptr<ArenaModeController> arena) {
  // The order matters: data is fetched only after a successful initialization, and a failure of
  // either means that no battle is requested.
  if (!co_await arena->TryInitialize({}) || !co_await arena->FetchDataFromServer()) co_return false;
  const UserModelsServices& users = *GameData::Instance()->Users;
  const ResponsePtr reply =
      co_await Global<AppScope>().scope->Resolve<IArenaServices>()->StartBattle({users.UID(), users.UserId()});
  co_return reply->IsSuccess;
}

}  // namespace

MENU_COMMAND(Duel, "duel HERO WEAPON HERO WEAPON",
             "an arena battle for a ticket, between two heroes with the weapons of these keys") {
  const std::shared_ptr<ArenaModeController> arena = GameData::Instance()->ArenaMode;
  // Comes before the board is read, and runs the game until the back end has answered.
  if (!Await(playtest, Register(arena))) throw PlaytestFailure("the back end allows no battle");

  const std::vector<UserModels>& board = arena->LeaderboardCache->Users;
  const auto bot = std::ranges::find(board, true, &UserModels::IsBot);
  if (bot == board.end()) throw PlaytestFailure("the board has no bot");
  // The player has to be equipped before the opponent, as both calls take their two numbers from
  // the same words.
  arena->Player = Equip(*GameData::Instance()->Users->UserModels, words);
  arena->Opponent = std::make_shared<OpponentData>(Equip(*bot, words), 0);
  Global<AppScope>().scope->Resolve<BattleData>()->Config(GameMode::ArenaPvP, 0, 0);
  PopupUtility::LoadArenaScene({}, {arena}).Forget();
}
