#include "app/game_data/game_data.h"
#include "meta/menu_gallery.h"
#include "meta/tower/challenge_list.h"
#include "meta/tower/tower_mode_controller.h"
#include "platform/assets/instantiate.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/showing.h"

GALLERY(TowerChallenges) {
  gallery
      .Add("UIListChallengeItem",
           [](Playtest& playtest) {
             playtest.RunScript("wait-for MainMenu \n wait-gone TapToPlay");
             const auto list = Instantiate<UIListChallengeItem>("UIListChallengeItem",
                                                                Showing::Find("MainMenu").front()->GetTransform());
             list->Init(*GameData::Instance()->TowerMode);
             playtest.Wait(1);
           })
      .scene = "QuickMenu";
}
