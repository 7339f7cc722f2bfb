/*
 * Implements a backward dash, a shock wave that lengthens as it runs, and an attack that covers
 * the ground underfoot. Two components can dash and share the same helpers, but they judge the
 * landing spot differently: one casts a ray and asks the room's bounds, the other consults ground
 * it measured earlier. That measurement, `_bounds`, also places and sizes the wide effect, so it
 * is taken on enabling and again at each landing. Damage is zero wherever the config has not
 * arrived.
 */
#include "ai/enemies/enemy_2106_kit.h"

#include "ai/abilities/bound_helper.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/room_probe.h"
#include "ai/abilities/tuned_hits.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "combat/attributes/agent_attributes.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(Enemy2106DashAction)
REGISTER_COMPONENT(Enemy2106ShootAction)
REGISTER_COMPONENT(Enemy2106WideAttack)

namespace {

constexpr float kGroundReach = 5;

// Facing right at x 10, a distance of 4 gives x 6; facing left it gives 14.
Vec3 Behind(const Character& enemy, float distance) {
  return enemy.MidPosition() + Vec3(-enemy.characterActor->FacingSign() * distance, 0, 0);
}

// Only x and z of the end count, since y comes from the start. From (2, 1) to (12, 5) at speed 20
// he goes to (12, 1) in half a second. A speed of zero or less would give no usable duration, so
// it is logged and he stays. `WasCancelled` absorbs a cancellation, so a caller that must stop
// then has to check the token itself.
Task<> DashLevel(Ref<CharacterActor> actor, Vec3 end, float speed, CancelToken token) {
  if (speed <= 0) co_return Log::Error("{} cannot dash at a speed of {}", actor->Owner().name, speed);
  const Vec3 start = actor->Position();
  co_await MoveAlongCurve(actor, {{end.x, start.y, end.z}, std::abs(end.x - start.x) / speed}, token).WasCancelled();
}

}  // namespace

Vec3 Enemy2106DashAction::GetDashPosition(float dashDistance) const {
  // Half the body's width is taken off so that his back, not his middle, covers the distance: 10
  // with a body 2 wide puts the middle 9 behind.
  return Behind(*_character, dashDistance - _characterActor->DefaultBodySize().x / 2);
}

bool Enemy2106DashAction::CanDash(Vec3 dashPosition) const {
  // Two conditions: a ray straight down from the spot must meet `wallLayer` within 5 units, which
  // rules out pits, and the spot must lie inside the room.
  return Physics2D::Raycast(Vec2(dashPosition), {0, -1}, kGroundReach, wallLayer) &&
         boundsHelper->IsInBounds(dashPosition);
}

Task<> Enemy2106DashAction::Dash(Vec3 endPosition, float dashSpeed, CancelToken token) const {
  // The end may be closer to a wall than he is wide.
  endPosition.x = boundsHelper->LimitedToMapBound(endPosition.x, _characterActor->DefaultBodySize().x / 2).x;
  return DashLevel(_characterActor, endPosition, dashSpeed, token);
}

/// The shock wave, whose hit box grows longer as it runs.
class Enemy2106Projectile : public Enemy2102Projectile {
  void Flip(Vec3 direction) override {
    Enemy2102Projectile::Flip(direction);
    Wave().Flip(direction);
  }

  void StartLaunch() override {
    // Renewing the source ends a growth loop left from an earlier launch, so two never run at
    // once. Disabling the projectile ends it too.
    if (_colliderTransform) ScaleProjectile(_lifeTokenRef.Renew() | DisableToken()).Forget();
  }

  Task<> ScaleProjectile(CancelToken token) {
    while (IsCanScale()) {
      co_await Delay(delayScale, token);
      // The step has the sign of the direction, so a wave to the left goes from -1 to -1.5 and
      // grows just as one to the right does.
      Wave().SetXScale(_colliderTransform->LocalScale().x + scaleFactor * _direction.x);
    }
  }

  // The size is rounded before the comparison. With a maximum of 10, a scale of 9 still grows, but
  // 9.5 rounds to 10 and ends the loop.
  bool IsCanScale() const { return maxScale > std::abs(std::nearbyint(_colliderTransform->LocalScale().x)); }
  ShockWaveCollider Wave() const { return {.ColliderTransform = _colliderTransform, .MinScale = minScale}; }

  Ref<Transform> _colliderTransform;
  float maxScale = 10;
  float minScale = 1;
  float delayScale = 1;      // seconds between steps
  float scaleFactor = 0.5f;  // added at each
  FIELDS(Enemy2106Projectile, Named("colliderTransform", _colliderTransform), maxScale, minScale, delayScale,
         scaleFactor)

  CancelSource _lifeTokenRef;
};
REGISTER_COMPONENT(Enemy2106Projectile)

float Enemy2106ShootAction::ModifyDamage() const {
  return IsTuned(*this, config.get()) ? (1 + config->damageShockWave) * Enemy2102RangedSkill::ModifyDamage() : 0;
}

void Enemy2106WideAttack::OnEnable() {
  // Measured at once, because the dash and the effect read `_bounds` and no landing need have
  // happened yet.
  DetectBounds();
  characterActor->OnGroundedStateEnter.Subscribe(this, &Enemy2106WideAttack::HandleEnterNewGround)
      .Until(DisableToken());
}

void Enemy2106WideAttack::DetectBounds() {
  const RoomProbe room = RoomProbe::From(agent->MidPosition(), {wallLayer, rayCastDistance});
  Vec2 left(RoomProbe::EdgeOfGround(babyAgent->Position(), {-1, 0, 0}, kGroundReach, wallLayer));
  Vec2 right(RoomProbe::EdgeOfGround(babyAgent->Position(), {1, 0, 0}, kGroundReach, wallLayer));
  // A wall nearer than the edge of the ground cuts the stretch short: an edge at x -8 and a wall
  // at -5 give -5.
  if (room.left) left = glm::max(left, room.left.point);
  if (room.right) right = glm::min(right, room.right.point);

  const float width = glm::distance(left, right);
  // The box is twice as high as wide, around the middle of the ground, so that points above the
  // floor still count as inside. Ground from (2, 0) to (8, 0) gives a box 6 wide that reaches from
  // y -6 to 6.
  _bounds = {ToVec3((left + right) / 2.0f), {width, 2 * width, 0}};
}

Task<> Enemy2106WideAttack::Shoot(CancelToken token) {
  const Ref<SceneObject> fx = co_await PoolManager::Spawn(wideFx, {.token = token});
  FxModify(fx->GetTransform());
  if (const auto hitBox = fx->GetComponent<SpineDamageOnTouch>())
    hitBox->SetAgent(agent).SetDamage(GetDamageModified());
}

void Enemy2106WideAttack::FxModify(Transform& fx) const {
  fx.SetPosition({_bounds.center.x, characterActor->Position().y, 0});
  // The effect is one unit wide, so the width of the ground serves directly as its x scale.
  fx.SetLocalScale({_bounds.Max().x - _bounds.Min().x, fx.LocalScale().y, 1});
}

float Enemy2106WideAttack::GetDamageModified() const {
  // An attack of 100 with a bonus of 0.2 gives 120.
  return config ? (1 + config->damageWideAttack) * agent->attributes->GetAttack() : 0;
}

// Unlike the dash ability's version, this takes nothing off for the body's width.
Vec3 Enemy2106WideAttack::GetDashPosition(float dashDistance) const { return Behind(*agent, dashDistance); }

bool Enemy2106WideAttack::CanDash(Vec3 dashPosition) const {
  const bool canDash = StillInBound(dashPosition);
  Log::Info("## CanDash: {0}", canDash);
  return canDash;
}

Task<> Enemy2106WideAttack::Dash(Vec3 endPosition, float dashSpeed, CancelToken token) const {
  // The end is not clamped here, so a caller should ask `CanDash` first.
  return DashLevel(characterActor, endPosition, dashSpeed, token);
}
