#pragma once

#include <vector>

#include "platform/scene/scene_object.h"

/// Pooled effects that their maker may want to take back early. One that has left by itself is not touched again.
class OwnedEffects {
 public:
  void Add(const Ref<SceneObject>& effect);
  void DespawnAll();

 private:
  std::vector<Rental> effects;
};
