/*
 * Flies a pooled shot along a fixed line and ends it on a touch or near its end point. SetSource
 * arms the touches and Initialize starts the movement; each sets its own flag, so a shot can be
 * armed while it still hangs in place. Every physics step of the flight sets the velocity and then
 * tests for arrival. All these endings meet in OnComplete, which clears both flags before the
 * object goes back to its pool.
 */
#include "ai/abilities/straight_missile.h"

#include "combat/actors/character.h"
#include "foundation/helpers/tags.h"
#include "foundation/layers.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "platform/math/geometry.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_COMPONENT(StraightMissile)

Ref<Character> TouchedHero(const Collider2D& collider) {
  const Ref<Character> hero = HeroOf(collider);
  if (!hero && collider.Owner().tag == Tags::Player) Debug::LogError("We tried to get Character but it doesn't exist.");
  return hero;
}

Damage EnemyHitAtFeet(float value, const Ref<IAgent>& source, const Ref<IAgent>& target) {
  Damage hit = EnemyHit(value, source, target);
  hit.ImpactPosition = target->MyTransform()->Position();
  return hit;
}

void StraightMissile::SetSource(const Ref<IAgent>& source) {
  _source = source.As<Character>();
  _isInit = true;
}

void StraightMissile::Initialize(float damageAmount, Vec3 start, Vec3 end, float speed) {
  _totalDamage = damageAmount;
  // The difference is normalised in 3D before z is dropped, so both points need the same z for
  // full speed: from (0,0,0) to (3,0,4) gives (0.6, 0), and a speed of 10 flies at 6.
  _direction = Vec2(Math::Normalized(end - start));
  _endPos = end;
  _speed = speed;
  _isLaunch = true;
  GetTransform().SetPosition(start);
  rb2D->gravityScale = 0;
}

void StraightMissile::ActiveHitbox(bool isActive) { GetComponent<Collider2D>()->SetEnabled(isActive); }

Vec2 StraightMissile::Position() const { return rb2D->Position(); }

Vec3 StraightMissile::ImpactPosition() const { return GetTransform().Position(); }

void StraightMissile::OnPhysicsStep() {
  if (!_isLaunch) return;
  rb2D->velocity = _direction * _speed;
  if (HasArrived()) OnComplete();
}

// Having passed the point counts too: a fast shot can step right over it.
bool StraightMissile::HasArrived() const {
  // The dot product is the way still to go along the line, whatever the sideways offset. With the
  // end at x = 10, direction (1, 0) and a distance of 0.5, x = 9.6 leaves 0.4 and ends it.
  return arrivalDistance > 0 && glm::dot(Vec2(_endPos) - Position(), _direction) < arrivalDistance;
}

void StraightMissile::HandleOnTouch(Collider2D& other) {
  if (!_isInit) return;
  if (other.Owner().tag == Tags::Player) {
    const Ref<Character> hero = TouchedHero(other);
    if (hero) Hit(hero);
    // A body tagged as the player's that yields no character ends even a piercing shot.
    if (!hero || !pierces) OnComplete();
  } else if (endsAtWall && other.Owner().Layer() == Layers::Wall) {
    OnComplete();
  }
}

void StraightMissile::Hit(const Ref<Character>& hero) { hero->vitals->TakeDamage(ConfigDamageData(hero)); }

Damage StraightMissile::ConfigDamageData(Ref<Character> target) const {
  return EnemyHitAtFeet(_totalDamage, _source, target);
}

void StraightMissile::OnComplete() {
  // Its hit may have set off something that has cleared it away already.
  if (!IsAlive() || !Owner().IsActive()) return;
  // Taken before the despawn, so that the effect does not depend on where the object is
  // afterwards.
  const Vec3 impact = ImpactPosition();
  _isLaunch = _isInit = false;
  DespawnProjectile();
  if (ShowsImpact()) PoolManager::Spawn(ImpactVFX, {.position = impact, .token = DestroyToken()}).Forget();
}
