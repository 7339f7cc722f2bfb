#include "ui/framework/menu_gallery.h"

#include "platform/playtest/playtest.h"
#include "ui/framework/navigation/screen_navigator.h"

void AddOverMenu(Gallery& gallery, std::string name, std::string key, std::function<Args()> sample,
                 std::string script) {
  Gallery::Entry& entry = gallery.Add(std::move(name), [=](Playtest& playtest) {
    playtest.RunScript("wait-for MainMenu \n wait-gone TapToPlay");
    ScreenNavigator::Instance()->Open(key, sample ? sample() : Args()).Forget();
    playtest.WaitFor(key);
    playtest.RunScript(script);
  });
  entry.scene = "QuickMenu";
}
