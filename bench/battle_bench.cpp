#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>

#include "ai/abilities/straight_missile.h"
#include "app/start_game.h"
#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/status/character_status_applier.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/renderer.h"
#include "platform/math/random.h"
#include "platform/playtest/playtest.h"
#include "platform/scene/scenes.h"

namespace {

using Stopwatch = std::chrono::steady_clock;

double SecondsSince(Stopwatch::time_point start) {
  return std::chrono::duration<double>(Stopwatch::now() - start).count();
}

/// The whole game, on a data folder that goes with it.
class BenchGame : private IErrorJudge {
 public:
  explicit BenchGame(std::string scene) {
    std::string pattern = std::filesystem::temp_directory_path() / "gloamblade-bench-XXXXXX";
    folder = mkdtemp(pattern.data());
    Log::SetPrintLevel(LogLevel::Error);
    playtest.emplace(engine, static_cast<IErrorJudge&>(*this), LaunchOptions{folder, {}, std::move(scene)}, StartGame);
  }
  ~BenchGame() {
    engine.reset();
    std::filesystem::remove_all(folder);
  }

  Playtest* operator->() { return &*playtest; }

 private:
  void Allow(std::string) override {}
  void Check() override {}

  std::filesystem::path folder;
  std::optional<Engine> engine;
  std::optional<Playtest> playtest;
};

int DrawCalls() {
  Global<Renderer>().Record();
  return Global<Renderer>().DrawCalls();
}

/// The first room of a run, full of burning enemies that chase a hero who cannot die, under a rain of shots.
void CrowdedBattleFrame(benchmark::State& state) {
  constexpr int kShots = 200;
  BenchGame game("QuickBattle");
  game->WaitFor("UIBattle");
  game->Wait(3);
  const auto units = Scenes::FindComponent<UnitManager>();
  for (int i = 0; i < state.range(0); ++i) units->SpawnEnemy("1001", {Random::Range(-28.f, 28.f), 1, 0}).Forget();
  game->Wait(1);
  for (const auto& enemy : units->enemiesLife) {
    enemy->vitals->IsLockHealth = true;
    enemy->statusApplier->ApplyFireStatusEffect(units->hero, StatusDataIds::FireStatus, 1e6f);
  }
  units->hero->vitals->IsLockHealth = true;

  std::vector<Rental> shots(kShots);
  const auto relaunchSpentShots = [&] {
    for (Rental& shot : shots) {
      if (shot) continue;
      const Vec3 from(Random::Range(-28.f, 28.f), Random::Range(2.f, 25.f), 0);
      const auto spawn = PoolManager::Spawn("Shot_1104", {.position = from});
      game->RunUntil([&] { return spawn.IsDone(); });
      shot = Rental(spawn.Result());
      const auto missile = shot->GetComponent<StraightMissile>();
      missile->endsAtWall = true;
      missile->SetSource(units->enemiesLife.front());
      missile->Initialize(1, from, from + ToVec3(Random::InsideUnitCircle()), 12);
    }
  };

  std::vector<double> frames;
  for (auto _ : state) {
    relaunchSpentShots();
    const auto start = Stopwatch::now();
    game->Step();
    frames.push_back(SecondsSince(start) * 1000);
  }
  std::ranges::sort(frames);
  state.counters["median_ms"] = frames[frames.size() / 2];
  state.counters["p99_ms"] = frames[frames.size() * 99 / 100];
  state.counters["enemies"] = static_cast<double>(units->enemiesLife.size());
  state.counters["draw_calls"] = DrawCalls();
}
BENCHMARK(CrowdedBattleFrame)->Arg(100)->Arg(400)->Iterations(1200)->Unit(benchmark::kMillisecond);

/// From an empty data folder through the tutorial and a run to the menu, the bot's thinking included.
void FirstRun(benchmark::State& state) {
  for (auto _ : state) {
    const auto start = Stopwatch::now();
    BenchGame game("");
    game->RunScript("autoplay 1800 until MainMenu");
    state.counters["times_real_time"] = Clock::RealTime() / SecondsSince(start);
    state.counters["menu_draw_calls"] = DrawCalls();
  }
}
BENCHMARK(FirstRun)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
