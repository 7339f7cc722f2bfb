/*
 * Measures two small costs of the core: a frame over ten thousand components whose tasks are all
 * asleep, and an event published to a single subscriber.
 */
#include <benchmark/benchmark.h>

#include "platform/core/bus.h"
#include "platform/scene/component.h"
#include "platform/scene/engine.h"

namespace {

struct Sleeper : Component {
  void OnStart() override { Sleep().Forget(); }
  Task<> Sleep() { co_await Delay(1e9f, DestroyToken()); }
};

void FrameWithIdleComponentsAndSleepingTasks(benchmark::State& state) {
  Engine engine;
  for (int i = 0; i < 10'000; ++i) SceneObject::Create("Sleeper")->AddComponent<Sleeper>();
  // An untimed frame first, so that starting the components does not count.
  engine.Frame(1.0 / 60);
  for (auto _ : state) engine.Frame(1.0 / 60);
}
BENCHMARK(FrameWithIdleComponentsAndSleepingTasks)->Unit(benchmark::kMicrosecond);

void PublishToOneSubscriber(benchmark::State& state) {
  struct Hit {
    int amount;
  };
  const Engine engine;
  Object owner;
  int64_t total = 0;
  Bus::Subscribe<Hit>(&owner, [&](const Hit& hit) { total += hit.amount; });
  for (auto _ : state) Bus::Publish(Hit{1});
  // Makes the sum observable, so that the compiler cannot drop the handler's work.
  benchmark::DoNotOptimize(total);
}
BENCHMARK(PublishToOneSubscriber);

}  // namespace
