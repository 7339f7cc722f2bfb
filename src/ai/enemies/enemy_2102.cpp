/*
 * Holds a knight's two attacks and the rest between them. The rest rolls a die and leaves the
 * result on the blackboard as the choice of the next attack. The melee action lasts as long as its
 * clip, while a clip event starts the lunge on the sword component. The ranged action hands its
 * target to the shot component, which later spawns a projectile and sends it to the nearest wall
 * ahead.
 */
#include "ai/enemies/enemy_2102.h"

#include "ai/engine/black_board.h"
#include "combat/actors/base_enemy.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/weapons/melee_weapon.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/math/scalar.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(Enemy2102Projectile)
REGISTER_COMPONENT(Enemy2102RangedSkill)

Enemy2102Projectile::Enemy2102Projectile() {
  pierces = true;
  arrivalDistance = THRESHOLD_DISTANCE;
}

void Enemy2102Projectile::Initialized(const Ref<IAgent>& source, Vec3 startPoint, Vec3 endPoint, float totalDamage,
                                      float speed) {
  SetSource(source);
  Initialize(totalDamage, startPoint, endPoint, speed);
  // Flip reads _direction, so it has to follow Initialize, which receives the two end points.
  // StartLaunch comes last, so that an override finds the projectile fully set up.
  Flip(ToVec3(_direction));
  StartLaunch();
}

void Enemy2102Projectile::Flip(Vec3 direction) {
  // Only x is replaced, by 1 or -1, so the height and depth of the scale survive. A direction with
  // no x counts as facing right.
  const Vec3 scale = GetTransform().LocalScale();
  GetTransform().SetLocalScale({direction.x < 0 ? -1 : 1, scale.y, scale.z});
}

void Enemy2102RangedSkill::SetTarget(const Ref<IAgent>& target) {
  // A null target is reported and leaves the earlier one in place.
  if (!target) return Log::Error("Target is null! \n Something not right!");
  _targetCharacter = target.As<Character>();
}

Task<> Enemy2102RangedSkill::Shoot(CancelToken token) {
  // The target is only a condition for firing: neither the direction nor the end point depends on
  // it.
  if (!_targetCharacter) co_return Log::Error("Target is null !!!\n Something not right.");

  // Facing is fixed before the spawn is awaited, so a turn in the meantime does not change the
  // shot. The muzzle is read afterwards, where it then is.
  const Vec3 direction(characterActor->FacingSign(), 0, 0);
  const Ref<SceneObject> projectile =
      co_await PoolManager::Spawn(projectilePrefab, {.position = projectileSpawnPoint->Position(), .token = token});
  if (!projectile) co_return Log::Error("Projectile is null !!!\n Something not right.");
  InitProjectile(projectile, projectileSpawnPoint->Position(), CalculateEndPoint(direction), projectileSpeed);
}

Vec3 Enemy2102RangedSkill::CalculateEndPoint(Vec3 direction) const {
  const Vec3 muzzle = projectileSpawnPoint->Position();
  const RaycastHit2D wall = Physics2D::Raycast(Vec2(muzzle), Vec2(direction), RAY_DISTANCE, projectileHitLayer);
  // With no wall in range the end lies at full ray length: from x 3, facing left, that is -497.
  return wall ? ToVec3(wall.point) : muzzle + direction * RAY_DISTANCE;
}

float Enemy2102RangedSkill::ModifyDamage() const { return agent->attributes->GetAttack(); }

void Enemy2102RangedSkill::InitProjectile(const Ref<SceneObject>& projectile, Vec3 startPoint, Vec3 endPoint,
                                          float speed) const {
  if (const auto missile = projectile->GetComponentInChildren<Enemy2102Projectile>()) {
    return missile->Initialized(agent, startPoint, endPoint, ModifyDamage(), speed);
  }
  Log::Error("We tried to get Enemy2102Projectile but it doesn't exist.");
  // Without its script nothing would move the object or end its flight, so it goes back to the
  // pool.
  PoolManager::Despawn(projectile);
}

void UnaimedShotAction::OnAnimationShootEvent() {
  if (!enemyShot) return Log::Error("{} has nothing to shoot with", brain->Owner().name);
  enemyShot->Shoot(RentalToken()).Forget();
}

/// The moon knight's sword, which carries him a short way forward unless a wall is near.
class Enemy2102MeleeSkill : public MeleeWeapon {
 public:
  Task<> Move(CancelToken token) {
    constexpr float kWallClearance = 5;
    const Vec3 begin = characterActor->Position();
    const Vec2 direction(characterActor->FacingSign(), 0);
    const RaycastHit2D wall = Physics2D::Raycast(Vec2(begin), direction, rayWallHitDistance, Layers::WallMask);
    // A wall nearer than the clearance cancels the lunge altogether instead of shortening it.
    // Otherwise a start at x 10, facing right, ends at 12 by default.
    const Vec3 lunge = wall && wall.distance < kWallClearance ? Vec3(0) : ToVec3(direction * moveForce);

    for (float t = 0; t <= 1;) {
      t += Clock::DeltaTime() / durationMove;
      // Each position is worked out from the start, so errors do not add up, and the clamp makes
      // the last step land exactly on the end. A cancelled lunge still runs the loop and holds him
      // at his starting point for that time.
      characterActor->SetPosition(begin + lunge * Math::Clamp01(t));
      co_await NextPhysicsStep(token);
    }
  }

 private:
  float moveForce = 2;  // the length of the lunge
  float rayWallHitDistance = 5;
  float durationMove = 0.5f;
  FIELDS(Enemy2102MeleeSkill, moveForce, rayWallHitDistance, durationMove)
};
REGISTER_COMPONENT(Enemy2102MeleeSkill)

/// Lasts as long as `attack_0`, which its graph must play on entry, and lunges on each "move".
class AI2102MeleeAction : public AIActionBase {
 public:
  AI2102MeleeAction() { coolDown = 2; }

  void OnStart() override {
    AIActionBase::OnStart();
    SubscribeOnce(ClipEvents(), this, &AI2102MeleeAction::AnimationStateOnEvent);
  }

  void OnFinish() override {
    AIActionBase::OnFinish();
    // Pairs with the subscription in OnStart, so that "move" events outside this action start no
    // lunge.
    ClipEvents().Unsubscribe(this, &AI2102MeleeAction::AnimationStateOnEvent);
  }

  Task<> DoSkill(CancelToken token) override {
    co_await AIActionBase::DoSkill(token);
    co_await Delay(agent.As<Character>()->GetAnimationDuration(AnimationType::attack_0), token);
  }

 private:
  decltype(Figure::event)& ClipEvents() const { return agent.As<Character>()->skeletonAnimation->figure.event; }

  void AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) {
    if (event.name != "move") return;
    const auto sword = ComponentUtilities::GetComponentInBranch<Enemy2102MeleeSkill>(*brain);
    if (!sword) return Log::Error("{} lacks its Enemy2102MeleeSkill", brain->Owner().name);
    // Not awaited: the length of the action comes from DoSkill alone, and the lunge runs beside it
    // under its own token.
    sword->Move(LifeToken()).Forget();
  }
};
REGISTER_TYPE(AI2102MeleeAction)

class AI2102RangedAction : public UnaimedShotAction {
 public:
  AI2102RangedAction() {
    coolDown = 2;
    shootAnimation = AnimationType::attack_1;
  }

  void OnStart() override {
    UnaimedShotAction::OnStart();
    // Has to happen before the shoot event, because the crescent refuses to fire without a target.
    if (const auto crescent = enemyShot.As<Enemy2102RangedSkill>()) crescent->SetTarget(_target);
    ShowAttack(true);
  }
};
REGISTER_TYPE(AI2102RangedAction)

/// Rests, and rolls for the next attack: `CanUseSkill1` stands for the crescent.
class AI2102CoolDownAction : public AICooldownAction {
 public:
  void OnInitialized() override {
    AICooldownAction::OnInitialized();
    // The first roll is made here, so the flag has a value even before the first rest.
    RollDice();
  }

  void OnStart() override {
    AICooldownAction::OnStart();
    RollDice();
  }

 private:
  void RollDice() const {
    const auto diceValue = static_cast<float>(Random::Range(0, 100));
    // A roll equal to the chance still means melee: at 30, a roll of 30 clears the flag and 31
    // sets it.
    blackBoard->SetBool(GameWorldIds::CanUseSkill1, diceValue > percentMeleeChance);
  }

  float percentMeleeChance = 30;
  FIELDS(AI2102CoolDownAction, percentMeleeChance)
};
REGISTER_TYPE(AI2102CoolDownAction)
