// The lucky wheel in `playtest --gallery`.

#include "config/core/config_utils.h"
#include "config/stage_events/stage_event_table.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popups/lucky_wheel_items.h"

namespace {

// The order matters: the popup lands on the last entry, so the prize here is the last row of the
// first buff hunt table, while the coins in front decide which skin the girl wears.
PopupLuckyWheelData SampleWheel() {
  PopupLuckyWheelData wheel;
  for (const ItemPtr& item : {MakeItem(ItemType::Coin, 1500), MakeItem(ItemType::Gem, 20)}) {
    wheel.Datas.push_back(std::make_shared<RuntimeResourceLuckyWheelItem>(item, 1));
  }
  for (const auto& row : ConfigUtils::GetDatabase<GameEventStageScriptableObject>()->BuffHuntConfig.at(0).Config) {
    wheel.Datas.push_back(std::make_shared<RuntimeBuffBountyHuntLuckyWheelItem>(row));
  }
  return wheel;
}

void AddWheel(Gallery& gallery, const std::string& name, const std::string& steps) {
  const auto show = [steps](Playtest& playtest) {
    playtest.RunScript("wait-for Pause \n wait 2");
    // The loading is not awaited, so the steps have to wait for the popup themselves.
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLuckyWheel", {SampleWheel()}).Forget();
    playtest.RunScript(steps);
  };
  gallery.Add(name, show).scene = "QuickBattle";
}

}  // namespace

GALLERY(Wheels) {
  AddWheel(gallery, "battle/PopupLuckyWheel", "");
  // The last wait has to outlast the phase and the glide, 2 seconds by default, but end before the
  // popup closes, by default 2 seconds after the landing.
  AddWheel(gallery, "battle/PopupLuckyWheel_landed", "wait 0.5 \n tap Spin \n wait 3.6");
}
