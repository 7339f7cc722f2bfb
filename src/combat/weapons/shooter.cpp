/*
 * Aims with a laser line and fires pooled projectiles horizontally. StartAim shows the laser and
 * waits but does not fire; Shoot is a separate call. Both record lastAttackTime when they
 * complete, and ForceStop, which also runs when the agent is killed, records it too and removes
 * the laser.
 */
#include "combat/weapons/shooter.h"

#include "combat/actors/character.h"
#include "combat/projectiles/projectile.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/line_renderer.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(Shooter)

void Shooter::OnBind() {
  if (!characterActor) characterActor = GetComponentInParent<CharacterActor>();
  if (!Agent) Agent = GetComponentInParent<Character>();
}

// A corpse lies for a while, and must not go on threatening.
void Shooter::OnEnable() { Agent->vitals->OnKilled.Subscribe(this, &Shooter::ForceStop).Until(DisableToken()); }

Task<> Shooter::StartAim(Vec3 target, CancelToken token) {
  // Marks the aim as running in the same step as the test, so a second call during an aim returns
  // at once.
  if (std::exchange(isAiming, true)) co_return;
  token = token | DestroyToken();
  const bool cancelled =
      co_await ArmAtTarget(target, token).WasCancelled() || co_await Delay(aimTime, token).WasCancelled();
  // Cleared after a cancelled aim too, or no later aim could start.
  isAiming = false;
  if (!cancelled) lastAttackTime = Clock::Time();
}

Task<> Shooter::ArmAtTarget(Vec3, CancelToken token) {
  token = token | DisableToken();
  const Rental shown(co_await PoolManager::Spawn("aim_laser", {.token = token}));
  // Returns an earlier laser before its handle is overwritten; the new one is stored so that
  // ForceStop can reach it.
  HideLaser();
  laser = shown;
  const Vec2 muzzle(startPosition->Position());
  const Vec2 ahead(characterActor->Forward().x < 0 ? -1 : 1, 0);
  const RaycastHit2D wall = Physics2D::Raycast(muzzle, ahead, distance, wallMask);
  // Stops at the wall if the ray meets one. From x = 2 facing left with distance 10, a free line
  // ends at -8.
  shown->GetComponent<LineRenderer>()->SetEnds(muzzle, wall ? wall.point : muzzle + ahead * distance);
  co_await Delay(aimTime, token);
  PoolManager::Despawn(shown);
}

Task<> Shooter::Shoot(Vec3 target, CancelToken token) {
  const Ref<SceneObject> bullet = co_await PoolManager::Spawn(bulletPrefab, {.position = startPosition->Position(),
                                                                             .rotation = characterActor->Rotation(),
                                                                             .scale = Vec3(1),
                                                                             .token = token | DestroyToken()});
  // Read again after the spawn, as the shooter may have moved meanwhile.
  const Vec3 muzzle = startPosition->Position();
  const float side = target.x > characterActor->Position().x ? 1 : -1;
  const Ref<Projectile> projectile = bullet->GetComponent<Projectile>();
  projectile->SetSource(Agent);
  // Only the target's side matters, not its height: from a muzzle at x = 3 with distance 10, a
  // target to the left gives an end at -7, level with the muzzle.
  projectile->Init(muzzle, {muzzle.x + side * distance, muzzle.y, 0}, shootSpeed, 1);
  lastAttackTime = Clock::Time();
}

void Shooter::ForceStop() {
  isAiming = false;
  lastAttackTime = Clock::Time();
  HideLaser();
}

// Empties the field first, so a repeated call does not hand back the same laser twice.
void Shooter::HideLaser() { PoolManager::Despawn(std::exchange(laser, {})); }
