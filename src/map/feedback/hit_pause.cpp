/*
 * Turns hits into short holds of the clock. `PauseFor` picks the length, or 0 for a hit that gives
 * none. `OnDamage` drops those, and until `restsUntil` it lets through only a pause longer than
 * the last.
 */
#include "map/feedback/hit_pause.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/clock_hold.h"
#include "platform/draw/camera.h"

REGISTER_COMPONENT(HitPause)

namespace {

constexpr float kShakeSeconds = 0.8f;

}  // namespace

void HitPause::OnEnable() { Bus::Subscribe<Damage>(this, &HitPause::OnDamage).Until(DisableToken()); }

void HitPause::OnDamage(const Damage& hit) {
  const float pause = PauseFor(hit);
  if (pause == 0 || (pause <= lastPause && Clock::UnscaledTime() < restsUntil)) return;
  Clock::HoldFor(pause);
  if (Camera* camera = Camera::Main(); camera && pause == bossKill) camera->Shake(bossShake, kShakeSeconds);
  lastPause = pause;
  // After a blow of 0.034 seconds the rest ends 0.334 seconds later. Until then another blow is
  // dropped, while a critical one of 0.05 passes and starts a new rest.
  restsUntil = Clock::UnscaledTime() + pause + rest;
}

float HitPause::PauseFor(const Damage& hit) const {
  // The boss's death is checked before the filters below, which would drop damage over time.
  const Ref<BaseEnemy> enemy = hit.Target.As<BaseEnemy>();
  // Whatever felled him, poison too.
  if (enemy && enemy->vitals->IsDead && HasFlag(enemy->enemyType, EnemyType::Boss)) return bossKill;
  if (hit.Value <= 0 || hit.IsDOT || hit.IsDodge || hit.BlockDamage) return 0;
  if (hit.Target.As<Hero>()) return hurt;
  if (!enemy) return 0;
  const SourceDamageType source = hit.SourceDamage.sourceType;
  if (source != SourceDamageType::Weapon && source != SourceDamageType::ActiveSkill) return 0;
  if (enemy->vitals->IsDead) return kill;
  return hit.CanCirt ? critical : blow;
}
