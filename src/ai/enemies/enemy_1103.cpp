// The two watchers, 1103 and 1113, draw a line at the hero and then burn along it, through any wall.

#include "ai/abilities/owned_effects.h"
#include "ai/abilities/straight_missile.h"
#include "ai/actions/attack_actions.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/draw/line_renderer.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

/// The warning line and the beam. Both templates carry a `LineRenderer`, and the beam's removes itself.
class Enemy1103RangedShot : public EnemyRangedShotBase {
 public:
  // A flag left over from earlier use would make StartAim return at once, so enabling clears it.
  // The kill handler lasts until the disable token, so enabling again does not stack a second one.
  void OnEnable() override {
    isAiming = false;
    agent->vitals->OnKilled.Subscribe(this, &Enemy1103RangedShot::HandleAgentKilled).Until(DisableToken());
  }
  // The beam is not in this list: _bullet holds it.
  void OnDisable() override { lasers.DespawnAll(); }

  /// Shows the warning, unless it is aimed already.
  virtual Task<> StartAim(Vec3 target, CancelToken token) {
    // A second request while the warning is up is dropped, so the line keeps its first direction.
    if (isAiming) co_return;
    co_await ArmAtTarget(target, token);
    isAiming = false;
  }

  virtual void ForceStop() { ClearWarning(); }

  Task<> ArmAtTarget(Vec3 target, CancelToken token) { lasers.Add(co_await DrawLine(warningPrefab, target, token)); }

  // The target is a point fixed earlier by the caller, so a hero who has left the line is missed.
  // The ray is cast after the beam has spawned, so damage does not come before the beam, and its
  // mask holds the player layer alone, which is why walls do not stop it.
  Task<> Shoot(Vec3 target, CancelToken token) override {
    _bullet = Rental(co_await DrawLine(beamPrefab, target, token));
    const RaycastHit2D hit = Physics2D::Raycast(startPosition->Position(), AimAt(target), distance, Layers::PlayerMask);
    if (const Ref<Character> burnt = hit ? hit.collider->GetComponent<Character>() : nullptr) {
      burnt->vitals->TakeDamage(EnemyHitAtFeet(agent->attributes->GetAttack(), agent, burnt));
    }
  }

  void ClearWarning() {
    isAiming = false;
    lasers.DespawnAll();
  }

  /// Its action sets this once the warning shows.
  bool isAiming = false;

 private:
  // The direction is normalized before z is dropped, so the muzzle and the target must share a z
  // for the line to reach its full distance.
  Vec2 AimAt(Vec3 target) const { return Vec2(Math::Normalized(target - startPosition->Position())); }

  // The target gives the direction and not the length: from a muzzle at (0, 0) with a distance of
  // 200, a target at (30, 40) gives (0.6, 0.8) and an end at (120, 160). The muzzle is read after
  // the spawn, so the line starts where the enemy is by then.
  Task<Ref<SceneObject>> DrawLine(AssetRef look, Vec3 target, CancelToken token) {
    const Ref<SceneObject> line = co_await PoolManager::Spawn(look, {.token = token});
    const Vec2 muzzle(startPosition->Position());
    line->GetComponent<LineRenderer>()->SetEnds(muzzle, muzzle + AimAt(target) * distance);
    co_return line;
  }

  void HandleAgentKilled() {
    ClearWarning();
    // The exchange empties _bullet first, so no handle is kept to a beam that has been given back.
    PoolManager::Despawn(std::exchange(_bullet, {}));
  }

  AssetRef beamPrefab;
  AssetRef warningPrefab;
  Ref<Transform> startPosition;
  float distance = 200;
  FIELDS(Enemy1103RangedShot, beamPrefab, warningPrefab, startPosition, distance)

  OwnedEffects lasers;
  Rental _bullet;
};
REGISTER_COMPONENT(Enemy1103RangedShot)

/// Aims as its clip begins and fires on "shoot". Once it has run, every flinch of the enemy asks for its cooldown.
class AI1103RangedShot : public AIRangedActionBase {
 public:
  void OnInitialized() override {
    AIRangedActionBase::OnInitialized();
    if (!laser) laser = ComponentUtilities::GetComponentInBranch<Enemy1103RangedShot>(*brain);
  }

  void OnStart() override {
    AIRangedActionBase::OnStart();
    SubscribeOnce(agent.As<BaseEnemy>()->OnGetHurt, this, &AI1103RangedShot::OnGetHurt);
    ClearWarning(timeToClearWarning).Forget();
  }

  float timeToCompleteAnimation() const override { return 1; }

  Task<> DoSkill() override {
    const CancelToken life = LifeToken();
    co_await NextFrame(life);
    FacingTarget();
    // CompleteAfter and OnGetHurt clear shooting. Until then a restart must not move the aim point
    // of a shot under way.
    if (shooting || laser->isAiming) co_return;
    if (!_target) co_return Log::Warning("{} has nobody to aim at", characterActor->Owner().name);
    shooting = true;
    // Taken once and used again by the shoot event, so the beam is aimed at the point that was
    // warned of and the hero has time to step away.
    targetPos = _target->characterActor->Center();
    co_await laser->StartAim(targetPos, life);
    // Has to follow the await, because StartAim ends by setting the flag to false.
    laser->isAiming = true;
  }

  void OnAnimationShootEvent() override {
    if (!shooting) Log::Warning("{}", kUnpreparedShotWarning);
    laser->Shoot(targetPos, LifeToken()).Forget();
    // Shoot is not awaited, so the action ends a fixed time after the event, however long the beam
    // takes to spawn.
    CompleteAfter(timeToCompleteAnimation()).Forget();
  }

 protected:
  Ref<Enemy1103RangedShot> laser;

 private:
  Task<> ClearWarning(float delay) {
    co_await DelayOnActor(characterActor, delay, LifeToken());
    laser->ClearWarning();
  }

  Task<> CompleteAfter(float delay) {
    co_await Delay(delay, LifeToken());
    shooting = false;
    CompleteWithCooldown(cooldown);
  }

  // A flinch frees both flags at once, so a new attempt can aim, and then takes the warning down
  // and asks for the cooldown with no delay.
  void OnGetHurt() {
    shooting = laser->isAiming = false;
    ClearWarning(0).Forget();
    CompleteAfter(0).Forget();
  }

  // Counted from OnStart and not from when the line shows, so a slow spawn shortens the time the
  // warning is seen.
  float timeToClearWarning = 0.6f;
  FIELDS(AI1103RangedShot, timeToClearWarning)
};
REGISTER_TYPE(AI1103RangedShot)

/// Its warning also goes at the shot, and when the action finishes.
class AI1113RangedShot : public AI1103RangedShot {
 public:
  void OnAnimationShootEvent() override {
    // Goes first, so that the warning is down before the beam is requested.
    laser->ClearWarning();
    AI1103RangedShot::OnAnimationShootEvent();
  }

  void OnFinish() override {
    AI1103RangedShot::OnFinish();
    if (laser) laser->ClearWarning();
  }
};
REGISTER_TYPE(AI1113RangedShot)
