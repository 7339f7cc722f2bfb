// The cinder priest marks the ground under the hero, and then sets it ablaze.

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
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

using ComponentUtilities::GetComponentInBranch;

/// A warning, and then a fire that hurts once within a box that stands on the warning's place.
class Enemy1102Skill : public Component {
 public:
  void OnBind() override {
    // An owner set through the fields takes precedence over the search.
    if (!owner) owner = GetComponentInBranch<BaseEnemy>(*this);
  }
  void OnStart() override { owner->vitals->OnKilled.Subscribe(this, &Enemy1102Skill::OnKilled); }

  Task<> StartAim(Vec3 target, CancelToken token) {
    // Stored before the spawn is awaited, so Fire knows the place even if the warning has yet to
    // appear.
    _target = {target.x, target.y, 0};
    _warnings.Add(co_await PoolManager::Spawn("VFX_1102_warning", {.position = target, .token = token}));
  }

  Task<> Fire(CancelToken token) {
    constexpr size_t kMostHits = 2;
    _fires.Add(co_await PoolManager::Spawn("VFX_1102_FireSpawn", {.position = _target, .token = token}));
    // Raised by half the height, so that the box stands on the mark: with a height of 5 and a mark
    // at y 2, the centre is at 4.5 and the box spans 2 to 7.
    const Vec2 center = Vec2(_target) + Vec2(0, height / 2);
    // Taken a single time, after the fire has spawned, so a hero who has left the box by then is
    // not hurt.
    for (const auto& body : Physics2D::OverlapBox(center, {width, height}, 0, Layers::PlayerMask, kMostHits)) {
      if (const Ref<Character> burnt = body ? body->GetComponent<Character>() : nullptr) {
        burnt->vitals->TakeDamage(EnemyHitAtFeet(owner->attributes->GetAttack(), owner, burnt));
      }
    }
  }

  void ClearWarnings() { _warnings.DespawnAll(); }

 private:
  // Both effects are spawned without a parent, so they are taken down here by hand.
  void OnKilled() {
    ClearWarnings();
    _fires.DespawnAll();
  }

  float width = 15;
  float height = 5;
  Ref<BaseEnemy> owner;
  FIELDS(Enemy1102Skill, width, height, owner)

  Vec3 _target{0};
  OwnedEffects _warnings;
  OwnedEffects _fires;
};
REGISTER_COMPONENT(Enemy1102Skill)

/// Aims as its clip begins and fires on "shoot". Once it has run, every flinch of the enemy asks for its cooldown.
class AI1102SkillAction : public AIRangedActionBase {
 public:
  static constexpr float TIME_TO_COMPLETE_ANIMATION = 0.67f;

  AI1102SkillAction() { cooldown = 1; }

  void OnInitialized() override {
    AIRangedActionBase::OnInitialized();
    if (!_enemy1102Skill) _enemy1102Skill = GetComponentInBranch<Enemy1102Skill>(*brain);
  }

  float timeToCompleteAnimation() const override { return TIME_TO_COMPLETE_ANIMATION; }

  Task<> DoSkill() override {
    co_await NextFrame(LifeToken());
    FacingTarget();
    AimTarget();
    SubscribeOnce(agent.As<BaseEnemy>()->OnGetHurt, this, &AI1102SkillAction::OnGetHurt);
  }

  void OnAnimationShootEvent() override {
    _enemy1102Skill->ClearWarnings();
    _enemy1102Skill->Fire(LifeToken()).Forget();
    // Counted from the shoot event and not from the start of the clip, so the action ends 0.67
    // seconds after the shot.
    WaitAnimationForComplete(timeToCompleteAnimation()).Forget();
  }

 private:
  void AimTarget() {
    if (!_target) return Log::Warning("{} has nobody to aim at", characterActor->Owner().name);
    if (const std::optional<Vec2> ground = GroundUnder(*_target->characterActor)) {
      _enemy1102Skill->StartAim(ToVec3(*ground), LifeToken()).Forget();
    }
  }

  static std::optional<Vec2> GroundUnder(const CharacterActor& body) {
    constexpr float kReach = 100;
    const Vec2 contact(body.GroundContactPoint());
    // At an edge a ray straight down may miss the ledge, so the contact point is preferred. One at
    // zero is taken for no contact, and the rays decide.
    if (body.IsOnEdge() && !Math::Approximately(contact, Vec2(0))) return contact;
    const RaycastHit2D bottomCheck = Physics2D::Raycast(body.Bottom(), {0, -1}, kReach, Layers::TerrainMask);
    const RaycastHit2D topCheck = Physics2D::Raycast(body.Top(), {0, -1}, kReach, Layers::TerrainMask);
    if (!bottomCheck || !topCheck) {
      Log::Error("AI1102SkillAction: No ground found");
      return std::nullopt;
    }
    // The longer ray wins, and a tie goes to the lower one. For a body 3 high on a floor the rays
    // measure 0 and 3, and both end on that floor. If a platform cuts through the body, the upper
    // ray may stop on it after 1 while the lower travels 2 to the floor, and the floor is marked.
    const Vec2 point = bottomCheck.distance >= topCheck.distance ? bottomCheck.point : topCheck.point;
    // Only a warning: the middle of a room's floor is the origin, and a hero may well stand there.
    if (Math::Approximately(point, Vec2(0))) Log::Warning("AI1102SkillAction: Hit point is zero");
    return point;
  }

  void OnGetHurt() {
    _enemy1102Skill->ClearWarnings();
    // No delay here: a flinch withdraws the mark and goes to the cooldown without waiting for a
    // shot.
    WaitAnimationForComplete(0).Forget();
  }

  Task<> WaitAnimationForComplete(float seconds) {
    co_await Delay(seconds, RentalToken());
    CompleteWithCooldown(cooldown);
  }

  Ref<Enemy1102Skill> _enemy1102Skill;
};
REGISTER_TYPE(AI1102SkillAction)
