#pragma once

#include "foundation/pools/release_event.h"
#include "platform/data/fields.h"

class ParticleSystem;

/// Raised in the frame in which a particle system, with those below it, runs out.
class ParticleReleaseEvent : public Component, public IReleaseEvent {
 public:
  void OnBind() override;
  void OnLateFrame() override;

 private:
  Ref<ParticleSystem> particle;
  bool _isAliveAtLastFrame = false;
  FIELDS(ParticleReleaseEvent, particle)
};
