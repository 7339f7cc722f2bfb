#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

/// A jagged line between two points. It fades and goes back to its pool by itself, in case nobody returns it.
class LightningBolt : public Component {
 public:
  void SetEnds(Vec3 start, Vec3 end);

  void OnEnable() override { Fade(DisableToken()).Forget(); }

 private:
  Task<> Fade(CancelToken token);

  float lifetime = 0.25f;  // seconds
  FIELDS(LightningBolt, lifetime)
};
