#include <benchmark/benchmark.h>

#include "bench_game.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "platform/text/format.h"

namespace {

/// Opens what the menu leads to, one page after another, as somebody does who has collected for months. The worst frame
/// is the one that a player feels after a press.
void WindowedMenus(benchmark::State& state) {
  BenchGame game("QuickMenu");
  if (!game.OpenWindow(state)) return;
  game->RunScript("wait-for MainMenu\nskip-tutorials\nopen-features\ngo-home\nwait 3\ngo-home");
  for (int item = 0; item < 500; ++item) PlayerData::Manager().InventoryRoammingData->AddItem(40000 + item % 8);
  std::string tour;
  for (const char* button :
       {"ShopTab", "UpgradeTab", "MasteryTab", "BattleTab", "TowerTab", "BossRaidTab", "EventTab", "Player",
        "SettingsButton", "IdleChestButton", "DailyLoginButton", "SevenDayLoginButton", "PassesButton", "OffersButton",
        "DiceButton", "StarButton", "LotteryButton", "SummerButton", "GoldRushButton"}) {
    tour += fmt::format("tap {}\nwait 1.5\ngo-home\n", button);
  }
  game.TimeFrames(state, tour);
}
BENCHMARK(WindowedMenus)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
