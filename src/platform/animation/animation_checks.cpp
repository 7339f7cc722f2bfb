/*
 * Loads each listed rig and animator graph and discards the result, so loading itself is the test.
 */
#include "platform/animation/animator_graph.h"
#include "platform/animation/rig.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"

ASSET_CHECK(Animation) {
  check.Each("rigs", [](const std::string& key) { Assets::Load<Rig>(key); });
  check.Each("animators", [](const std::string& key) { Assets::Load<AnimatorGraph>(key); });
}
