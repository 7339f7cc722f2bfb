#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/math/curve.h"
#include "platform/scene/component.h"

struct Damage;

/// Slows the whole game for a moment and lets it speed up again. It subscribes to nothing by itself.
class SlowMotionManager : public Component {
 public:
  void DoSlowMotion() { inSlowMotion = true; }
  /// Asks for one if the hit has killed an enemy.
  void OnEnemyGetDamage(const Damage& damage);

  void OnFrame() override;

  Curve slowMotionCurve = Curve::EaseInOut();  // the time scale, from start to end
  float slowMotionLength = 2;                  // both in real seconds
  float frequency = 2;                         // the least time between two starts
  FIELDS(SlowMotionManager, slowMotionCurve, slowMotionLength, frequency)

 private:
  Task<> Run();

  double lastSlowMotionTime = 0;
  bool inSlowMotion = false;  // asked for, or running
  Task<> running;
};
