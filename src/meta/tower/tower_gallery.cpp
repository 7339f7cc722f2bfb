/*
 * Adds two gallery entries that open the tower's start screen after passing worlds directly on the
 * controller, without a battle.
 */
#include "meta/game_data/game_data.h"
#include "meta/tower/tower_mode_controller.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

/// The screen of a player who has cleared so many worlds.
void AddClimb(Gallery& gallery, std::string name, int worlds) {
  AddInMenu(gallery, std::move(name), [worlds](Playtest& playtest) {
    // Worlds are passed in order from 0, so a count of 4 passes 0 to 3.
    for (int world = 0; world < worlds; ++world) GameData::Instance()->TowerMode->PassWorld(world);
    ScreenNavigator::Instance()->Open("ScreenEventTower").Forget();
    playtest.RunScript("wait-for ScreenEventTower \n wait 3");
  });
}

}  // namespace

GALLERY(Tower) {
  AddClimb(gallery, "ScreenEventTower", 4);
  // Thirty worlds go beyond the screen's default worldLimited of 20.
  AddClimb(gallery, "ScreenEventTowerTop", 30);
}
