/*
 * Lets playtests reach the cheat panel: a command activates it directly, and each gallery entry
 * waits for the main menu, runs that command and then taps its way to one page or window.
 */
#include "app/cheats/ui_cheat.h"
#include "config/setup/game_setup.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"

PLAYTEST_COMMAND(Cheats, "cheats", "shows the testers' panel, as its gift code does") {
  GameSetup::Instance()->cheatObject->SetActive(true);
}

GALLERY(UICheat) {
  // The steps are captured by value, since the script runs after this call has returned.
  const auto add = [&](std::string name, std::string steps) {
    gallery
        .Add(std::move(name),
             [steps](Playtest& playtest) { playtest.RunScript("wait-for MainMenu \n cheats \n wait 1 \n" + steps); })
        .scene = "QuickMenu";
  };
  add("UICheatBattle", "tap goAll/Tabs/1");
  add("UICheatPlayer", "tap goAll/Tabs/2");
  add("UICheatModes", "tap goAll/Tabs/3");
  add("PopupAttributeCheatSheet", "tap buttonFullStat \n wait-for PopupAttributeCheatSheet");
}
