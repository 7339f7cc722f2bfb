#include <benchmark/benchmark.h>

#include "backend/database.h"
#include "backend/local_backend.h"
#include "backend/schema.h"
#include "bench_game.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/storage/files.h"
#include "platform/text/format.h"
#include "platform/text/strings.h"
#include "tower_board.h"

namespace {

/// What a player presses one after another, from the main menu to a window and through its pages.
constexpr const char* kTours[] = {
    "ShopTab Offers EquipmentBox HeroBox Alchemist RuneOffers Raw",
    "UpgradeTab Filters/Armor Filters/Shoe All",
    "UpgradeTab Item",
    "UpgradeTab Actions/Fuse",
    "UpgradeTab Actions/Recycle",
    "UpgradeTab HeroTab StarTab LevelTab SkillActive",
    "UpgradeTab RuneTab Actions/Fuse",
    "MasteryTab Artifacts",
    "TowerTab LeaderBoardButton",
    "BossRaidTab ButtonRank",
    "EventTab Mine Survivors Duels",
    "EventTab ButtonCalendar",
    "Player",
    "PremiumCardButton",
    "CommunityButton",
    "SettingsButton Language",
    "IdleChestButton QuickHunt",
    "DailyLoginButton Claim",
    "DailyLoginButton Daily Weekly",
    "SevenDayLoginButton",
    "PassesButton BattlePassButton",
    "PassesButton AccountPassButton",
    "OffersButton StarterPackButton",
    "OffersButton FirstPurchaseButton",
    "MegaAdsButton Rate",
    "DiceButton Quest",
    "DiceButton ExchangeShop",
    "DiceButton Bundle",
    "StarButton Tasks",
    "StarButton Exchanges",
    "StarButton Packs",
    "LotteryButton Quest",
    "LotteryButton LotteryPass",
    "LotteryButton ExchangeShop",
    "LotteryButton Bundle",
    "SummerButton Quest",
    "SummerButton Atlas",
    "SummerButton Rod",
    "SummerButton ExchangeShop",
    "SummerButton Bundle",
    "GoldRushButton",
    "SelectWorld",
    // What changes much of what the player has.
    "UpgradeTab HeroTab LevelTab ButtonUpgrade",
    "UpgradeTab Items/Item",
    "ShopTab EquipmentBox Key10",
    "ShopTab HeroBox Key10",
    "PassesButton BattlePassButton Claim",
    "StarButton Tasks Claim",
    "UpgradeTab Actions/Fuse QuickFuse",
};

Ref<StackedWindow> TopWindow() {
  const auto modal = WindowLayers::Current()->Find<ModalContainer>()->Top();
  return modal ? modal : WindowLayers::Current()->Find<ScreenContainer>()->Top();
}

/// Takes a player through the windows, and keeps the time of every frame and the worst moments.
class Tourist {
 public:
  explicit Tourist(BenchGame& game) : game(game) {}

  void Follow(const std::string& tour) {
    for (const std::string& button : Strings::Split(tour, " ")) {
      const Ref<StackedWindow> before = TopWindow();
      Play("tap " + button, tour);
      double opening = 0;
      for (size_t frame = frames.size() - kFramesAfterATap; frame < frames.size(); ++frame) opening += Shown(frame);
      // Some buttons only turn a page.
      for (int i = 0; i < kPatience && TopWindow() == before; ++i) {
        Play("wait 0.0167", tour);
        opening += Shown(frames.size() - 1);
      }
      if (TopWindow() != before) slowestOpening = std::max(slowestOpening, {opening, tour});
      Play("wait 1", tour);
    }
    Play("go-home", tour);
  }

  void Report(benchmark::State& state) const {
    game.Report(state, frames);
    state.counters["opening_ms"] = slowestOpening.first;
    state.SetLabel(fmt::format("worst: {}; slowest to open: {}", worstFrame.second, slowestOpening.second));
  }

 private:
  static constexpr size_t kFramesAfterATap = 3;
  static constexpr int kPatience = 20;

  void Play(const std::string& script, const std::string& tour) {
    const std::vector<double> taken = game.Play(script);
    worstFrame = std::max(worstFrame, {std::ranges::max(taken), tour});
    frames.insert(frames.end(), taken.begin(), taken.end());
  }
  /// For how long the frame stays on the screen.
  double Shown(size_t frame) const { return std::max(frames[frame], BenchGame::kFrame); }

  BenchGame& game;
  std::vector<double> frames;
  std::pair<double, std::string> worstFrame, slowestOpening;
};

/// Opens what the menu leads to, as somebody does who has played for months. The worst frame is the one that a player
/// feels after a press.
void WindowedMenus(benchmark::State& state) {
  BenchGame game("QuickMenu");
  if (!game.OpenWindow(state)) return;
  game->RunScript(BenchGame::kMonthsOfPlay);
  Database backend(Files::InDataFolder(LocalBackend::kFileName), kBackendSchema);
  AddTowerPlayers(backend, 10'000);
  Tourist player(game);
  for (auto _ : state) {
    for (const char* tour : kTours) player.Follow(tour);
  }
  player.Report(state);
}
BENCHMARK(WindowedMenus)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
