#pragma once

#include <vector>

#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/scene/scene_object.h"

class BaseEnemy;

/// Warning lines or beams that spread from a pivot, each at its angle in degrees from the pivot's right. They belong to
/// the enemy. One that fails to appear is logged and left out.
Task<std::vector<Ref<SceneObject>>> SpawnFan(Ref<BaseEnemy> owner, AssetRef line, Ref<Transform> pivot,
                                             std::vector<float> angles, CancelToken token);

/// So many angles, evenly round a full turn.
std::vector<float> EvenAngles(int count);
