/*
 * Sets up and steers missiles confined to a box. Setting one up stores its source, bounds,
 * direction, speed and damage but does not start it; a separate launch call does that. The beam
 * and the bullet end by leaving the box, while the wheel uses the same box as a track and picks a
 * new direction whenever it nears a corner. Subscriptions and waits are bound to the rental, so a
 * pooled missile carries none into its next use.
 */
#include "ai/enemies/room_missiles.h"

#include "combat/actors/character.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(EnemyBeam)
REGISTER_COMPONENT(EnemyBullet)
REGISTER_COMPONENT(EnemyProjectile)

namespace {

// Also keeps a beam that runs along the very floor from being rounded out of the room.
constexpr float kBoundsTolerance = 0.01f;

// With a floor at y 0, a point at -0.005 still counts as inside and one at -0.02 does not.
bool IsOutside(const Bounds& bounds, Vec2 point) { return !bounds.ToRect().Expanded(kBoundsTolerance).Contains(point); }

}  // namespace

void RoomMissile::Aim(const Ref<Character>& source, const Bounds& mapBounds, Vec2 direction, float speed,
                      float totalDamage) {
  SetSource(source);
  _mapBounds = mapBounds;
  _direction = direction;
  _speed = speed;
  _totalDamage = totalDamage;
}

void EnemyBeam::Initialized(const Ref<Character>& source, const Bounds& mapBounds, Vec2 direction, float speed,
                            float totalDamage) {
  Aim(source, mapBounds, direction, speed, totalDamage);
  // Replaces the piercing that `RoomMissile` switches on in its constructor, so with the default
  // `despawnHitTarget` a beam does not pierce.
  pierces = !despawnHitTarget;
}

bool EnemyBeam::HasArrived() const { return IsOutside(_mapBounds, Position()); }

void EnemyBullet::Initialized(const Ref<Character>& source, const Bounds& bounds, Vec2 direction, float damageAmount,
                              float speed) {
  Aim(source, bounds, direction, speed, damageAmount);
  // Minus infinity makes the first hit pass any cooldown, and clears the time left by the bullet's
  // previous use.
  lastDealTime = -std::numeric_limits<double>::infinity();
  source->vitals->OnKilled.Subscribe(this, &EnemyBullet::DespawnProjectile).Until(RentalToken());
}

bool EnemyBullet::HasArrived() const { return isDestroyOutBounds && IsOutside(_mapBounds, Position()); }

void EnemyBullet::Hit(const Ref<Character>& hero) {
  const double now = TimeOn(TimeKind::Unscaled);
  // The cooldown applies only to bullets that hear of lasting touches. At 0.5, a hit at 10.0
  // blocks one at 10.3 and allows one at 10.5. A refused touch leaves `lastDealTime` alone;
  // otherwise constant contact would put the next hit off for good.
  if (collisionType == CollisionType::Stay && now - lastDealTime < coolDown) return;
  lastDealTime = now;
  RoomMissile::Hit(hero);
}

void EnemyProjectile::Initialized(const Ref<Character>& source, const Bounds& mapBounds, Vec2 direction, float speed,
                                  float totalDamage) {
  Aim(source, mapBounds, direction, speed, totalDamage);
  source->vitals->OnKilled.Subscribe(this, &EnemyProjectile::OnComplete).Until(RentalToken());
  _isClockWiseDirection = direction.x > 0;
  // Needs the bounds from `Aim`. The given direction is reduced to plain right or left, and an x
  // of 0 counts as left.
  HeadFor({_isClockWiseDirection ? 1 : -1, 0}, GetTransform().Position());
}

// Only the coordinate along the direction comes from the box; the other is kept from `from`, so
// the path stays straight. In a box reaching 15 to each side of (0, 0), going right from (3, 4)
// ends at (15, 4).
void EnemyProjectile::HeadFor(Vec2 direction, Vec2 from) {
  _direction = direction;
  const Vec2 edge = Vec2(_mapBounds.center) + direction * Vec2(_mapBounds.Extents());
  _endPos = direction.x != 0 ? Vec3(edge.x, from.y, 0) : Vec3(from.x, edge.y, 0);
}

// The quarter of the box that the wheel is in tells which corner it has reached. Clockwise, the
// upper right sends it down and the lower right then sends it left. The last return takes the
// upper left and also points exactly on a centre line.
Vec2 EnemyProjectile::NextDirection() const {
  constexpr Vec2 kUp(0, 1), kDown(0, -1), kLeft(-1, 0), kRight(1, 0);
  const Vec2 at = Position() - Vec2(_mapBounds.center);
  if (at.x > 0 && at.y > 0) return _isClockWiseDirection ? kDown : kLeft;
  if (at.x > 0 && at.y < 0) return _isClockWiseDirection ? kLeft : kUp;
  if (at.x < 0 && at.y < 0) return _isClockWiseDirection ? kUp : kRight;
  return _isClockWiseDirection ? kRight : kDown;
}

void EnemyProjectile::OnPhysicsStep() {
  // Having passed the corner counts too: a fast wheel can step right over it.
  if (_isLaunch && glm::dot(Vec2(_endPos) - Position(), _direction) <= thresholdDistance) {
    HeadFor(NextDirection(), Position());
  }
  // Runs after the turn, so this step already finds the new direction.
  RoomMissile::OnPhysicsStep();
}

Task<> EnemyProjectile::DespawnAfter(float delayTime) {
  // If the wheel goes back to the pool sooner, say because its shooter died, the wait is cancelled
  // and does not end the object's next use.
  co_await Delay(delayTime, RentalToken());
  OnComplete();
}
