/*
 * Measures the cost of animated figures twice: recorded for drawing amid two thousand sprites, and
 * merely updated while nothing records them. Both benchmarks create their Engine first and then
 * fill the scene through the same helpers. Besides its time, each checks a property of the result,
 * the number of draw calls or the absence of posing, and reports an error when it does not hold.
 */
#include <benchmark/benchmark.h>

#include "platform/animation/figure_renderer.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/draw/camera.h"
#include "platform/draw/renderer.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/math/random.h"
#include "platform/scene/engine.h"
#include "platform/scene/transform.h"

namespace {

template <class T>
Ref<T> Scatter() {
  const Ref<T> drawable = SceneObject::Create("Scattered")->AddComponent<T>();
  drawable->sortingLayer = SortingLayer::Units;
  drawable->sortingOrder = Random::Range(0, 100);
  drawable->GetTransform().SetPosition({Random::Range(-28.0f, 28.0f), Random::Range(-15.0f, 12.0f), 0});
  return drawable;
}

std::vector<Ref<FigureRenderer>> HundredFigures() {
  std::vector<Ref<FigureRenderer>> units;
  for (int i = 0; i < 100; ++i) {
    Figure& figure = units.emplace_back(Scatter<FigureRenderer>())->figure;
    figure.SetRig(Assets::Load<Rig>(i % 2 == 0 ? "rigs/hero_sword" : "rigs/brute"));
    // The two remainders mix rigs and animations: 0 is a hero_sword that attacks, 2 a hero_sword
    // that moves, 3 a brute that attacks.
    figure.SetAnimation(0, i % 3 == 0 ? "attack_0" : "move", true);
    // Different advances keep the figures from all showing the same moment.
    figure.Update(Random::Range(0.0f, 1.0f));
  }
  return units;
}

void RecordHundredFiguresAmongTwoThousandSprites(benchmark::State& state) {
  Engine engine;
  SceneObject::Create("Camera")->AddComponent<Camera>();
  HundredFigures();
  for (int i = 0; i < 2000; ++i) Scatter<SpriteRenderer>()->sprite = Sprite::Get("effects/star");
  // What only the first recording has to set up is paid for here, outside the timed loop.
  Global<Renderer>().Record();
  int drawCalls = 0;
  for (auto _ : state) {
    engine.Frame(1.0 / 60);
    Global<Renderer>().Record();
    drawCalls = std::max(drawCalls, Global<Renderer>().DrawCalls());
  }
  state.counters["draw_calls"] = drawCalls;
  if (drawCalls > 10) state.SkipWithError("More than 10 draw calls");
}
BENCHMARK(RecordHundredFiguresAmongTwoThousandSprites)->Unit(benchmark::kMillisecond);

void FrameWithHundredFiguresThatNobodySees(benchmark::State& state) {
  Engine engine;
  const auto units = HundredFigures();
  for (auto _ : state) engine.Frame(1.0 / 60);
  // Looked at after the loop: neither the update in the setup nor the timed frames may have raised
  // the count.
  if (units.front()->figure.TimesPosed() > 0) state.SkipWithError("A figure was posed");
}
BENCHMARK(FrameWithHundredFiguresThatNobodySees)->Unit(benchmark::kMicrosecond);

}  // namespace
