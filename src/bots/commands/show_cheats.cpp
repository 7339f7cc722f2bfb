/*
 * Opens the testers' panel by a command, and adds pictures of its tabs and of the attribute sheet
 * to the gallery. The gallery goes through the same command: its script waits for the main menu,
 * opens the panel as an operator, and then taps on to what the entry shows.
 */
#include "app/cheats/ui_cheat.h"
#include "config/setup/game_setup.h"
#include "meta/game_data/game_data.h"
#include "platform/core/global.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/ui/press_guard.h"
#include "platform/ui/selectable.h"

PLAYTEST_COMMAND(Cheats, "cheats [Admin]",
                 "shows the testers' panel, as its gift code does, also with an operator's controls") {
  // The permission is raised before the panel becomes active. A word other than Admin is read and
  // has no effect.
  if (!words.AtEnd() && words.Word() == "Admin") GameData::Instance()->UserPermission = ActionPermission::Admin;
  SceneObject& panel = *GameSetup::Instance()->cheatObject;
  panel.SetActive(true);
  // He has asked for it, so its controls take presses at once, also in a fight.
  Global<PressGuard>().NotePress(panel.GetComponentInChildren<Selectable>()->Owner(), {});
}

GALLERY(UICheat) {
  const auto add = [&](std::string name, std::string steps) {
    gallery
        .Add(std::move(name),
             [steps](Playtest& playtest) {
               // The steps are captured by value, since this runs long after `add` has returned.
               playtest.RunScript("wait-for MainMenu \n cheats Admin \n wait 1 \n" + steps);
             })
        .scene = "QuickMenu";
  };
  add("UICheatBattle", "tap goAll/Tabs/1");
  add("UICheatPlayer", "tap goAll/Tabs/2");
  add("UICheatModes", "tap goAll/Tabs/3");
  add("UICheatTests", "tap goAll/Tabs/4");
  add("PopupAttributeCheatSheet", "tap buttonFullStat \n wait-for PopupAttributeCheatSheet");
}
