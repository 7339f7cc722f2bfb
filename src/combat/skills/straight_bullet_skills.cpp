/*
 * Fires bullets that fly straight and act on the first character they meet. Activate works out the
 * damage, waits for the skill's own Fire, and then announces the end. Fire spawns each bullet from
 * the pool, hands it its data and launches it, in that order, because Launch arms the collider.
 * From then on OnFrame moves the bullet until a touch or the spent range leads to OnComplete,
 * while DoDamage decides what each kind does to its victim.
 */
#include "combat/skills/straight_bullet_skills.h"

#include "combat/actors/hero.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/status/chain_lightning_applier.h"
#include "combat/status/character_status_applier.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/combat_messages.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

REGISTER_TYPE(Hero2Skill)
REGISTER_TYPE(Hero3Skill)
REGISTER_TYPE(Hero4Skill)
REGISTER_COMPONENT(Hero2BulletSkill)
REGISTER_COMPONENT(Hero3BulletSkill)
REGISTER_COMPONENT(Hero4BulletSkill)

void StraightSkillBullet::SetBulletData(Ref<Hero> myHero, float mySpeed, const Damage& myDamage, Vec3 direction) {
  _hero = std::move(myHero);
  _speed = mySpeed;
  _damage = myDamage;
  _direction = direction;
  GetTransform().SetEulerAngles({0, 0, Math::AngleOf(direction)});
}

void StraightSkillBullet::Launch(Vec3 launchPoint) {
  GetTransform().SetPosition(launchPoint);
  // A pooled bullet still holds the distance of its last flight. Arming comes last, so that it can
  // touch nothing before it is in place.
  travelled = 0;
  Arm();
}

void StraightSkillBullet::OnFrame() {
  if (_isCompleted) return;
  const float step = _speed * Clock::DeltaTime();
  GetTransform().Translate(_direction * step);
  travelled += step;
  // The flight ends at 50 - 1 = 49 units, so a bullet at speed 20 lasts about 2.45 seconds.
  if (travelled >= MAX_DISTANCE - TOLERANCE) OnComplete();
}

void StraightSkillBullet::OnTouch(Collider2D& other) {
  const Ref<Character> victim = VictimOf(other);
  // Colliders without a character, such as walls, do not stop the bullet.
  if (!victim) return;
  DoDamage(*victim);
  // The bullet is spent even when DoDamage refuses the victim, as it may for a shield.
  OnComplete();
}

void StraightSkillBullet::OnComplete() {
  if (ImpactVFX)
    PoolManager::Spawn(ImpactVFX, {.position = GetTransform().Position(), .token = DestroyToken()}).Forget();
  Complete(delayComplete);
}

bool StraightSkillBullet::IsUnshielded(const Character& enemy) const {
  // The shield is judged from where the hero stands now, not from the bullet's place.
  return enemy.CanTakeDamageWithShield(_hero->GetTransform().Position());
}

void Hero2BulletSkill::SetBulletData(Ref<Hero> myHero, float mySpeed, const Damage& myDamage, float explosionRadius) {
  // The hero is copied and not moved here, since Forward is read from it in the same call and the
  // order of evaluating arguments is not fixed.
  StraightSkillBullet::SetBulletData(myHero, mySpeed, myDamage, myHero->characterActor->Forward());
  _explosionRadius = explosionRadius;
  // Mirrored and not turned, so that its flames still rise.
  GetTransform().SetEulerAngles(Vec3(0));
  MirrorLikeHero();
}

void Hero2BulletSkill::DoDamage(Character& enemy) {
  Hit(enemy);
  Explode();
}

void Hero2BulletSkill::Explode() {
  const Vec3 center = GetTransform().Position();
  SoundFXWrapper::PlaySFXHero0002_Explode();
  FXWrapper::ShowVFXExplosion0002(center);
  // The limit counts colliders, not characters, so one with several colliders can fill more than
  // one of the 10 places.
  for (const Ref<Collider2D>& found : Physics2D::OverlapCircle(center, _explosionRadius, {}, kMostVictims)) {
    const Ref<Character> victim = VictimOf(*found);
    // Unlike the direct hit, the fire respects shields.
    if (!victim || !IsUnshielded(*victim) || !victim->statusApplier) continue;
    victim->statusApplier->ApplyFireStatusEffect(_hero, StatusDataIds::FireStatus);
  }
}

void Hero3BulletSkill::DoDamage(Character& enemy) {
  if (enemy.vitals->IsDead || !IsUnshielded(enemy)) return;
  Hit(enemy);
  if (enemy.statusApplier) enemy.statusApplier->ApplyColdStatusEffect(_hero, StatusDataIds::SlowStatus);
}

void Hero3BulletSkill::OnComplete() {
  StraightSkillBullet::OnComplete();
  SoundFXWrapper::PlaySFXHero0003_Explode();
}

void Hero4BulletSkill::DoDamage(Character& enemy) {
  if (!IsUnshielded(enemy)) return;
  Hit(enemy);
  // The chain outlasts this call and is not awaited, so it is tied to the victim's life and not to
  // the bullet's.
  const CancelToken life = enemy.vitals->DeadCancellationTokenRef();
  ChainLightningApplier::ApplyChainLightningStatusEffect(_hero, enemy, false, false, life).Forget();
}

void Hero4BulletSkill::OnComplete() {
  StraightSkillBullet::OnComplete();
  SoundFXWrapper::PlaySFXHero0004_Explode();
}

Task<> StraightBulletSkill::Activate(Ref<IAgent> originator, Ref<IAgent>, CancelToken cancellation) {
  const Ref<Hero> hero = originator.As<Hero>();
  if (!hero) co_return;
  // Either token can stop the firing. The message below goes out only if Fire returns normally,
  // not if it throws.
  co_await Fire(hero, SkillDamage(hero), cancellation | hero->DestroyToken());
  Bus::Publish(OnFinishActiveSkill{hero});
}

Task<> StraightBulletSkill::FireOne(Ref<Hero> hero, Damage damage, Vec3 from, Vec3 direction, CancelToken token) {
  const auto bullet = co_await SkillProjectile::Spawn<StraightSkillBullet>(bulletPrefab, from, token);
  bullet->SetBulletData(hero, projectileSpeed, damage, direction);
  bullet->Launch(from);
}

Vec3 StraightBulletSkill::Muzzle(const Hero& hero) {
  constexpr float kAhead = 3;
  return hero.MidPosition() + hero.characterActor->Forward() * kAhead;
}

Task<> Hero2Skill::Fire(Ref<Hero> hero, Damage damage, CancelToken token) {
  // Read before the wait for the pool, so that a hero who moves meanwhile does not shift the
  // muzzle.
  const Vec3 from = Muzzle(*hero);
  const auto bullet = co_await SkillProjectile::Spawn<Hero2BulletSkill>(bulletPrefab, from, token);
  bullet->SetBulletData(hero, projectileSpeed, damage, explosionRadius);
  bullet->Launch(from);
}

Task<> Hero3Skill::Fire(Ref<Hero> hero, Damage damage, CancelToken token) {
  const Vec3 from = Muzzle(*hero);
  const Vec3 ahead = hero->characterActor->Forward();
  for (int i = 0; i < bulletCount; ++i) {
    // Centres the fan on the hero's facing: 3 bullets at 15 degrees turn by -15, 0 and 15, and 4
    // at 10 degrees by -15, -5, 5 and 15. Halving as a float is what keeps even counts symmetric.
    const float turn = bulletAngle * (static_cast<float>(i) - static_cast<float>(bulletCount - 1) / 2);
    co_await FireOne(hero, damage, from, EulerDegrees({0, 0, turn}) * ahead, token);
  }
}

Task<> Hero4Skill::Fire(Ref<Hero> hero, Damage damage, CancelToken token) {
  const Vec3 from = hero->MidPosition();
  const Vec3 ahead = hero->characterActor->Forward();
  for (int i = 0; i < bulletCount; ++i) {
    co_await FireOne(hero, damage, from, ahead, token);
    // The wait also follows the last bolt, so 3 bolts at 200 milliseconds hold back the end of the
    // skill by at least 0.6 seconds.
    co_await Delay(static_cast<float>(timeOffset) / 1000, token);
  }
}
