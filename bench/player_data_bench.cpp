#include <benchmark/benchmark.h>

#include "bench_game.h"
#include "domain/player/player_data.h"

namespace {

/// The time that counts is the CPU's: the rest is the wait for the disk.
void StoreLateGameSave(benchmark::State& state) {
  BenchGame game("QuickMenu");
  game->RunScript(BenchGame::kMonthsOfPlay);
  for (auto _ : state) PlayerData::Manager().SaveAll();
}
BENCHMARK(StoreLateGameSave)->Unit(benchmark::kMillisecond);

}  // namespace
