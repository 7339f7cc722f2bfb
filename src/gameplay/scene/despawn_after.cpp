/*
 * Waits, optionally stops the particles, tells the listeners and then returns the object to its
 * pool.
 */
#include "gameplay/scene/despawn_after.h"

#include "foundation/pools/pool_manager.h"
#include "platform/core/wait.h"
#include "platform/draw/particle_system.h"

REGISTER_COMPONENT(DespawnAfter)

Task<> DespawnAfter::Despawn(float duration) {
  // Renewing the source cancels the earlier wait, so only the latest countdown gets past this
  // line.
  co_await Delay(duration, _cts.Renew() | DestroyToken());
  if (stopParticleSystem) {
    for (const Ref<ParticleSystem>& particles : GetComponentsInChildren<ParticleSystem>()) particles->Stop();
  }
  OnDespawned();
  // A listener may have destroyed the object just now.
  if (IsAlive()) PoolManager::Despawn(Owner());
}
