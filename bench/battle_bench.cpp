#include <benchmark/benchmark.h>
#include <malloc.h>

#include <array>
#include <chrono>

#include "ai/abilities/straight_missile.h"
#include "bench_game.h"
#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/status/character_status_applier.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/draw/renderer.h"
#include "platform/math/random.h"
#include "platform/scene/scenes.h"

namespace {

constexpr const char* kTutorialAndRun = "autoplay 1800 until MainMenu";
/// Answers the menu's announcements, and waits for the energy.
constexpr const char* kAnotherRun = R"(autoplay 15
                                       skip-tutorials
                                       skip-time 36000
                                       autoplay 5
                                       go-home
                                       tap BattleButton
                                       wait-for UIBattle
                                       autoplay 1800 until MainMenu)";

/// The hero strikes to both sides. The bot would not do: in a crowd its own thinking takes a third of the frame.
std::string Fighting(int seconds) {
  std::string script;
  while (seconds-- > 0) script += "hold d 0.1\nhold j 0.4\nhold a 0.1\nhold j 0.4\n";
  return script;
}

int DrawCalls() {
  Global<Renderer>().Record();
  return Global<Renderer>().DrawCalls();
}

/// Fills the first fight of a run with enemies of several kinds, all burning and some poisoned or slowed too, and keeps
/// a rain of shots going on top of their own. Nobody in it can die.
class Crowd : public Object {
 public:
  Crowd(BenchGame& game, int64_t enemies, int64_t shotCount) {
    constexpr std::array kKinds{"1001", "1002", "1005", "1101", "1104", "1201", "1205"};
    game->WaitFor("UIBattle");
    game->Wait(3);
    units = Scenes::FindComponent<UnitManager>();
    units->hero->vitals->IsLockHealth = true;
    while (units->enemiesLife.empty()) game->RunScript("autoplay 0.25");
    for (auto i = std::ssize(units->enemiesLife); i < enemies; ++i) {
      units->SpawnEnemy(kKinds[i % kKinds.size()], {Random::Range(-28.f, 28.f), 1, 0}).Forget();
    }
    game->Wait(1);
    // All in one frame, as a blast would, so that their ticks fall together too.
    for (int i = 0; const auto& enemy : units->enemiesLife) Afflict(*enemy, i++);
    while (std::ssize(shots) < shotCount) shots.push_back(Launch());
    FrameLoop::On(Phase::Services).Subscribe(this, &Crowd::ReplaceSpentShots);
    game->RunScript(Fighting(3));
    Bus::Subscribe<Damage>(this, [this] { ++hits; });
  }

  /// Shows that the battle was still on.
  void Report(benchmark::State& state) const {
    state.counters["enemies"] = static_cast<double>(Scenes::FindComponents<BaseEnemy>().size());
    state.counters["hits"] = hits;
  }

 private:
  void Afflict(BaseEnemy& enemy, int number) const {
    constexpr float kForever = 1e6f;
    CharacterStatusApplier& statuses = *enemy.statusApplier;
    enemy.vitals->IsLockHealth = true;
    statuses.ApplyFireStatusEffect(units->hero, StatusDataIds::FireStatus, kForever);
    if (number % 3 == 1) statuses.ApplyPoisonStatusEffect(units->hero, StatusDataIds::PoisonStatus, 1, kForever);
    if (number % 3 == 2) statuses.ApplyColdStatusEffect(units->hero, StatusDataIds::SlowStatus, {}, kForever);
  }

  void ReplaceSpentShots() {
    for (Task<Rental>& shot : shots) {
      if (shot.IsDone() && !shot.Result()) shot = Launch();
    }
  }

  Task<Rental> Launch() {
    const Vec3 from(Random::Range(-28.f, 28.f), Random::Range(2.f, 25.f), 0);
    const Ref<SceneObject> shot = co_await PoolManager::Spawn("Shot_1104", {.position = from});
    const auto missile = shot->GetComponent<StraightMissile>();
    missile->endsAtWall = true;
    missile->SetSource(units->enemiesLife.front());
    missile->Initialize(1, from, from + ToVec3(Random::InsideUnitCircle()), 12);
    co_return Rental(shot);
  }

  Ref<UnitManager> units;
  std::vector<Task<Rental>> shots;
  int hits = 0;
};

/// Half a minute in which the hero fights a crowd.
void CrowdedBattleFrame(benchmark::State& state) {
  BenchGame game("QuickBattle");
  const Crowd crowd(game, state.range(0), 200);
  game.TimeFrames(state, Fighting(30));
  crowd.Report(state);
  state.counters["draw_calls"] = DrawCalls();
}
BENCHMARK(CrowdedBattleFrame)->Arg(100)->Arg(400)->Iterations(1)->Unit(benchmark::kSecond);

/// From an empty data folder through the tutorial and a run to the menu, the bot's thinking included.
void FirstRun(benchmark::State& state) {
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    BenchGame game;
    game->RunScript(kTutorialAndRun);
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    state.counters["times_real_time"] = Clock::RealTime() / taken.count();
    state.counters["menu_draw_calls"] = DrawCalls();
  }
}
BENCHMARK(FirstRun)->Iterations(1)->Unit(benchmark::kSecond);

void WindowedCrowd(benchmark::State& state) {
  BenchGame game("QuickBattle");
  if (!game.OpenWindow(state)) return;
  const Crowd crowd(game, state.range(0), 2 * state.range(0));
  game.TimeFrames(state, Fighting(20));
  crowd.Report(state);
}
BENCHMARK(WindowedCrowd)->Arg(30)->Arg(100)->Iterations(1)->Unit(benchmark::kSecond);

/// Everything is met for the first time here, so its worst frames are the hitches. The argument is the seed.
void WindowedFirstRun(benchmark::State& state) {
  BenchGame game("", state.range(0));
  if (!game.OpenWindow(state)) return;
  game->Wait(0.05f);  // the first picture belongs to the start, which `time-start` measures
  game.TimeFrames(state, kTutorialAndRun);
}
BENCHMARK(WindowedFirstRun)->DenseRange(1, 5)->Iterations(1)->Unit(benchmark::kSecond);

/// Five minutes from the menu into a battle and on, by a hero who is strong enough to see all of it.
void TimeBattle(benchmark::State& state, int64_t world, std::string_view start) {
  BenchGame game("QuickMenu");
  if (!game.OpenWindow(state)) return;
  game->RunScript(fmt::format("wait-for MainMenu\nskip-tutorials\ngo-home\nchoose 0 {}\n{}", world, start));
  game->RunScript(fmt::format("wait-for UIBattle\nstrength {} 1000000", 2000 * (1 + 2 * world)));
  game.TimeFrames(state, "autoplay 300");
}

/// The argument is the world.
void WindowedWorld(benchmark::State& state) { TimeBattle(state, state.range(0), "tap BattleButton"); }
BENCHMARK(WindowedWorld)->DenseRange(0, 11)->Iterations(1)->Unit(benchmark::kSecond);

void WindowedMode(benchmark::State& state, const std::string& mode) { TimeBattle(state, 0, "play-mode " + mode); }
BENCHMARK_CAPTURE(WindowedMode, Tower, "Tower 8")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(WindowedMode, BossRaid, "BossRaid")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(WindowedMode, Survival, "Survival")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(WindowedMode, GoldMine, "GoldMine")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(WindowedMode, Dungeon, "Dungeon")->Iterations(1)->Unit(benchmark::kSecond);

/// Three rounds of the arena.
void WindowedDuel(benchmark::State& state) {
  BenchGame game("QuickMenu");
  if (!game.OpenWindow(state)) return;
  game->RunScript("wait-for MainMenu\nskip-tutorials\ngo-home");
  game.TimeFrames(state, "duel 2 40000 7 40000\nwait-for ScreenArenaBattle\nwait 180");
}
BENCHMARK(WindowedDuel)->Iterations(1)->Unit(benchmark::kSecond);

/// From the menu through a run and back, for somebody who has played for months.
void WindowedRunAfterMonths(benchmark::State& state) {
  BenchGame game("QuickMenu");
  if (!game.OpenWindow(state)) return;
  game->RunScript(BenchGame::kMonthsOfPlay);
  game.TimeFrames(state,
                  "tap BattleButton\nwait-for UIBattle\nstrength 2000 100000\nautoplay 900 until MainMenu\nwait 3");
}
BENCHMARK(WindowedRunAfterMonths)->Iterations(1)->Unit(benchmark::kSecond);

/// The bot first works its way through the worlds, and then plays the last one again and again. The argument is the
/// seed. The figures are the process's, so they mean something only when one of these runs alone.
void MemoryOverFortyRuns(benchmark::State& state) {
  BenchGame game("", state.range(0));
  if (!game.OpenWindow(state, 60)) return;
  for (auto _ : state) {
    for (int run = 1; run <= 40; ++run) {
      game->RunScript(run == 1 ? kTutorialAndRun : kAnotherRun);
      game->Wait(3);  // for the menu to be drawn
      state.counters[fmt::format("menu_mb_{:02}", run)] = BenchGame::Megabytes("VmRSS:");
      if (run > 2 && run % 10 != 0) continue;
      state.counters[fmt::format("peak_mb_{:02}", run)] = BenchGame::Megabytes("VmHWM:");
      state.counters[fmt::format("heap_mb_{:02}", run)] = static_cast<double>(mallinfo2().uordblks) / 1024 / 1024;
    }
  }
}
BENCHMARK(MemoryOverFortyRuns)->DenseRange(1, 5)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
