/*
 * Measures what the interface costs per frame and per window. One benchmark scrolls a list of
 * recycled cells, one runs frames over a window that nobody touches, and one opens and destroys a
 * window. The engine and canvas are set up before the timed loop, so the loop times frames,
 * recording or instantiation but not the setup.
 */
#include <benchmark/benchmark.h>

#include "platform/assets/asset_store.h"
#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/core/global.h"
#include "platform/draw/renderer.h"
#include "platform/scene/engine.h"
#include "platform/ui/canvas.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "platform/ui/recycling_list.h"

namespace {

constexpr double kFrame = 1.0 / 60;

struct BenchRows : Component, IListDelegate {
  int GetNumberOfCells(RecyclingList&) override { return count; }
  float GetCellViewSize(RecyclingList&, int) override { return 110; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int index) override {
    const Ref<ListCell> cell = list->GetCellView("BenchRow");
    cell->GetComponentInChildren<Label>()->SetText(fmt::format("Row {:05}", index));
    co_return cell;
  }

  int count = 0;
};

Transform& NewCanvas() { return SceneObject::Create("Canvas")->AddComponent<Canvas>()->GetTransform(); }

/// A frame and its triangles, while the middle of the list moves up and down at 2,400 units a second.
void ScrollList(benchmark::State& state) {
  Engine engine;
  // The key must match the "BenchRow" that GetCellView asks the list for, and it has to be there
  // before ReloadData.
  Global<AssetStore>().Add("templates/BenchRow.json", R"({"style": "strip", "children": [
      {"style": "heading"}, {"style": "button small", "text": "Claim", "anchor": "right"}]})");
  const Ref<SceneObject> object =
      Instantiate(TemplateNode::Parse(Json::Object({{"style", "list"}}), "List"), {.parent = NewCanvas()});
  const Ref<RecyclingList> list = object->GetComponent<RecyclingList>();
  const Ref<BenchRows> rows = object->AddComponent<BenchRows>();
  rows->count = static_cast<int>(state.range(0));
  list->SetDelegate(rows);
  list->ReloadData(0.5f);

  // Half of the 1,200 units of travel, so the swing is centred on the position that ReloadData
  // chose.
  const float start = list->ScrollPosition() - 600;
  float travel = 0;
  for (auto _ : state) {
    // At 40 units a frame the offset goes 40, 80 and so on up to 1200, then back: a travel of 1240
    // gives 1160.
    list->SetScrollPosition(start + Math::PingPong(travel += 40, 1200));
    engine.Frame(kFrame);
    Global<Renderer>().Record();
  }
  // Comparing this between 20 and 10,000 rows shows whether the number of cells depends on the
  // length of the list.
  state.counters["cells"] = list->content->GetTransform().ChildCount();
}
BENCHMARK(ScrollList)->ArgName("rows")->Arg(20)->Arg(10'000)->Unit(benchmark::kMicrosecond);

void UnchangedWindow(benchmark::State& state) {
  Engine engine;
  Instantiate("ShowcaseMenu", NewCanvas());
  // Half a second of game time lets the new window settle, so that its first layouts stay out of
  // the count below.
  for (int i = 0; i < 30; ++i) engine.Frame(kFrame);
  Global<Renderer>().Record();

  const int64_t before = UiLayout::WorkDone().Total();
  for (auto _ : state) {
    engine.Frame(kFrame);
    Global<Renderer>().Record();
  }
  state.counters["layout_work"] = UiLayout::WorkDone().Total() - before;
  state.counters["draw_calls"] = Global<Renderer>().DrawCalls();
  // A single unit of layout work inside the loop is enough to fail the benchmark.
  if (UiLayout::WorkDone().Total() != before) state.SkipWithError("An unchanged window was laid out again");
}
BENCHMARK(UnchangedWindow)->Unit(benchmark::kMicrosecond);

void OpenWindow(benchmark::State& state) {
  Engine engine;
  Transform& canvas = NewCanvas();
  for (auto _ : state) {
    const Ref<SceneObject> window = Instantiate("ShowcaseMenu", canvas);
    Global<Renderer>().Record();
    // Destroying it within the iteration keeps windows from piling up on the canvas. Its cost is
    // part of the measured time.
    window->DestroyNow();
  }
}
BENCHMARK(OpenWindow)->Unit(benchmark::kMillisecond);

}  // namespace
