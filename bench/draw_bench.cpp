/*
 * Measures the renderer on a made-up battlefield of backdrop, ground and randomly placed sprites.
 * One benchmark only records the scene, and the other captures whole pictures at several sizes and
 * sprite counts. Both create the Engine before they build the scene.
 */
#include <benchmark/benchmark.h>

#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/draw/camera.h"
#include "platform/draw/renderer.h"
#include "platform/draw/screen.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/math/random.h"
#include "platform/scene/engine.h"
#include "platform/scene/transform.h"

namespace {

void BuildBattlefield(int sprites) {
  SceneObject::Create("Camera")->AddComponent<Camera>()->GetTransform().SetPosition({0, 10, 0});
  Instantiate("backdrop_dusk");
  Instantiate("terrain_ground");
  const char* names[] = {"effects/star", "effects/glow", "icon:broadsword|gold", "icon:flame|fire"};
  for (int i = 0; i < sprites; ++i) {
    const Ref<SpriteRenderer> sprite = SceneObject::Create("Sprite")->AddComponent<SpriteRenderer>();
    sprite->sprite = Sprite::Get(names[i % 4]);
    // Remainder 1 is the glow, so every fourth sprite is additive and the recording has to cope
    // with mixed blending.
    sprite->blend = i % 4 == 1 ? Blend::Additive : Blend::Normal;
    sprite->GetTransform().SetPosition({Random::Range(-30.0f, 30.0f), Random::Range(0.0f, 26.0f), 0});
    sprite->GetTransform().SetLocalEulerAngles({0, 0, Random::Range(0.0f, 360.0f)});
  }
}

/// What a machine with a GPU does on its processor.
void RecordTwoThousandSprites(benchmark::State& state) {
  const Engine engine;
  BuildBattlefield(2000);
  for (auto _ : state) Global<Renderer>().Record();
  state.counters["draw_calls"] = Global<Renderer>().DrawCalls();
  // Two thousand sprites fit into so few calls only while they are drawn in batches.
  if (Global<Renderer>().DrawCalls() > 10) state.SkipWithError("More than 10 draw calls");
}
BENCHMARK(RecordTwoThousandSprites)->Unit(benchmark::kMillisecond);

void DrawWithoutGpu(benchmark::State& state) {
  const Engine engine;
  // Keeps 16:9 in whole numbers: 720 lines are 1280 wide, and 1080 are 1920.
  Screen::SetSize(state.range(0) * 16 / 9, state.range(0));
  BuildBattlefield(state.range(1));
  Global<Renderer>().Capture();
  for (auto _ : state) Global<Renderer>().Capture();
}
// Two heights by two sprite counts make four cases. The CPU time covers all threads of the
// process, and the real time decides how many iterations run.
BENCHMARK(DrawWithoutGpu)
    ->ArgNames({"lines", "sprites"})
    ->ArgsProduct({{720, 1080}, {300, 2000}})
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
