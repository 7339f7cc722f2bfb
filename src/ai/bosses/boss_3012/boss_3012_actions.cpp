/*
 * Each move times a fight skill that lives on a component in the brain's branch: the move decides
 * when and where, the skill does the work. Moves led by their clip subscribe to its cues first,
 * then await the base DoSkill, then wait out the clip's length so that the cues still find a
 * listener. Work begun by a cue isn't awaited, but shares the move's token. The jump, the volley
 * and the slam also share the gravity switch of Fall, which one move may leave off for a later one
 * to turn on.
 */
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/fall.h"
#include "ai/actions/ai_action_base.h"
#include "ai/bosses/boss_3012/boss_3012_skills.h"
#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

// Vainglass's moves, and those of his double. A leap leaves them without weight: they hang in the air until a volley or
// a slam brings them down.

using ComponentUtilities::GetComponentInBranch;

/// A move that waits for a hero to aim at.
class AimedMove : public ScriptedAction {
 protected:
  /// Faces him, and gives his middle.
  Task<Vec3> AimTarget(CancelToken token) {
    // The target may be missing when a move begins, and the lines below need it.
    co_await WaitUntil([this] { return static_cast<bool>(_target); }, token);
    FacingTarget();
    co_return _target->MidPosition();
  }
};

/// A dash through the hero, on the clip's "dash". The cut behind it opens on its "shoot".
class AIDashingAction : public ScriptedAction {
 public:
  AIDashingAction() { actionSequenceId = 7; }

  NextMove Next() const override { return {.inAnyGroupBut = {{1}}}; }

  Task<> DoSkill(CancelToken token) override {
    const Ref<Character> self = agent.As<Character>();
    // Lives in this coroutine, so the cues are heard until the move returns or is cancelled. The
    // handlers refer to its `token` and must not outlast it.
    Subscriptions listening;
    listening += OnClipEvent(*self, "dash", [&] { StartDash(token).Forget(); });
    // The member is read when the cue comes, so the cut starts where StartDash set out. "dash"
    // therefore has to come before "shoot" in the clip.
    listening += OnClipEvent(*self, "shoot", [&] { ActivateHitBox(_previousPosition, token); });
    co_await ScriptedAction::DoSkill(token);
    // Without a hero the move ends at once, and its listeners with it.
    if (_target) co_await Delay(self->GetAnimationDuration(dashAnim), token);
  }

 protected:
  // The point where the double adds his blades. It runs on the "shoot" cue, after which he may
  // still be in his clip.
  virtual void ActivateHitBox(Vec3 previousPosition, CancelToken token) {
    Skill().ActivateHitbox(previousPosition, characterActor->Position(), std::move(token)).Forget();
  }

 private:
  // Looked up at each use. The branch must hold such a component, as the result is dereferenced.
  Enemy3012Dash& Skill() const { return *GetComponentInBranch<Enemy3012Dash>(*brain); }

  Task<> StartDash(CancelToken token) {
    // Turning comes first, because CalculateEndpoint goes past the hero in the direction faced.
    // With 10 extra, a hero at 4 gives 14 from the left and -6 from the right, before the room
    // limits it.
    FacingTarget();
    // Saved before he moves: both the warning and the cut stretch from here to where he then
    // stands.
    _previousPosition = characterActor->Position();
    co_await Skill().Dash(Skill().CalculateEndpoint(_target->MidPosition(), extraDistance), dashDuration, token);
    // Drawn after the dash, when both ends of the track are known.
    co_await Skill().SpawnWarningVFX(_previousPosition, characterActor->Position(), token);
  }

  float extraDistance = 10;  // past the hero
  AnimationType dashAnim = AnimationType::attack_1_1;
  float dashDuration = 0.16f;
  FIELDS(AIDashingAction, extraDistance, dashAnim, dashDuration)

  Vec3 _previousPosition{0};
};
REGISTER_TYPE(AIDashingAction)

/// The double's dash, from which the blades of his fan fly too.
class AI3016DashingAction : public AIDashingAction {
 public:
  // Angles are written for a boss who faces left. ThrowDagger mirrors them when he faces right.
  struct ProjectileConfig {
    float Angle = 0;
    float Speed = 0;
    FIELDS(ProjectileConfig, Angle, Speed)
  };

 protected:
  void ActivateHitBox(Vec3 previousPosition, CancelToken token) override {
    // The base's cut stays, and the blades come on top of it.
    AIDashingAction::ActivateHitBox(previousPosition, token);
    const auto dagger = GetComponentInBranch<Enemy3012ThrowDragger>(*brain);
    // None is awaited, so the blades set out together. An empty list leaves just the cut.
    for (const ProjectileConfig& blade : projectileConfig)
      dagger->ThrowDagger(blade.Angle, blade.Speed, token).Forget();
  }

 private:
  std::vector<ProjectileConfig> projectileConfig;
  FIELDS(AI3016DashingAction, projectileConfig)
};
REGISTER_TYPE(AI3016DashingAction)

/// Before or behind the hero, whichever leaves more room.
class AIFlameStrikeTeleportAction : public AimedMove {
 public:
  AIFlameStrikeTeleportAction() { actionSequenceId = 8; }

  Task<> DoSkill(CancelToken token) override {
    const auto teleport = GetComponentInBranch<Enemy3012Teleport>(*brain);
    co_await AimedMove::DoSkill(token);
    const Vec3 hero = co_await AimTarget(token);
    // For a hero who faces right, a distance of 20 or more gives an offset of +10, before him.
    // Less gives -10, behind him.
    const float side = teleport->IsOverThresholdDistance(hero, thresholdDistance) ? 1 : -1;
    teleport->Teleport(teleport->CalculateEndPoint(hero, side * _target->characterActor->FacingSign() * extraDistance));
    // Again, since the hero may now be on his other side.
    FacingTarget();
  }

 private:
  float thresholdDistance = 20;
  float extraDistance = 10;
  FIELDS(AIFlameStrikeTeleportAction, thresholdDistance, extraDistance)
};
REGISTER_TYPE(AIFlameStrikeTeleportAction)

/// A cut on the clip's "move", and one that raises ice on its "shoot", each with a step forward.
class AIFlameStrikeMeleeAction : public ScriptedAction {
 public:
  AIFlameStrikeMeleeAction() { actionSequenceId = 9; }

  NextMove Next() const override { return {.inAnyGroupBut = {{2}}}; }

  Task<> DoSkill(CancelToken token) override {
    const Ref<Character> self = agent.As<Character>();
    const auto melee = GetComponentInBranch<Enemy3012Melee>(*brain);
    Subscriptions listening;
    // The turn waits until the first cut has had its time, so that this step keeps its direction
    // and the second cut is aimed anew.
    listening += OnClipEvent(*self, "move", [&] {
      melee->Move(moveDuration, moveStep, token).Forget();
      CallAfter(delayAfterHit1, token, [this] { FacingTarget(); });
    });
    // The step starts before the ice is there. Melee's Move picks the ice up on its way once
    // SpawnVFX has stored it.
    listening += OnClipEvent(*self, "shoot", [&] {
      melee->Move(moveDuration, moveStep, token).Forget();
      melee->SpawnVFX(token).Forget();
    });
    co_await ScriptedAction::DoSkill(token);
    co_await Delay(self->GetAnimationDuration(flameStrikeAnim), token);
  }

 private:
  float moveStep = 2;
  AnimationType flameStrikeAnim = AnimationType::attack_2;
  float moveDuration = 0.5f;
  float delayAfterHit1 = 0.5f;
  FIELDS(AIFlameStrikeMeleeAction, moveStep, flameStrikeAnim, moveDuration, delayAfterHit1)
};
REGISTER_TYPE(AIFlameStrikeMeleeAction)

/// Beside the hero, on the side of the room's middle.
class AITeleportDistanceTargetAction : public AimedMove {
 public:
  Task<> DoSkill(CancelToken token) override {
    const auto teleport = GetComponentInBranch<Enemy3012Teleport>(*brain);
    co_await AimedMove::DoSkill(token);
    // Held by this scope: it covers the wait for a hero as well as the teleport, and ends with the
    // move, cancelled or not.
    const Immunity::Hold untilHeIsThere = agent->Vitals()->takeNoDamage.Begin();
    teleport->Teleport(teleport->CalculateTeleportPosition(co_await AimTarget(token), distanceToTarget));
    FacingTarget();
  }

 private:
  Vec3 distanceToTarget{7, 0, 0};  // its y is the height above the floor
  FIELDS(AITeleportDistanceTargetAction, distanceToTarget)
};
REGISTER_TYPE(AITeleportDistanceTargetAction)

/// Up into the air, where he stays.
class AIJumpingAction : public AimedMove {
 public:
  AIJumpingAction() { actionSequenceId = 2; }

  Task<> DoSkill(CancelToken token) override {
    const auto jump = GetComponentInBranch<Enemy3012Jump>(*brain);
    co_await AimedMove::DoSkill(token);
    // Nothing in this move turns it on again. ThrowSimultaneous and StartSlam do.
    brain->GetComponent<Fall>()->EnableGravity = false;
    const Vec3 hero = co_await AimTarget(token);
    // The one distance serves twice: as the test here, and as the gap to the hero if he is beyond
    // it.
    const bool isInRanged = glm::distance(agent->MidPosition(), hero) <= thresholdDistance;
    characterActor->ForceNotGrounded();
    co_await jump->Jump(jump->CalculateEndPointPosition(hero, isInRanged, jumpHeight, thresholdDistance), jumpDuration,
                        token);
  }

 private:
  float jumpDuration = 1;
  float jumpHeight = 30;
  float thresholdDistance = 10;  // from the hero to where he comes out; nearer than that, he goes straight up
  FIELDS(AIJumpingAction, jumpDuration, jumpHeight, thresholdDistance)
};
REGISTER_TYPE(AIJumpingAction)

/// Daggers, on the clip's "shoot": level ones in turn, or three at the hero at once, after which he comes down.
class AIThrowingDraggerAction : public AimedMove {
 public:
  // InTurn throws one dagger for each cue of the clip, Simultaneous three for each.
  NESTED_ENUM(ThrowType, InTurn, Simultaneous)

  AIThrowingDraggerAction() { actionSequenceId = 1; }

  // Just the volley restricts what follows. Level throws leave the choice to the base.
  NextMove Next() const override { return IsVolley() ? NextMove{.inAnyGroupBut = {{0}}} : AimedMove::Next(); }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kRest = 0.2f;
    const Ref<Character> self = agent.As<Character>();
    const auto dagger = GetComponentInBranch<Enemy3012ThrowDragger>(*brain);
    Subscriptions listening;
    // The kind of throw is chosen when the cue comes, and each cue starts a throw of its own.
    listening += OnClipEvent(
        *self, "shoot", [&] { (IsVolley() ? ThrowSimultaneous(dagger, token) : ThrowInTurn(dagger, token)).Forget(); });
    co_await AimedMove::DoSkill(token);
    if (!IsVolley()) co_return co_await Delay(self->GetAnimationDuration(throwInTurn), token);
    TriggerAnimation("Attack");
    // The rest is added to the clip: one of 1 second keeps him aiming for 1.2.
    const double end = Clock::Time() + self->GetAnimationDuration(throwSimultaneous) + kRest;
    // A condition with a side effect: each time the wait tests it, the aim is turned to the hero,
    // up to and including the last test.
    const auto aimUntilTheEnd = [&] {
      dagger->Aim(AngleToTarget());
      return Clock::Time() >= end;
    };
    co_await WaitUntil(aimUntilTheEnd, token);
  }

 private:
  bool IsVolley() const { return throwType == ThrowType::Simultaneous; }

  float AngleToTarget() const {
    // Without a hero the way is zero, and the angle comes out as 0, level to the right.
    const Vec3 way = _target ? _target->MidPosition() - agent->MidPosition() : Vec3(0);
    return glm::degrees(std::atan2(way.y, way.x));
  }

  Task<> ThrowInTurn(Ref<Enemy3012ThrowDragger> dagger, CancelToken token) {
    co_await AimTarget(token);
    co_await dagger->ThrowDragger(draggerSpeed, token);
  }

  Task<> ThrowSimultaneous(Ref<Enemy3012ThrowDragger> dagger, CancelToken token) {
    // The side keeps `throwAngle.x` above the first dagger and `throwAngle.y` below it, whichever
    // way he throws. With 20 and 10, a level throw to the right gives 20 and -10, one to the left
    // 160 and 190.
    const float side = (co_await AimTarget(token)).x < agent->MidPosition().x ? -1 : 1;
    const float angle = AngleToTarget();
    dagger->ThrowDragger(angle, draggerSpeed, token).Forget();
    dagger->ThrowDragger(angle + side * throwAngle.x, draggerSpeed, token).Forget();
    dagger->ThrowDragger(angle - side * throwAngle.y, draggerSpeed, token).Forget();
    const Ref<Fall> fall = brain->GetComponent<Fall>();
    // WasCancelled takes the cancellation as a value, so gravity comes back even if the move is
    // cut short. Otherwise he would go on hanging in the air.
    co_await Delay(delayFallTime, token).WasCancelled();
    if (fall) fall->EnableGravity = true;
  }

  float draggerSpeed = 7;
  ThrowType throwType = ThrowType::InTurn;
  Vec2 throwAngle{0};  // by which the other two of a volley are turned away from the first
  AnimationType throwInTurn = AnimationType::attack_0;
  AnimationType throwSimultaneous = AnimationType::attack_0_1;
  float delayFallTime = 0.1f;
  FIELDS(AIThrowingDraggerAction, draggerSpeed, throwType, throwAngle, throwInTurn, throwSimultaneous, delayFallTime)
};
REGISTER_TYPE(AIThrowingDraggerAction)

/// Down out of the air, on the clip's "move".
class AISlamingAction : public ScriptedAction {
 public:
  AISlamingAction() { actionSequenceId = 6; }

  Task<> DoSkill(CancelToken token) override {
    const Ref<Character> self = agent.As<Character>();
    Subscriptions listening;
    listening += OnClipEvent(*self, "move", [&] { StartSlam(token).Forget(); });
    co_await ScriptedAction::DoSkill(token);
    // Keeps him up until the "move" cue. StartSlam lets go once he is down.
    HoldOnAir(true);
    co_await Delay(self->GetAnimationDuration(slamAnimation), token);
  }

  /// He dashes after a hero who is far.
  void SetBlackBoardValue() override {
    ScriptedAction::SetBlackBoardValue();
    FacingTarget();
    // At 15 or more, or with no hero at all, the short cooldown applies and Next leaves the choice
    // to the base. Nearer than that, no cooldown is asked for here.
    if (!IsCondition()) RequestCooldown(coolDownToDash);
  }

  NextMove Next() const override { return IsCondition() ? NextMove{.inAnyGroupBut = {{1}}} : ScriptedAction::Next(); }

 private:
  void HoldOnAir(bool isHoldOnAir) const { brain->GetComponent<Fall>()->EnableGravity = !isHoldOnAir; }

  Task<> StartSlam(CancelToken token) {
    // Awaited first, so that gravity doesn't pull at him while the curve brings him down.
    co_await GetComponentInBranch<Enemy3012Slam>(*brain)->Slam(slamDuration, token);
    HoldOnAir(false);
  }

  bool IsCondition() const {
    // No hero counts as far, so a missing target takes the same path as a distant one.
    return _target && glm::distance(agent->MidPosition(), _target->MidPosition()) < thresholdDistance;
  }

  float coolDownToDash = 1;
  float thresholdDistance = 15;
  AnimationType slamAnimation = AnimationType::attack_1;
  float slamDuration = 0.5f;
  FIELDS(AISlamingAction, coolDownToDash, thresholdDistance, slamAnimation, slamDuration)
};
REGISTER_TYPE(AISlamingAction)
