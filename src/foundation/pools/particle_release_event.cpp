#include "foundation/pools/particle_release_event.h"

#include <utility>

#include "platform/draw/particle_system.h"

REGISTER_COMPONENT(ParticleReleaseEvent)

void ParticleReleaseEvent::OnBind() {
  if (!particle) particle = GetComponent<ParticleSystem>();
}

void ParticleReleaseEvent::OnLateFrame() {
  const bool alive = particle->HasLife();
  if (std::exchange(_isAliveAtLastFrame, alive) && !alive) Dispatched();
}
