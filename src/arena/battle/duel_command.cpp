/*
 * Adds a playtest command that starts an arena battle between two fighters made up from its words.
 * Both fighters go into the arena controller and the mode into `BattleData` before the scene is
 * loaded, since the scene receives that controller as its argument.
 */
#include "app/game_data/game_data.h"
#include "arena/battle/arena_battle_configuration.h"
#include "arena/season/arena_mode_controller.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "platform/playtest/playtest_command.h"
#include "ui/framework/navigation/scene_loading.h"

namespace {

std::shared_ptr<UserModels> ReadFighter(std::string name, CommandWords& words) {
  UserModels fighter{.Username = std::move(name), .IsBot = true};
  // The words are read in order, the hero here and his weapon at the head of the loop below, so
  // these steps cannot trade places.
  fighter.Hero = {.HeroId = static_cast<int>(words.Number()), .HeroLevel = 20};
  for (const int item : {static_cast<int>(words.Number()), 41007, 42011}) {
    UserEquipmentModels equipment;
    equipment.DbKey = item;
    equipment.Level = 15;
    // The type is the thousands digit of the key: 41007 / 1000 is 41, which gives 1, and 42011
    // gives 2.
    equipment.EquipmentType = EquipmentType(item / 1000 % 10);
    fighter.Inventory.Equipments.push_back(equipment);
  }
  return std::make_shared<UserModels>(std::move(fighter));
}

}  // namespace

PLAYTEST_COMMAND(
    Duel, "duel HERO WEAPON HERO WEAPON",
    "in the menu: an arena battle between two heroes, by the keys of their weapons, that no board counts") {
  Scope& app = *Global<AppScope>().scope;
  const std::shared_ptr<ArenaModeController> arena = app.Resolve<GameData>()->ArenaMode;
  arena->Player = ReadFighter("Ashwin", words);
  arena->Opponent = std::make_shared<OpponentData>(OpponentData{ReadFighter("Lady Ruin", words), 0});
  app.Resolve<BattleData>()->Config(GameMode::ArenaPvP, 0, 0);
  PopupUtility::LoadArenaScene({}, {arena}).Forget();
}
