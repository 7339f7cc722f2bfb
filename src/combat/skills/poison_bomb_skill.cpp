/*
 * Throws a bomb that bursts on touch, hurts those around it and leaves a poison cloud for a while.
 * Activate spawns the bomb, hands it damage and thrower, and launches it; from then on the bomb
 * acts alone. OnPhysicsStep pushes it until the flight test passes, and OnTouch sets off the
 * explosion and retires the bomb. The cloud has its own rental and timer, and is removed early if
 * the thrower revives.
 */
#include "combat/skills/poison_bomb_skill.h"

#include "combat/actors/hero.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/projectiles/ballistics.h"
#include "combat/status/clouds.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/combat_messages.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_TYPE(Hero1Skill)
REGISTER_COMPONENT(Hero1BulletSkill)

Task<> Hero1Skill::Activate(Ref<IAgent> originator, Ref<IAgent>, CancelToken cancellation) {
  constexpr float kHandHeight = 0.75f;
  const Ref<Hero> hero = originator.As<Hero>();
  const Vec3 feet = hero->GetTransform().Position();
  const Vec3 target = feet + hero->characterActor->Forward() * distance;
  // Measured from the feet: a hero 2 units tall throws from 1.5 units up.
  const Vec3 hand = feet + Vec3(0, kHandHeight * hero->BodyHeight(), 0);
  const auto bomb =
      co_await SkillProjectile::Spawn<Hero1BulletSkill>(bulletPrefab, hand, cancellation | hero->DestroyToken());

  Damage fumes = SkillDamage(hero);
  fumes.BonusDamage = bonusDamage / Hero::Percent;
  bomb->SetDamageData(hero, explodeRadius, SkillDamage(hero), fumes, poisonCloudExpireTime, interval);
  bomb->SetBulletData(hero);
  // Comes last because it arms the bomb, and a touch needs the thrower and the damage already set.
  bomb->Launch(hand, target, launchAngle);
  // The skill counts as finished once the bomb is thrown, not when it bursts.
  Bus::Publish(OnFinishActiveSkill{hero});
}

void Hero1BulletSkill::OnBind() {
  SkillProjectile::OnBind();
  if (!rb) rb = GetComponent<Rigidbody2D>();
}

void Hero1BulletSkill::SetDamageData(const Ref<IAgent>& originator, float explodeRadius, const Damage& damage,
                                     const Damage& damageWithoutMastery, float poisonCloudExpireTime, float interval) {
  _hero = originator.As<Hero>();
  _explodeRadius = explodeRadius;
  _damage = damage;
  _damageWithoutMastery = damageWithoutMastery;
  _poisonCloudExpireTime = poisonCloudExpireTime;
  _interval = interval;
  direction.x = _hero->characterActor->FacingSign();
  // A bomb that is set up again must stop listening to its earlier thrower, whose revival would
  // otherwise remove the new cloud.
  revival.Dispose();
  revival = _hero->vitals->OnRevived.Subscribe(this, &Hero1BulletSkill::OnOriginReviced);
}

void Hero1BulletSkill::SetBulletData(Ref<Hero> myHero) {
  _hero = std::move(myHero);
  MirrorLikeHero();
}

void Hero1BulletSkill::Launch(Vec3 launchPoint, Vec3 targetPoint, float launchAngle) {
  _startPoint = launchPoint;
  _targetPoint = targetPoint;
  _launchAngle = launchAngle;
  outOfReach = false;
  _startLaunch = true;
  GetTransform().SetPosition(launchPoint);
  // OnComplete switched this off, so a bomb that is launched again needs it back on.
  rb->simulated = true;
  Arm();
}

Vec3 Hero1BulletSkill::LaunchVelocity() {
  using namespace BallisticsCalculator;
  switch (projectileMode) {
    case ProjectileMode::VelocityByAngle:
      return VelocityByAngle(_startPoint, _targetPoint, _launchAngle);
    case ProjectileMode::AnglesBySpeed: {
      float low = 0, high = 0;
      // Only the yes or no matters here, as the angles found are not used. The throw itself is
      // level: at speed 30, facing left, the velocity is (-30, 0, 0).
      outOfReach = !AnglesBySpeed(_startPoint, _targetPoint, speed, low, high);
      return !outOfReach || ElevationalReach(_startPoint, 0, speed, low) > 0 ? speed * direction : Vec3(0);
    }
  }
  throw std::out_of_range("projectileMode");
}

void Hero1BulletSkill::OnPhysicsStep() {
  if (!_startLaunch) return;
  // Must run before the flight test, since it may set outOfReach, which picks the test's mode.
  const Vec3 velocity = LaunchVelocity();
  // Set anew at each step until the test passes; after that the body flies on under gravity. With
  // a factor of 2 and a gravity scale of 4 the arc keeps its shape and takes half the time.
  rb->velocity = Vec2(velocity) * speedFactor;
  float timeOfFlight = 0;
  _startLaunch = !BallisticsCalculator::FlightTest(
      _startPoint, _targetPoint, velocity, outOfReach ? FlightTestMode::VerticalB : FlightTestMode::Both, timeOfFlight);
}

void Hero1BulletSkill::OnTouch(Collider2D& other) {
  const int layer = other.Layer();
  const bool isSolid = layer == Layers::GroundEnemy || layer == Layers::AirEnemy || layer == Layers::Wall;
  // Any other layer lets the bomb fly on.
  if (!isSolid && layer != _hero->TargetLayer) return;
  Explosion(other).Forget();
  OnComplete(delayComplete);
}

Task<> Hero1BulletSkill::Explosion(Ref<Collider2D> collider) {
  // Read once, so that the damage, the effect and the later cloud share one spot even though the
  // cloud's spawn is awaited.
  const Vec3 center = GetTransform().Position();
  SoundFXWrapper::PlaySFXHero0001_Explode();
  FXWrapper::ShowVFXImpactActive0001(center);
  // The cap counts colliders, not victims.
  for (const Ref<Collider2D>& found : Physics2D::OverlapCircle(center, _explodeRadius, scanMask, kMostVictims)) {
    if (const Ref<Character> victim = VictimOf(*found)) Hit(*victim);
  }
  OnExplode(collider);

  _poisonCloud = Rental(co_await PoolManager::Spawn(poisonCloudPrefab, {.position = center, .token = DestroyToken()}));
  _poisonCloud->GetComponent<PoisonCloud>()->SetPoisonCloudData(_hero, _damageWithoutMastery.Value, _interval);
  RemovePoison(_poisonCloud, _poisonCloudExpireTime);
}

void Hero1BulletSkill::OnComplete(float delay) {
  // Stops the bomb where it burst and keeps it from touching anything more during the delay.
  rb->simulated = false;
  Complete(delay);
}

void Hero1BulletSkill::RemovePoison(const Rental& cloud, float delayTime) {
  if (delayTime <= 0) return PoolManager::Despawn(cloud);
  // Tied to the cloud's own token, so a cloud that was removed early also drops its timer. The
  // rental is captured by value, because the caller's field may hold another cloud by then.
  CallAfter(delayTime, cloud.Token(), [cloud] { PoolManager::Despawn(cloud); });
}
