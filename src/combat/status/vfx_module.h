/*
 * Declares the module that shows an effect on a status's bearer until its stack goes.
 */
#pragma once

#include "combat/status/status_module.h"
#include "platform/math/vector.h"

class SceneObject;
class Transform;

/// Hangs an effect on the middle of a character.
class VFXModule : public Module {
 public:
  Task<> EnableModule(ModuleRun run) override;
  // Must name the type that EnableModule casts to, since with other parameters it shows nothing.
  AttachModuleInstanceAttribute AttachModuleInstance() const override { return {&typeid(VFXInstance)}; }

 private:
  static Task<> SpawnDotVfx(AssetRef fxAsset, Vec3 spawnPosition, Ref<Transform> parent, CancelToken tokenCancel);
  static void StopParticles(const SceneObject& fx);
  static void DespawnFx(SceneObject& fx);
};
