#pragma once

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// Gives its object back to the pool a while after each time that it is handed out.
class DespawnAfter : public Component {
 public:
  /// Takes the place of the countdown that is running.
  Task<> Despawn(float duration);
  void OverwriteDuration(float duration) { Despawn(duration).Forget(); }

  void OnEnable() override { OverwriteDuration(delay); }

  float delay = 0.5f;
  bool stopParticleSystem = false;
  /// Just before it goes.
  Event<> OnDespawned;
  FIELDS(DespawnAfter, delay, stopParticleSystem)

 private:
  CancelSource _cts;
};
