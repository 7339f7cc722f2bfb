#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BoxCollider2D;

/// The root of an arena: where the two heroes start, and how far the camera may look.
class ArenaMapConfiguration : public Component {
 public:
  Ref<Transform> playerSpawnPoint;
  Ref<Transform> opponentSpawnPoint;
  Ref<BoxCollider2D> mapBound;
  FIELDS(ArenaMapConfiguration, playerSpawnPoint, opponentSpawnPoint, mapBound)
};
