/*
 * Measures the data layer at three tasks: writing a save as text, loading and releasing tables,
 * and building and destroying objects from a template. The input is made in memory, by serializing
 * BenchItems or by composing JSON. Tables and templates go into the asset store under a full path
 * and are then asked for by their short name.
 */
#include <benchmark/benchmark.h>

#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/data/stable_list.h"
#include "platform/scene/engine.h"

namespace {

ENUM(BenchRarity, Common, Rare, Epic, Legendary)

struct BenchItem {
  std::string id = "3f2b8c1e-77aa-4d10-9c55-0b1d2e3f4a5b";
  BenchRarity rarity = BenchRarity::Epic;
  int level = 12;
  int64_t obtained = 639'032'112'000'000'000;
  float bonus = 0.15f;
  bool equipped = false;
  std::vector<int> runes{101, 102, 103};
  FIELDS(BenchItem, id, rarity, level, obtained, bonus, equipped, runes)
};

struct BenchItems {
  explicit BenchItems(int count = 0) {
    // Each item keeps its default values, so the amount of text depends on the count alone.
    for (int i = 0; i < count; ++i) items.emplace_back();
  }
  StableList<BenchItem> items;
  FIELDS(BenchItems, items)
};

struct BenchLabel : Component {
  std::string text;
  Vec2 size;
  Ref<Transform> target;
  FIELDS(BenchLabel, text, size, target)
};
REGISTER_COMPONENT(BenchLabel)

void WriteSaveOf1000Items(benchmark::State& state) {
  const BenchItems save(1000);
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(save).Dump());
}
BENCHMARK(WriteSaveOf1000Items)->Unit(benchmark::kMillisecond);

void Load53TablesOf300Rows(benchmark::State& state) {
  const Engine engine;
  Global<AssetStore>().Add("tables/Bench.json", ToJson(BenchItems(300), JsonStyle::Asset).Dump(2));
  for (auto _ : state) {
    // The same table serves 53 times, which makes 53 * 300 = 15,900 rows in an iteration.
    for (int table = 0; table < 53; ++table) {
      Assets::Load<BenchItems>("Bench");
      // Lets go of the table, so that the next load has to do its work again.
      Assets::Release("Bench");
    }
  }
}
BENCHMARK(Load53TablesOf300Rows)->Unit(benchmark::kMillisecond);

void InstantiateAndDestroy200Objects(benchmark::State& state) {
  const Engine engine;
  const Json label = Json::Parse(R"({"BenchLabel": {"text": "Claim", "size": [200, 60], "target": "Object#7"}})");
  Json window;
  for (int i = 0; i < 200; ++i) window["children"].Push(label);
  Global<AssetStore>().Add("templates/Bench.json", window.Dump());
  // No frame runs in this loop to clear up later, so the objects must go at once or they would
  // pile up.
  for (auto _ : state) Instantiate("Bench")->DestroyNow();
}
BENCHMARK(InstantiateAndDestroy200Objects)->Unit(benchmark::kMicrosecond);

}  // namespace
