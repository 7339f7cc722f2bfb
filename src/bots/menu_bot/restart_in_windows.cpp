#include <set>

#include "bots/commands/menu_command.h"
#include "bots/menu_bot/menu_visitor.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "platform/core/log.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "platform/ui/button.h"

namespace {

std::string Balances() { return ToJson(PlayerData::Manager().CurrencyRoammingData->currencys).Dump(); }

/// Taps an entry of the menu that has not been tapped before, and gives its name; empty when there is none left.
std::string OpenNext(Playtest& playtest, std::set<std::string>& opened) {
  for (const Ref<Button>& button : Scenes::FindComponents<Button>()) {
    const std::string name = button->Owner().name;
    const auto point = Showing::TapPoint(button->Owner());
    if (!point || !button->IsInteractable() || !opened.insert(name).second) continue;
    playtest.TapAt(*point);
    return name;
  }
  return {};
}

}  // namespace

MENU_COMMAND(RestartInWindows, "restart-in-windows",
             "opens each window that it leads to, restarts there, and fails if balances change") {
  std::set<std::string> opened = {"BattleButton"};  // a run is resumed, which is for other tests
  while (true) {
    playtest.Wait(3);  // announcements come up first
    MenuVisitor(playtest).GoHome();
    const std::string name = OpenNext(playtest, opened);
    if (name.empty()) return;
    playtest.Wait(1.5);
    const std::string before = Balances();
    playtest.Restart();
    playtest.WaitFor("MainMenu", 60);
    Log::Info("Menus: restarted after {}", name);
    if (const std::string after = Balances(); after != before) {
      throw PlaytestFailure(fmt::format("a restart after {} made {} of {}", name, after, before));
    }
  }
}
