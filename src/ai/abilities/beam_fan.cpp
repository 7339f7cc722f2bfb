/*
 * Spawns lines around a pivot one after another, waiting for one before asking for the next, and
 * works out evenly spread angles for them.
 */
#include "ai/abilities/beam_fan.h"

#include "combat/actors/base_enemy.h"
#include "platform/core/log.h"

Task<std::vector<Ref<SceneObject>>> SpawnFan(Ref<BaseEnemy> owner, AssetRef line, Ref<Transform> pivot,
                                             std::vector<float> angles, CancelToken token) {
  std::vector<Ref<SceneObject>> lines;
  for (const float angle : angles) {
    try {
      lines.push_back(
          co_await owner->SpawnOwned(line, {.rotation = RotationZ(angle), .parent = pivot, .token = token}));
    } catch (const Cancelled&) {
      // Cancellation must stop the whole fan, so it is kept apart from the failures that cost a
      // single line.
      throw;
    } catch (...) {
      Log::Exception("SpawnFan");
    }
  }
  co_return lines;
}

std::vector<float> EvenAngles(int count) {
  std::vector<float> angles;
  // A count of 4 gives 0, 90, 180 and 270. A count of 0 gives an empty list, without dividing.
  for (int i = 0; i < count; ++i) angles.push_back(360.0f / static_cast<float>(count) * static_cast<float>(i));
  return angles;
}
