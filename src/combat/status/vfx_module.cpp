/*
 * Shows a pooled effect on the bearer for as long as one stack lasts. EnableModule checks the
 * parameters and the bearer, then SpawnDotVfx spawns the effect, waits for the stack's token to be
 * cancelled and gives the effect back to the pool.
 */
#include "combat/status/vfx_module.h"

#include "combat/actors/character.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/draw/particle_system.h"

REGISTER_TYPE(VFXModule)

Task<> VFXModule::EnableModule(ModuleRun run) {
  const auto instance = std::dynamic_pointer_cast<VFXInstance>(run.moduleInstance);
  const Ref<Character> character = run.agent.As<Character>();
  if (run.token.IsCancelled() || !instance || !character) return {};
  // Half the body height: a body of 2 gets the effect at 1.
  return SpawnDotVfx(instance->assetReference, {0, character->BodyHeight() / 2, 0}, character->MyTransform(),
                     run.token);
}

Task<> VFXModule::SpawnDotVfx(AssetRef fxAsset, Vec3 spawnPosition, Ref<Transform> parent, CancelToken tokenCancel) {
  const auto request = co_await PoolManager::CreateSpawnRequest(fxAsset)
                           .SetPosition(spawnPosition)
                           .SetParent(parent)
                           .SetCancellationToken(tokenCancel)
                           .CallRequest();
  // A token cancelled during the spawn ends here too, with nothing to give back.
  if (!request.IsSuccess()) {
    Log::Warning("VFXModule: VFX spawning was canceled. Failed to spawn vfx dot with messages: \n{}",
                 request.ErrorMessages);
    co_return;
  }
  const Rental fx(request.Result);
  co_await WaitUntil([tokenCancel] { return tokenCancel.IsCancelled(); });
  // The rental may have run out during the wait, and then there is nothing left to despawn.
  if (fx) DespawnFx(*fx.Get());
}

void VFXModule::StopParticles(const SceneObject& fx) {
  for (const Ref<ParticleSystem>& particles : fx.GetComponentsInChildren<ParticleSystem>()) {
    if (particles->IsPlaying()) particles->Stop();
  }
}

void VFXModule::DespawnFx(SceneObject& fx) {
  StopParticles(fx);
  // Detach before the return, so that the pooled object no longer hangs on the character.
  fx.GetTransform().SetParent(nullptr);
  PoolManager::Despawn(Ref(&fx));
}
