/*
 * Times a complete preload of the configuration tables, with a fresh engine each time that is
 * stepped until the task is done.
 */
#include <benchmark/benchmark.h>

#include "config/core/config_utils.h"
#include "platform/scene/engine.h"

namespace {

void PreloadShippedTables(benchmark::State& state) {
  for (auto _ : state) {
    Engine engine;
    const Task<> preload = ConfigUtils::PreLoadFirst();
    while (!preload.IsDone()) engine.Frame(1.0 / 60);
    preload.Result();
  }
}
BENCHMARK(PreloadShippedTables)->Unit(benchmark::kMillisecond);

}  // namespace
