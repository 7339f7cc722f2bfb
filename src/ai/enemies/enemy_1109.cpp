// The lantern hag sends out a wisp that dips, arcs over the hero, lingers and dives at him.

#include "ai/abilities/enemy_action_base.h"
#include "ai/abilities/super_armor.h"
#include "ai/actions/shoot_on_event_action.h"
#include "combat/actors/base_enemy.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "combat/projectiles/bezier_trajectory.h"
#include "foundation/pools/pool_manager.h"
#include "movement/animation/animation_handler.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

/// The wisp. It flies its route by itself, whatever becomes of the hag, and its `SpineDamageOnTouch` hurts.
class Enemy1109Projectile : public Component {
 public:
  /// `distanceToGround` is the first stop: ahead of the wisp, and above the owner's feet.
  void Initialized(const Character& owner, Ref<Character> target, Vec2 distanceToGround, float travelSpeed,
                   float delayAfterPhase) {
    if (const auto touch = GetComponent<SpineDamageOnTouch>()) {
      SubscribeOnce(touch->OnDamageTarget, this, &Enemy1109Projectile::Despawn);
    }
    const float direction = owner.characterActor->FacingSign();
    const Vec3 firstStop(Position().x + distanceToGround.x * direction,
                         owner.characterActor->Position().y + distanceToGround.y, 0);
    ExecutePhase(firstStop, distanceToGround.y / 2 - 1, std::move(target), travelSpeed, delayAfterPhase).Forget();
  }

  void Despawn() {
    if (IsAlive()) PoolManager::Despawn(Ref(&Owner()));
  }

 private:
  static Vec2 CalculateBezierPoint(float t, Vec2 p0, Vec2 p1, Vec2 p2) {
    return (1 - t) * (1 - t) * p0 + 2 * t * (1 - t) * p1 + t * t * p2;
  }

  Vec2 Position() const { return Vec2(GetTransform().Position()); }
  void MoveTo(Vec2 point) { GetTransform().SetPosition(ToVec3(point)); }

  // Going back to the pool, for whatever reason, ends the route.
  Task<> ExecutePhase(Vec3 firstStop, float firstArc, Ref<Character> target, float travelSpeed, float delayAfterPhase) {
    constexpr float kDiveArc = -10;
    const CancelToken token = RentalToken();
    co_await Swoop(firstStop, travelSpeed, firstArc, token);
    co_await Delay(delayAfterPhase, token);
    if (!target) co_return Despawn();
    const Vec3 lastSeen = target->MidPosition();
    co_await ExecutePhase2(lastSeen, token);
    if (!target) co_return Despawn();
    co_await TrackingPlayer(target->MidPosition(), token);
    co_await Delay(delayAfterPhase, token);
    co_await Swoop(target ? target->MidPosition() : lastSeen, travelSpeed, kDiveArc, token);
    Despawn();
  }

  Task<> Swoop(Vec3 end, float travelSpeed, float height, CancelToken token) {
    co_await BezierTrajectoryExtension::MoveAsyncBezierCurve(
        GetTransform(), GetTransform().Position(), end, travelSpeed, height, LinearInterpolatesType::Vector3, token);
    token.ThrowIfCancelled();
  }

  /// The high arc, which slows to half its pace towards the end.
  Task<> ExecutePhase2(Vec2 end, CancelToken token) {
    constexpr float kSlowFrom = 0.7f;
    const Vec2 start = Position(), control = (start + end) / 2.0f + Vec2(0, curveHeight);
    const float length = glm::distance(start, end);
    for (float t = 0; t < 1 && length > 0;) {
      const float slow = Math::Clamp01((t - kSlowFrom) / (1 - kSlowFrom));
      t += Clock::DeltaTime() * speed * (1 - slow / 2) / length;
      MoveTo(CalculateBezierPoint(std::min(t, 1.0f), start, control, end));
      co_await NextFrame(token);
    }
  }

  /// The first part of a dipping curve to where the hero is now.
  Task<> TrackingPlayer(Vec2 end, CancelToken token) {
    constexpr float kFollow = 0.7f;  // of the way to the curve, each frame
    const Vec2 start = Position(), control = (start + end) / 2.0f - Vec2(0, heightTracking);
    for (float timer = 0; timer < trackingDuration && timer <= timeBreak; timer += Clock::DeltaTime()) {
      MoveTo(Math::Lerp(Position(), CalculateBezierPoint(timer / trackingDuration, start, control, end), kFollow));
      co_await NextFrame(token);
    }
  }

  float curveHeight = 15;
  float speed = 40;  // of the high arc, along its chord
  float trackingDuration = 1;
  float timeBreak = 0.5f;  // when tracking breaks off
  float heightTracking = 8;
  FIELDS(Enemy1109Projectile, curveHeight, speed, trackingDuration, timeBreak, heightTracking)
};
REGISTER_COMPONENT(Enemy1109Projectile)

class Enemy1109Shoot : public EnemyActionBase {
 public:
  void SetActionParams(Vec2 distanceToGround, float travelSpeed) {
    _distanceToGround = distanceToGround;
    _travelSpeed = travelSpeed;
  }

  /// The token only guards the spawn.
  Task<> ShootProjectile(Ref<Character> target, float delayAfterPhase, CancelToken tokenCancel) {
    if (!target) co_return;
    const auto spawned = co_await PoolManager::CreateSpawnRequest(projectileFx)
                             .SetPosition(projectileSpawnPoint->Position())
                             .SetCancellationToken(tokenCancel)
                             .CallRequest();
    if (!spawned.IsSuccess()) co_return;
    const auto touch = spawned.Result->GetComponent<SpineDamageOnTouch>();
    const auto wisp = spawned.Result->GetComponent<Enemy1109Projectile>();
    if (!_character || !touch || !wisp) co_return PoolManager::Despawn(spawned.Result);
    touch->SetAgent(_character).SetDamage(_character->attributes->GetAttack());
    wisp->Initialized(*_character, target, _distanceToGround, _travelSpeed, delayAfterPhase);
  }

 private:
  AssetRef projectileFx;
  Ref<Transform> projectileSpawnPoint;
  FIELDS(Enemy1109Shoot, projectileFx, projectileSpawnPoint)

  Vec2 _distanceToGround{0};
  float _travelSpeed = 0;
};
REGISTER_COMPONENT(Enemy1109Shoot)

/// Casts under super armour. It hears "shoot" and flinches even while it is not the current action.
class AI1109ShootAction : public ShootOnEventAction {
 public:
  static constexpr float DEFAULT_DELAY_AFTER_PHASE = 10;
  static constexpr float DEFAULT_TRAVEL_SPEED = 20;

  void OnInitialized() override {
    ShootOnEventAction::OnInitialized();
    FindInBranch(_enemy1109Shoot);
    if (!armor) armor.emplace(_baseEnemy);
    SubscribeOnce(shootAnimationHandler->OnShoot, this, &AI1109ShootAction::HandleShootEvent);
  }

  void OnStart() override {
    ShootOnEventAction::OnStart();
    whileRunning.Clear();
    SubscribeOnce(_baseEnemy->OnGetHurt, this, &AI1109ShootAction::HandleTakeDamaged);
  }

  void OnFinish() override {
    ShootOnEventAction::OnFinish();
    if (armor) ActivateSuperArmor(false);
  }

 private:
  void BeginCharge(CancelToken) override {
    ActivateSuperArmor(true);
    _enemy1109Shoot->SetActionParams(distance, travelSpeed);
  }

  void HandleShootEvent() {
    FacingTarget();
    ActivateSuperArmor(false);
    _enemy1109Shoot->ShootProjectile(_target, delayAfterPhase, TokenHandler().Token()).Forget();
  }

  void HandleTakeDamaged() {
    TokenHandler().CancelTaskPending();
    ActivateSuperArmor(false);
  }

  void ActivateSuperArmor(bool on) const { armor->Activate(on); }

  float delayAfterPhase = DEFAULT_DELAY_AFTER_PHASE;  // each of the wisp's two pauses
  float travelSpeed = DEFAULT_TRAVEL_SPEED;
  Vec2 distance{0};  // to the wisp's first stop
  FIELDS(AI1109ShootAction, delayAfterPhase, travelSpeed, distance)

  Ref<Enemy1109Shoot> _enemy1109Shoot;
  std::optional<SuperArmor> armor;
};
REGISTER_TYPE(AI1109ShootAction)
