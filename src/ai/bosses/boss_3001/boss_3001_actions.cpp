/*
 * Drives a boss's lunge, charge and slam from the events of their animation clips, and decides
 * when a round of them may start. Each skill is a component whose hooks push the body or trigger
 * the matching hit part. The charge has the most state: the wind-up looks for a wall and may
 * spring back, then the end of the first clip fixes a path that the physics steps follow. The
 * round and its range test choose by skill id.
 */
#include "ai/actions/boss_skill_round.h"
#include "ai/bosses/boss_3001/boss_3001_hits.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "combat/status/status_manager.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/scalar.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

/// The lunge. It hears the "move" of the other skills' clips too.
class Enemy3001Skill0Action
    : public TunedSkill<BaseSkillBossAction, Enemy3001Config, &Enemy3001Config::skill0Cooldown> {
 public:
  void AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) override {
    if (event.name != eventMove) return;
    characterActor->GetRigidbodyComponent().AddForce(characterActor->Forward() * forceMove);
    // `forceMove` only starts the lunge; this stop bounds its length.
    CallAfter(timeEnd, RentalToken(), [this] { characterActor->SetVelocity(Vec3(0)); });
  }

  Task<> OnEndAnimation() override {
    // The clip may end before the delayed stop is due, so the body is halted here too.
    characterActor->SetVelocity(Vec3(0));
    return BaseSkillBossAction::OnEndAnimation();
  }

 private:
  float forceMove = 10;
  float timeEnd = 0.2f;
  std::string eventMove = "move";
  FIELDS(Enemy3001Skill0Action, forceMove, timeEnd, eventMove)
};
REGISTER_COMPONENT(Enemy3001Skill0Action)

/// The charge. With a wall ahead it first springs back, the harder the nearer the wall is.
class Enemy3001Skill1Action
    : public TunedSkill<SkillBoss3AnimAction, Enemy3001Config, &Enemy3001Config::skill1Cooldown> {
 public:
  static constexpr const char* dashParameter = "Dash";
  static constexpr const char* dashEvent = "move";

  void Initialize(Ref<BlackBoard> board, Ref<CharacterActor> actor) override {
    TunedSkill::Initialize(std::move(board), std::move(actor));
    // Despite the field's name this is the horns' part. It must be on the character, as the charge
    // uses it unchecked.
    _skill0 = character->GetComponent<Enemy3001Skill1>();
  }

  void BeforeWaitEndAnimation() override {
    const RaycastHit2D wall = WallAhead();
    const Ref<StatusManager> statuses = character->GetComponent<StatusManager>();
    const bool isSlowed = statuses && statuses->HasStatus(StatusIdentifier::Slow);
    // Cleared so that the physics steps don't drag the body along the last charge's path during
    // the wind-up.
    isMoveing = false;
    _needDash = static_cast<bool>(wall);
    _positionStart = characterActor->Position();
    _timeAnim0 = GetTotalTimeAnimation() + (isSlowed ? timeOfetStartMoveSlow : timeOfetStartMove);
    if (!wall) return;

    ShowBackstep(true);
    // The spring back needs time for its own clip: a wind-up of 1 s becomes 0.8 with the offset,
    // and 1.3 with a backstep of 0.5 s.
    _timeAnim0 += character->GetAnimationDuration(AnimationType::dash, true);
    _positionWall = wall.point.x;
  }

  void AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) override {
    // A "move" from another skill's clip, or one with no wall ahead, must not push him back.
    if (event.name != dashEvent || !IsPlayingAnimationSkill || !_needDash) return;
    const float nearness = 1 - std::abs(_positionStart.x - _positionWall) / rangMove;
    // A wall 6 away with `rangMove` 30 gives a nearness of 0.8, and so 160, which the lower bound
    // lifts to 200. With both bounds at 200 the push is 200 at any distance; lower `MoveBackMin`
    // to make it vary.
    const float push = Math::Clamp(MoveBack * nearness, MoveBackMin, MoveBack);
    characterActor->GetRigidbodyComponent().AddForce(-characterActor->Forward() * push);
  }

  void OnEndAnimation0() override {
    _skill0->DoSkill();
    isMoveing = true;
    _currentTimeMove = 0;
    PoolManager::Spawn(_skill0->goFxSmoke, {.parent = characterActor->GetTransform()}).Forget();

    // Measured again because the spring back has moved him since the wind-up. With no wall, the
    // path ends `rangMove` ahead.
    const RaycastHit2D wall = WallAhead();
    _positionStart = characterActor->Position();
    _positionTarget = wall ? ToVec3(wall.point) : _positionStart + characterActor->Forward() * rangMove;
  }

  void OnPhysicsStep() override {
    if (!IsPlayingAnimationSkill || !isMoveing) return;
    _currentTimeMove += Clock::PhysicsStep();
    // The path takes `timeMoveMax` whatever its length, so a short one is run more slowly. After
    // 0.35 of 0.7 s he is halfway, and the clamp holds him at the target once the time is up.
    characterActor->Move(glm::mix(_positionStart, _positionTarget, Math::Clamp01(_currentTimeMove / timeMoveMax)));
  }

  void OnEndAnimation1() override { _skill0->EndSkill(); }

  Task<> OnEndAnimation() override {
    // The animator keeps the parameter until it is cleared, and the next charge may have no wall
    // ahead.
    ShowBackstep(false);
    return SkillBoss3AnimAction::OnEndAnimation();
  }

  void ForcePlayAnimation2() override {
    // Travel stops before the base class moves on to the next clip, or the steps would go on
    // pulling him towards the target.
    isMoveing = false;
    SkillBoss3AnimAction::ForcePlayAnimation2();
  }

 private:
  RaycastHit2D WallAhead() const {
    return Physics2D::Raycast(Vec2(characterActor->Position()), Vec2(characterActor->Forward()), rangMove,
                              Layers::WallMask);
  }

  void ShowBackstep(bool show) const {
    if (const Ref<Animator> animator = characterActor->GetAnimator()) animator->SetBool(dashParameter, show);
  }

  float timeMoveMax = 0.7f;
  float rangMove = 30;
  float timeOfetStartMove = -0.2f;  // added to the wind-up
  float timeOfetStartMoveSlow = -0.2f;
  float MoveBack = 200;
  float MoveBackMin = 200;
  FIELDS(Enemy3001Skill1Action, timeMoveMax, rangMove, timeOfetStartMove, timeOfetStartMoveSlow, MoveBack, MoveBackMin)

  Ref<Enemy3001Skill1> _skill0;
  Vec3 _positionStart{0};
  Vec3 _positionTarget{0};
  float _positionWall = 0;
  float _currentTimeMove = 0;
  bool isMoveing = false;
  bool _needDash = false;
};
REGISTER_COMPONENT(Enemy3001Skill1Action)

/// The slam.
class Enemy3001Skill2Action
    : public TunedSkill<BaseSkillBossAction, Enemy3001Config, &Enemy3001Config::skill2Cooldown> {
 public:
  static constexpr const char* skill2Event = "skill_2";

  void AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) override {
    // The clip's event times the blow, so the damage falls with the animation and not at its
    // start.
    if (event.name == skill2Event) Skill2->OnTriggerEvent();
  }

 private:
  Ref<Enemy3001Skill2> Skill2;
  FIELDS(Enemy3001Skill2Action, Skill2)
};
REGISTER_COMPONENT(Enemy3001Skill2Action)

/// A skill that is still cooling down holds the round up, unless the hero is within its range: keeping close makes him
/// attack without a pause.
class Enemy3001SkillsAction : public BossSkillRound {
 public:
  // Id 0 fills two of the four places in the loop.
  Enemy3001SkillsAction() { skillLoop = {0, 0, 2, 1}; }

 private:
  bool MayStart() const override {
    // One skill that is neither ready nor in range is enough to block the start. If skill 2 is
    // cooling down, the hero must be within skill 2's range.
    return All([this](int id) { return CanSkill(id) || InSpace(id); });
  }
};
REGISTER_TYPE(Enemy3001SkillsAction)

class AIEnemy3001InRangeConsideration : public SkillLoopRangeConsideration {
  void FitReach(const BossSkillRound& skills) override {
    // The reach follows the skill that `GetSkillStack` names, so the distance that counts as in
    // range changes with it.
    MaxDetectionDistance = skills.RangeOfSkill(skills.GetSkillStack());
  }
};
REGISTER_TYPE(AIEnemy3001InRangeConsideration)
