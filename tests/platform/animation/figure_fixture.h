/*
 * Gives animation tests a small rig of known numbers and a unit whose figure writes down what it
 * reports. The constructor stores the rig, Spawn builds a unit from it and subscribes to its
 * figure, and Heard takes the record as one line and empties it. A start is noted as + and the
 * clip, an end as - and the clip, an event by its bare name.
 */
#pragma once

#include <gmock/gmock.h>

#include "platform/animation/figure_renderer.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "support/engine_test.h"

/// A stick with one leg, at one pixel to the unit, and a record of all that its figure reports.
class FigureTest : public EngineTest {
 protected:
  // Where no length is given, the last key sets it: wave ends at 0.5 s, through a key without a
  // pose, and hit at 0.4 s. The complete at 0.31 s is an ordinary event of hit, not its end.
  FigureTest() {
    frameSeconds = 0.05;
    Global<AssetStore>().Add("rigs/stick.json", R"({
      "pixelsPerUnit": 1,
      "bones": {
        "root": {}, "foot": {"parent": "root"},
        "thigh": {"parent": "root", "at": [0, -10]}, "shin": {"parent": "thigh", "at": [0, -5], "reaches": "foot"},
        "arm": {"parent": "root", "at": [0, -20]}, "hand": {"parent": "arm", "at": [10, -20]}
      },
      "poses": {"up": {"arm": -90}},
      "clips": {
        "idle": {"loop": true, "length": 0.2, "events": {"breath": 0}},
        "walk": {"loop": true, "length": 1, "mix": 0.2, "keys": [[0, {"root": [8, 0], "arm": 90}]]},
        "wave": {"mix": 0, "keys": [[0, "up"], [0.5]]},
        "hit": {"mix": 0, "keys": [[0, {"arm": 0}], [0.4, "up", "Linear"]],
                "events": {"swing": 0.1, "cancel": 0.3, "complete": 0.31}, "colliders": {"Blade": [0.21, 0.23]}}
      }})");
  }

  /// `more` is laid over the template.
  Figure& Spawn(std::string_view more = "{}") {
    Json json = Json::Parse(R"({"FigureRenderer": {"rig": "rigs/stick"}})");
    json.Merge(Json::Parse(more));
    Global<AssetStore>().Add("templates/Stick.json", json.Dump());
    unit = Instantiate("Stick");
    // The figure lives in the unit's renderer, so the returned reference is good only as long as
    // the unit.
    Figure& figure = unit->GetComponent<FigureRenderer>()->figure;
    figure.started.Subscribe([this](TrackEntry& entry) { heard.push_back("+" + entry.clip.name); });
    figure.completed.Subscribe([this](TrackEntry& entry) { heard.push_back("-" + entry.clip.name); });
    figure.event.Subscribe([this](TrackEntry&, const AnimationEvent& event) { heard.push_back(event.name); });
    return figure;
  }

  /// Since it was last asked.
  std::string Heard() { return fmt::format("{}", fmt::join(std::exchange(heard, {}), " ")); }

  Ref<SceneObject> unit;
  std::vector<std::string> heard;
};
