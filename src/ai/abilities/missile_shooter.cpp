/*
 * Works out where a shot starts, where it points and where it ends, and passes this to a missile
 * together with its source and damage.
 */
#include "ai/abilities/missile_shooter.h"

#include "ai/abilities/straight_missile.h"
#include "combat/actors/character.h"
#include "movement/body/character_actor.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

// For an actor facing left and an aim of (-1, 1), the angle of 45 degrees becomes a turn of -45.
Quat TiltOfShot(const CharacterActor& actor, Vec3 aim) {
  const float tilt = Math::Angle(Vec2(actor.Forward()), Vec2(aim));
  return RotationZ(aim.x < 0 ? -tilt : tilt);
}

Vec3 MissileShooter::Muzzle() const { return startPosition->Position(); }

Vec3 MissileShooter::AimAt(Vec3 target) const { return Math::Normalized(target - Muzzle()); }

Vec3 MissileShooter::ScaleFacing(Vec3 target) const { return {target.x > GetTransform().Position().x ? -1 : 1, 1, 1}; }

// The aim must have length 1, as AimAt returns it, because the end of an unobstructed shot is the
// aim times the distance.
void MissileShooter::Launch(StraightMissile& missile, Vec3 aim, float attackFactor) const {
  const Vec3 muzzle = Muzzle();
  const RaycastHit2D wall = Physics2D::Raycast(muzzle, aim, distance, wallMask);
  missile.SetSource(agent);
  missile.Initialize(attackFactor * agent->attributes->GetAttack(), muzzle,
                     wall ? ToVec3(wall.point) : muzzle + aim * distance, shootSpeed);
}
