#pragma once

#include <optional>

#include "platform/core/cancel.h"
#include "platform/core/ref.h"
#include "platform/math/vector.h"

class Transform;

/// Where a pooled object goes and how it is fetched. Position and rotation are local to the parent.
struct SpawnOptions {
  static constexpr int prePoolCount = 5;

  Vec3 position{0};
  Quat rotation{1, 0, 0, 0};
  std::optional<Vec3> scale;
  Ref<Transform> parent;
  bool worldPositionStays = false;
  /// How many instances a pool adds when it has none left.
  int extraCapacity = prePoolCount;
  /// Exempts the objects from the clean-up between rooms. Only the call that creates the pool decides this.
  bool isPersistent = false;
  CancelToken token;
};
