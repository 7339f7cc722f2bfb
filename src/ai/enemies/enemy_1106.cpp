// The rime caller hangs an icicle high over the hero and lets it fall.

#include "ai/abilities/straight_missile.h"
#include "ai/actions/ai_action_base.h"
#include "ai/engine/brain.h"
#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/animation/animation_handler.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

using ComponentUtilities::GetComponentInBranch;

/// Hangs harmless until `StartLaunch`, and then falls through everything until it is under the ground.
class Enemy1106Projectile : public StraightMissile {
 public:
  // How far below the ground point, in world units, the icicle must sink before its fall counts as
  // finished.
  static constexpr float DEFAULT_THRESHOLD_DISTANCES = 2;

  Enemy1106Projectile() { pierces = true; }

  // The hold is applied after Initialize so that it overrides whatever launch state the base sets.
  // From here until StartLaunch the icicle has its route and its damage but no live hitbox.
  void Initialized(const Ref<Character>& source, float dmgAmount, Vec3 start, Vec3 end, float speed) {
    SetSource(source);
    Initialize(dmgAmount, start, end, speed);
    _isLaunch = false;
    ActiveHitbox(false);
  }

  // The hitbox goes live before the launch flag is set, so the icicle can already hurt when it
  // begins to move. Gravity then acts on the body at its normal scale.
  void StartLaunch() {
    ActiveHitbox(true);
    rb2D->gravityScale = 1;
    _isLaunch = true;
  }

 private:
  // Height alone decides: with the ground at y = -3 and the default threshold of 2, the icicle is
  // done once it is below y = -5. ImpactPosition still gives the ground point, so the impact is
  // placed on the surface and not at that depth.
  bool HasArrived() const override { return Position().y < _endPos.y - thresholdDistances; }
  Vec3 ImpactPosition() const override { return _endPos; }

  float thresholdDistances = DEFAULT_THRESHOLD_DISTANCES;
  FIELDS(Enemy1106Projectile, thresholdDistances)
};
REGISTER_COMPONENT(Enemy1106Projectile)

/// Marks the ground under its target, and drops the icicle on the last mark.
class Enemy1106RangedShot : public EnemyRangedShotBase {
 public:
  static constexpr float DEFAULT_PROJECTILE_SPEED = 50;
  static constexpr float DEFAULT_PROJECTILE_DISTANCE = 30;
  static constexpr float DEFAULT_WARNNING_RAY_DISTANCE = 50;

  /// The marker must remove itself.
  void SpawnWarning(const Character& target, CancelToken token) {
    const Vec2 feet(target.characterActor->Position());
    // Two rays look for the ground, here from a middle 1 unit above the feet. If both meet the
    // same floor, 4 and 3 units down, the middle hit is kept and the point is the same. A shorter
    // middle hit, say 0.5 against 3, has struck something higher up, so the feet ray wins. If
    // neither hits, the feet themselves serve as the ground.
    const RaycastHit2D mid = Physics2D::Raycast(target.MidPosition(), {0, -1}, warningRayDistance, projectileHitFilter);
    const RaycastHit2D bottom = Physics2D::Raycast(feet, {0, -1}, warningRayDistance, projectileHitFilter);
    const RaycastHit2D& ground = bottom && (!mid || mid.distance < bottom.distance) ? bottom : mid;
    // SummonProjectile takes the end of the fall from this field, so the mark has to be made
    // before it is called.
    _groundPosition = ToVec3(ground ? ground.point : feet);
    PoolManager::Spawn(warningPrefab, {.position = _groundPosition, .token = token}).Forget();
  }

  Task<> SummonProjectile(Vec3 targetPosition, float delayRelease, CancelToken token) {
    // Both points are fixed before the spawn is awaited, so a later mark cannot move the end of
    // this icicle.
    const Vec3 start = AdjustProjectileSpawnPosition(targetPosition), ground = _groundPosition;
    const auto spawned = co_await PoolManager::CreateSpawnRequest(projectilePrefab)
                             .SetPosition(start)
                             .SetCancellationToken(token)
                             .CallRequest();
    // A failure is logged, while an outcome that is neither failed nor successful ends quietly on
    // the next line.
    if (spawned.IsFailed()) Log::Error("Spawn projectile failed !");
    if (!spawned.IsSuccess()) co_return;
    const Ref<Enemy1106Projectile> icicle = spawned.Result->GetComponent<Enemy1106Projectile>();
    if (!icicle) co_return Log::Warning("We've tried to get Enemy1106Projectile component but failed !!");
    icicle->Initialized(agent, agent->attributes->GetAttack(), start, ground, projectileSpeed);
    // The icicle's rental token joins the wait, so one that goes back to the pool while it hangs
    // is not launched afterwards. The delay starts once the spawn is done, so a slow spawn does
    // not shorten the hang.
    co_await Delay(delayRelease, token | icicle->RentalToken());
    icicle->StartLaunch();
  }

 private:
  Vec3 AdjustProjectileSpawnPosition(Vec3 targetPosition) const {
    // A target at y = 2 with the default distance of 30 puts the icicle at y = 32.
    return targetPosition + Vec3(0, projectileDistance, 0);
  }

  AssetRef projectilePrefab;
  float projectileSpeed = DEFAULT_PROJECTILE_SPEED;
  float projectileDistance = DEFAULT_PROJECTILE_DISTANCE;  // above the target
  LayerMask projectileHitFilter = Layers::WallMask;        // what counts as ground
  AssetRef warningPrefab;
  float warningRayDistance = DEFAULT_WARNNING_RAY_DISTANCE;
  FIELDS(Enemy1106RangedShot, projectilePrefab, projectileSpeed, projectileDistance, projectileHitFilter, warningPrefab,
         warningRayDistance)

  Vec3 _groundPosition{0};
};
REGISTER_COMPONENT(Enemy1106RangedShot)

/// Summons on its clip's event and completes with the clip. Once it has run, the end of any clip of the enemy, even a
/// pass of a loop, asks for its cooldown.
class AI1106RangedShot : public TargetedActionBase {
 public:
  static constexpr float DEFAULT_COOLDOWN = 2;
  static constexpr float DEFAULT_DELAY_RELEASE = 0.34f;
  static constexpr const char* ANIM_SHOOT_NAME = "shoot";

  void OnInitialized() override {
    TargetedActionBase::OnInitialized();
    if (!_enemy1106) _enemy1106 = GetComponentInBranch<Enemy1106RangedShot>(*brain);
    if (!_shootAnimationHandler) _shootAnimationHandler = GetComponentInBranch<ShootAnimationHandler>(*brain);
    _isInProcess = false;
  }

  void OnStart() override {
    // The flag is still set when a summon has begun and HandleCompletedAction has not run since.
    // This start then clears it and asks for the cooldown instead of summoning again.
    if (_isInProcess) return HandleCompletedAction();
    TargetedActionBase::OnStart();
    SubscribeOnce(_shootAnimationHandler->OnAnimationCompleted, this, &AI1106RangedShot::HandleCompletedAction);
    SubscribeOnce(agent.As<Character>()->skeletonAnimation->figure.event, this,
                  &AI1106RangedShot::HandleAnimationEvent);
    SetPriorityLevel(PriorityLevel::Medium);
    // The target has to be looked for before DoSkill turns towards it, and the clip's event reads
    // _target later.
    DetectTarget();
    DoSkill().Forget();
  }

 private:
  Task<> DoSkill() {
    co_await NextFrame(RentalToken());
    FacingTarget();
  }

  void HandleAnimationEvent(TrackEntry&, const AnimationEvent& event) {
    if (event.name != animShootParameter) return;
    // Set before the target check, so an event that finds nobody to aim at also counts as in
    // process until a clip ends.
    _isInProcess = true;
    if (!_target) return Log::Warning("{} has nobody to aim at", characterActor->Owner().name);
    // Not the life's token: an icicle that has been called falls even if the caller dies.
    const CancelToken token = characterActor->DestroyToken();
    _enemy1106->SpawnWarning(*_target, token);
    _enemy1106->SummonProjectile(_target->MidPosition(), delayRelease, token).Forget();
  }

  void HandleCompletedAction() {
    // Unless this is cleared, the next OnStart would go straight to the cooldown without a cast.
    _isInProcess = false;
    CompleteWithCooldown(coolDown);
  }

  float coolDown = DEFAULT_COOLDOWN;
  float delayRelease = DEFAULT_DELAY_RELEASE;
  std::string animShootParameter = ANIM_SHOOT_NAME;
  FIELDS(AI1106RangedShot, coolDown, delayRelease, animShootParameter)

  Ref<Enemy1106RangedShot> _enemy1106;
  Ref<ShootAnimationHandler> _shootAnimationHandler;
  bool _isInProcess = false;
};
REGISTER_TYPE(AI1106RangedShot)
