#pragma once

#include <algorithm>
#include <vector>

#include "platform/scene/scene_object.h"

/// Pooled effects that their maker may want to take back early. One that has left by itself is not touched again.
class OwnedEffects {
 public:
  void Add(const Ref<SceneObject>& effect);
  void DespawnAll();
  bool IsEmpty() const {
    return std::ranges::none_of(effects, [](const Rental& use) { return static_cast<bool>(use); });
  }

 private:
  std::vector<Rental> effects;
};
