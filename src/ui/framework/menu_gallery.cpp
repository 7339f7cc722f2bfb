/*
 * Adds gallery pictures that are taken in the running game. AddOverMenu builds on AddInMenu, which
 * first waits for the main menu.
 */
#include "ui/framework/menu_gallery.h"

#include "platform/playtest/playtest.h"
#include "ui/framework/navigation/screen_navigator.h"

Gallery::Entry& AddInMenu(Gallery& gallery, std::string name, std::function<void(Playtest&)> show) {
  Gallery::Entry& entry = gallery.Add(std::move(name), [show = std::move(show)](Playtest& playtest) {
    playtest.RunScript("wait-for MainMenu \n wait-gone TapToPlay");
    show(playtest);
  });
  entry.scene = "QuickMenu";
  return entry;
}

void AddOverMenu(Gallery& gallery, std::string name, std::string key, std::function<Args()> sample,
                 std::string script) {
  AddInMenu(gallery, std::move(name), [=](Playtest& playtest) {
    // Not awaited, as WaitFor below waits for the window. The sample runs here, when the picture
    // is taken, not when it is added.
    ScreenNavigator::Instance()->Open(key, sample ? sample() : Args()).Forget();
    playtest.WaitFor(key);
    playtest.RunScript(script);
  });
}
