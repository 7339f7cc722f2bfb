/*
 * These skills work out places, move the boss along curves and bring their hits to the hero.
 * Horizontal places are kept inside the room by LimitedToMapBound, and dash, jump and slam run
 * through MoveTo. Strips, ice and the boss's own hitboxes hurt through HurtOnTouch, whereas a
 * dagger carries its damage with it and deals it on its own touch. What comes from the pool is
 * bound to its rental, and what belongs to the boss to his life.
 */
#include "ai/bosses/boss_3012/boss_3012_skills.h"

#include <fmt/format.h>

#include "ai/abilities/curve_move.h"
#include "ai/abilities/straight_missile.h"
#include "ai/abilities/tuned_hits.h"
#include "combat/actors/character.h"
#include "combat/weapons/damage_on_touch.h"
#include "foundation/helpers/tags.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/math/geometry.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_COMPONENT(Enemy3012Hitbox)
REGISTER_COMPONENT(Enemy3012Dash)
REGISTER_COMPONENT(Enemy3016Dash)
REGISTER_COMPONENT(Enemy3012Jump)
REGISTER_COMPONENT(Enemy3012Slam)
REGISTER_COMPONENT(Enemy3012Teleport)
REGISTER_COMPONENT(Enemy3012DraggerProjectile)
REGISTER_COMPONENT(Enemy3012ThrowDragger)
REGISTER_COMPONENT(Enemy3012Melee)

Vec3 Enemy3012SkillBase::LimitedToMapBound(float xAxis) const {
  // Half his width is kept off each wall: a body 2 wide in a room from -20 to 20 may stand from
  // -19 to 19.
  const float half = _characterActor->DefaultBodySize().x / 2;
  // In a room narrower than he is, the upper limit would fall below the lower, for which
  // std::clamp is undefined. The max makes them equal instead.
  return EnemyActionBase::LimitedToMapBound(
      std::clamp(xAxis, _mapBound.Min().x + half, std::max(_mapBound.Max().x - half, _mapBound.Min().x + half)));
}

Vec3 Enemy3012SkillBase::LimitedToMapBound(float xAxis, float yAxis) const {
  return EnemyActionBase::LimitedToMapBound(LimitedToMapBound(xAxis).x, yAxis);
}

Task<> Enemy3012SkillBase::MoveTo(Vec3 end, float duration, CancelToken token) const {
  return MoveAlongCurve(_characterActor, {.end = end, .duration = duration}, std::move(token));
}

// `until` has to end with the use of the hitbox: the rental for a pooled one, the owner's
// destruction for a fixed one. Otherwise a reused hitbox would gather subscriptions and strike
// several times for one touch.
void Enemy3012SkillBase::HurtOnTouch(const SceneObject& hitBox, float Enemy3012Config::* bonus,
                                     const CancelToken& until) {
  const auto hurt = [this, bonus](Collider2D& other) {
    const Ref<Character> hero = HeroOf(other);
    // The tuning is checked at the touch and before the bonus is read from it, so an untuned boss
    // does no harm.
    if (hero && IsTuned(*this, config.get())) StrikeWith(1 + (*config).*bonus, _character, hero);
  };
  // Inactive children count, because a hitbox may still be switched off when this subscribes.
  const Ref<DamageOnTouch> touch = hitBox.GetComponentInChildren<DamageOnTouch>(Inactive::Include);
  if (touch) touch->OnTriggerEnter().Subscribe(this, hurt).Until(until);
}

float Enemy3012SkillBase::DamageWith(float Enemy3012Config::* bonus) const {
  // A bonus of 0.5 on an attack of 40 gives 60. Without tuning it is 0.
  return IsTuned(*this, config.get()) ? (1 + (*config).*bonus) * _character->attributes->GetAttack() : 0;
}

float Enemy3012SkillBase::FacingSign() const { return _characterActor->FacingSign(); }

Vec3 Enemy3012Dash::CalculateEndpoint(Vec3 targetPosition, float extraDistance) const {
  return LimitedToMapBound(targetPosition.x + extraDistance * FacingSign());
}

Task<> Enemy3012Dash::Dash(Vec3 endPoint, float dashDuration, CancelToken cancelToken) const {
  return MoveTo(endPoint, dashDuration, std::move(cancelToken));
}

Task<Ref<SceneObject>> Enemy3012Dash::SpawnStrip(AssetRef strip, Vec3 start, Vec3 end, CancelToken token) const {
  const float length = glm::distance(start, end);
  // Without a track there is nothing to stretch, so the caller gets null and must test for it.
  if (length <= 0) co_return nullptr;
  // Centred between the ends and stretched by the length: from 2 to 14 it lies at 8 with a scale
  // of 12. It lies on the floor whatever the height of the ends.
  co_return co_await PoolManager::Spawn(
      strip, {.position = {(start.x + end.x) / 2, FloorY(), 0}, .scale = Vec3(length, 1, 1), .token = token});
}

Task<> Enemy3012Dash::ActivateHitbox(Vec3 previousPosition, Vec3 presentPosition, CancelToken cancellationToken) {
  const Ref<SceneObject> cut = co_await SpawnStrip(hitboxVFX, previousPosition, presentPosition, cancellationToken);
  if (cut) HurtOnTouch(*cut, &Enemy3012Config::groundPoundStrikeDamage, cut->RentalToken());
}

Task<> Enemy3012Dash::SpawnWarningVFX(Vec3 previousPosition, Vec3 presentPosition, CancelToken cancelToken) const {
  co_await SpawnStrip(warningVFX, previousPosition, presentPosition, cancelToken);
}

Vec3 Enemy3012Jump::CalculateEndPointPosition(Vec3 targetPosition, bool isInRanged, float jumpHeight,
                                              float distanceToTarget) const {
  // Within range he keeps his own x. Otherwise he comes out short of the hero: facing right, with
  // a hero at 20 and a distance of 10, at 10.
  const float x = isInRanged ? _characterActor->Position().x : targetPosition.x - distanceToTarget * FacingSign();
  // The height is added after the limit, so the limit doesn't cut it down.
  return LimitedToMapBound(x) + Vec3(0, jumpHeight, 0);
}

Task<> Enemy3012Jump::Jump(Vec3 endPoint, float duration, CancelToken cancelToken) const {
  return MoveTo(endPoint, duration, std::move(cancelToken));
}

void Enemy3012Slam::OnStart() {
  Enemy3012SkillBase::OnStart();
  // This hitbox is part of him and not rented, so one subscription serves every slam.
  HurtOnTouch(damageOnTouch->Owner(), &Enemy3012Config::groundPoundStrikeDamage, DestroyToken());
}

Task<> Enemy3012Slam::Slam(float slamDuration, CancelToken cancelToken) const {
  const Vec3 end(_characterActor->Position().x, FloorY(), 0);
  co_await MoveTo(end, slamDuration, cancelToken);
  // Comes after the fall, so a slam that is cancelled on its way down leaves no effect.
  PoolManager::Spawn(slamVFX, {.position = end, .token = cancelToken}).Forget();
}

Vec3 Enemy3012Teleport::CalculateTeleportPosition(Vec3 targetPosition, Vec3 distanceToTarget) const {
  // With a distance of 7, a hero at -8 on the left brings him to -1, and one at 8 on the right to
  // 1. The height is taken from the floor and not from the hero.
  const float side = IsOnLeftSide(targetPosition) ? 1 : -1;
  return LimitedToMapBound(targetPosition.x + side * distanceToTarget.x, FloorY() + distanceToTarget.y);
}

bool Enemy3012Teleport::IsOverThresholdDistance(Vec3 targetPosition, float thresholdDistance) const {
  const Vec3 corner = IsOnLeftSide(targetPosition) ? _mapBound.Min() : _mapBound.Max();
  const float distance = glm::distance(targetPosition, corner);
  Debug::Log(fmt::format("Distance to wall: {}", distance));
  return distance >= thresholdDistance;
}

void Enemy3012Teleport::Teleport(Vec3 teleportPosition) const { _characterActor->Teleport(teleportPosition); }

void Enemy3012DraggerProjectile::Initialized(const Bounds& mapBound, const Ref<Character>& source, float totalDamage,
                                             float speed, float impactDamage) {
  _mapBound = mapBound;
  _source = source;
  _totalDamage = totalDamage;
  _speed = speed;
  _impactDamage = impactDamage;
  _isInit = true;
  // A pooled dagger may still be marked as released from its last flight. Cleared here, it waits
  // for StartRelease.
  _isRelease = false;
}

bool Enemy3012DraggerProjectile::IsOutOffBound() const {
  const Vec3 here = GetTransform().Position(), min = _mapBound.Min(), max = _mapBound.Max();
  // Each axis has its own switch. The top isn't tested, so a dagger may rise above the room.
  return (isCheckVertical && here.y <= min.y) || (isCheckHorizontal && (here.x <= min.x || here.x >= max.x));
}

void Enemy3012DraggerProjectile::OnPhysicsStep() {
  if (!_isRelease) return;
  // Set anew in each step, so the flight follows the dagger's rotation.
  rb2D->velocity = Vec2(GetTransform().Right()) * _speed;
  if (!IsOutOffBound()) return;
  // A dagger that carries a blast uses the effect for the room's edge, and one without it the
  // plain impact. Each has its own switch.
  _impactDamage > 0 ? SpawnImpact(isUseOutBoundImpactVFX, impactOutBoundVFX) : SpawnImpact(isUsingImpactVFX, impactVFX);
  Completed();
}

void Enemy3012DraggerProjectile::HandleOnTouch(Collider2D& other) {
  if (!_isInit || other.Owner().tag != Tags::Player) return;
  // The tag alone doesn't make a hit. If no hero is found, the dagger still ends below, but
  // without impact or damage.
  if (const Ref<Character> hero = TouchedHero(other)) {
    SpawnImpact(isUsingImpactVFX, impactVFX);
    hero->vitals->TakeDamage(ConfigDamageData(hero));
  }
  // The damage above can set off other handlers, so the dagger is completed just if it is still
  // there and active.
  if (IsAlive() && Owner().IsActive()) Completed();
}

void Enemy3012DraggerProjectile::SpawnImpact(bool isUsed, const AssetRef& effect) const {
  if (!isUsed) return;
  // Everything comes in as a parameter, which the coroutine keeps in its frame. Captures would
  // belong to the lambda, which is gone when SpawnImpact returns, while the spawn may still be
  // under way.
  const auto spawn = [](AssetRef key, Vec3 place, Ref<Character> source, float damage) -> Task<> {
    const Ref<SceneObject> impact = co_await PoolManager::Spawn(key, {.position = place});
    const Ref<BoxCollider2D> box = impact->GetComponent<BoxCollider2D>();
    if (!box) co_return;
    // Set both ways, as a pooled impact may come back from a use with the other setting.
    box->SetEnabled(damage > 0);
    const auto hurt = [source, damage](Collider2D& other) {
      const Ref<Character> hero = TouchedHero(other);
      if (hero) hero->vitals->TakeDamage(EnemyHit(damage, source, hero));
    };
    Physics2D::TouchesOf(*impact).OnTriggerEnter.Subscribe(hurt).Until(impact->RentalToken());
    const auto despawn = [burst = Rental(impact)] { PoolManager::Despawn(burst); };
    // The blast goes when its thrower is killed. The rental's token ends this with the blast, so
    // his later death doesn't reach a new use of the same object.
    source->vitals->OnKilled.Subscribe(despawn).Until(impact->RentalToken());
  };
  spawn(effect, GetTransform().Position(), _source, _impactDamage).Forget();
}

Task<> Enemy3012ThrowDragger::Throw(float angle, float speed, float damage, float impactDamage,
                                    CancelToken token) const {
  const Ref<SceneObject> dagger = co_await PoolManager::Spawn(
      draggerAsset, {.position = _character->MidPosition(), .rotation = RotationZ(angle), .token = token});
  const auto projectile = dagger->GetComponent<Enemy3012DraggerProjectile>();
  if (!projectile) co_return;
  // Has to come before StartRelease, since it clears the release.
  projectile->Initialized(_mapBound, _character, damage, speed, impactDamage);
  projectile->StartRelease();
}

Task<> Enemy3012ThrowDragger::ThrowDragger(float draggerSpeed, CancelToken cancelToken) const {
  // Level, to the side he faces, and with an impact damage of 0, so its impact hurts nobody.
  return Throw(_characterActor->IsFacingRight() ? 0 : 180, draggerSpeed,
               DamageWith(&Enemy3012Config::throwingDraggerDamage), 0, std::move(cancelToken));
}

Task<> Enemy3012ThrowDragger::ThrowDragger(float angle, float draggerSpeed, CancelToken cancelToken) const {
  const float attack = _character->attributes->GetAttack();
  // Without the double's tuning this is 0, and the dagger has no blast.
  const float explosion = OfDouble() ? (1 + OfDouble()->daggerExplosionDamage) * attack : 0;
  return Throw(angle, draggerSpeed, DamageWith(&Enemy3012Config::throwingDraggerDamage), explosion,
               std::move(cancelToken));
}

Task<> Enemy3012ThrowDragger::ThrowDagger(float angle, float speed, CancelToken cancelToken) const {
  const float attack = _character->attributes->GetAttack();
  const float damage = OfDouble() ? (1 + OfDouble()->fiveDaggerDamage) * attack : 0;
  // Mirrored about the vertical when he faces right: 160 becomes 20, with the same rise on the
  // other side.
  return Throw(_characterActor->IsFacingRight() ? 180 - angle : angle, speed, damage, 0, std::move(cancelToken));
}

void Enemy3012ThrowDragger::Aim(float angle) const {
  if (aim) aim->SetRotation(RotationZ(angle));
}

void Enemy3012Melee::OnStart() {
  Enemy3012SkillBase::OnStart();
  HurtOnTouch(damageOnTouch->Owner(), &Enemy3012Config::flameStrikeDamage, DestroyToken());
}

Task<> Enemy3012Melee::Move(float moveDuration, float moveStep, CancelToken cancellation) {
  // Taken once, so a turn during the step changes neither its end nor the side of the ice.
  const float ahead = FacingSign();
  // Used for its effect at each step of the curve. It returns false, so it doesn't end the move
  // early.
  const auto takeIceAlong = [this, ahead](float) {
    // Empty until SpawnVFX has its ice, which may be in the middle of the step.
    if (_iceBerg) {
      const Vec3 beside(_characterActor->Position().x + extraDistance * ahead, FloorY(), 0);
      _iceBerg->GetTransform().SetPosition(LimitedToMapBound(beside));
    }
    return false;
  };
  co_await MoveAlongCurve(_characterActor,
                          {.end = LimitedToMapBound(_characterActor->Position().x + moveStep * ahead),
                           .duration = moveDuration,
                           .endsEarly = takeIceAlong},
                          cancellation);
  // Lets go of the ice where it stands, so that the next step doesn't drag it along.
  _iceBerg = {};
}

Task<> Enemy3012Melee::SpawnVFX(CancelToken cancelToken) {
  const float ahead = FacingSign();
  const Vec3 place = LimitedToMapBound(_characterActor->Position().x + extraDistance * ahead);
  // The sign in the scale mirrors the ice to the side he faces.
  const Ref<SceneObject> ice =
      co_await PoolManager::Spawn(iceBergVFX, {.position = place, .scale = Vec3(ahead, 1, 1), .token = cancelToken});
  // From here on a Move that is under way carries the ice with it.
  _iceBerg = Rental(ice);
  HurtOnTouch(*ice, &Enemy3012Config::flameStrikeDamage, ice->RentalToken());
}
