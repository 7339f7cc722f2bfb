/*
 * Scripts this boss's turns as coroutines: a leap and slam, a swing, a teleport and a series of
 * pillars. An action caches its skill components in `OnInitialized`, runs its steps in `DoSkill`,
 * paced by clip events, curve moves and delays, and undoes in `OnFinish` what an early exit could
 * leave behind. The actions decide when and where; the pillar casters and the ground pound
 * component hold the prefabs. A consideration beside them lets a choice depend on the action that
 * ran before.
 */
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/fall.h"
#include "ai/abilities/room_probe.h"
#include "ai/actions/manoeuvre_actions.h"
#include "ai/bosses/boss_3006/boss_3006_skills.h"
#include "ai/brains/boss_brains.h"
#include "ai/considerations/state_considerations.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

// Saint Nobody's moves.

using ComponentUtilities::GetComponentInBranch;

/// His action `previousActionId` ran before this one.
class AI3006PreviousActionConsideration : public FactConsideration {
  bool Holds() override {
    // With any other kind of brain the cast gives nothing, and the fact does not hold.
    const Ref<Enemy3006Brain> scripted = brain.As<Enemy3006Brain>();
    return scripted && scripted->PreviousActionId == previousActionId;
  }

  int previousActionId = 12;  // his swing
  FIELDS(AI3006PreviousActionConsideration, previousActionId)
};
REGISTER_TYPE(AI3006PreviousActionConsideration)

/// Leaps over where the hero stood as he left the floor, hangs there, and comes down with both fists.
class AI3006GroundPoundAction : public ScriptedAction {
 public:
  AI3006GroundPoundAction() {
    coolDown = 3;
    actionSequenceId = 10;
  }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    fall = brain->GetComponent<Fall>();
    groundPound = GetComponentInBranch<Enemy3006GroundPound>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kRest = 0.533f;
    constexpr float kGroundWithin = 50;
    ShowJump(true);
    co_await ScriptedAction::DoSkill(token);
    if (!_target) co_return;
    co_await WaitForClip(agent.As<Character>(), {.event = "jump"}, token);
    Log::Info("Jump event triggered");
    groundPound->SetFollowerTarget(_target->GetTransform());
    characterActor->ForceNotGrounded();
    // Read once, after the clip's "jump", so the hero can still walk out from under the leap. The
    // climb is relative: a hero at height 3 and a boss at 1 give 2, and a hero below gives a
    // negative value.
    const Vec3 hero = _target->characterActor->Position();
    const float climb = hero.y - characterActor->Position().y;
    co_await MoveAlongCurve(
        characterActor,
        {.end = hero, .duration = protectedJumpTime, .height = JumpHeight(climb, heightFromEnd, parabolicCurve)},
        token);

    // Without this he would sink during the hang, and gravity would work against the curve of the
    // slam.
    fall->EnableGravity = false;
    const Vec3 top = characterActor->Position();
    // Cast from where the leap really ended, so the warning and the slam share one floor point
    // even if the curve stopped short of the hero. With no floor within reach the turn ends here,
    // and `OnFinish` restores gravity.
    const RaycastHit2D floor = Physics2D::Raycast(top, {0, -1}, kGroundWithin, Layers::WallMask);
    if (!floor) {
      Log::Error("{} finds no ground to slam", brain->Owner().name);
      co_return;
    }
    // Not awaited, so the hang is timed from now and not from when the effect has loaded.
    PoolManager::Spawn(groundPound->warningFx, {.position = ToVec3(floor.point), .token = token}).Forget();
    co_await Delay(airHoldTime, token);
    ShowJump(false);
    co_await MoveAlongCurve(characterActor,
                            {.end = ToVec3(floor.point), .duration = slamTime, .progress = slamSpeedCurve}, token);
    fall->EnableGravity = true;
    co_await Delay(kRest, token);
  }

  // Repeats the resets of `DoSkill`, because its early returns skip them: without a target the
  // jump would stay shown, and without a floor gravity would stay off too.
  void OnFinish() override {
    ScriptedAction::OnFinish();
    fall->EnableGravity = true;
    ShowJump(false);
  }

 private:
  void ShowJump(bool jumping) const {
    ShowAttack(jumping, AIJumpAction::jumpParameter, AIJumpAction::endJumpParameter);
  }

  float heightFromEnd = 2;
  float protectedJumpTime = 1;
  Curve parabolicCurve;  // as a jump's, but it ends at the top
  float airHoldTime = 0.5f;
  float slamTime = 0.4f;
  Curve slamSpeedCurve = Curve::Linear();
  FIELDS(AI3006GroundPoundAction, heightFromEnd, protectedJumpTime, parabolicCurve, airHoldTime, slamTime,
         slamSpeedCurve)

  Ref<Fall> fall;
  Ref<Enemy3006GroundPound> groundPound;
};
REGISTER_TYPE(AI3006GroundPoundAction)

/// Swings both fists through whoever stands before him.
class AI3006MeleeAction : public ScriptedAction {
 public:
  AI3006MeleeAction() {
    coolDown = 3;
    actionSequenceId = 12;
  }

  Task<> DoSkill(CancelToken token) override {
    // Keeps the turn going for this long after the base has started it. No damage is dealt from
    // here.
    constexpr float kSeconds = 2.667f;
    co_await ScriptedAction::DoSkill(token);
    co_await Delay(kSeconds, token);
  }
};
REGISTER_TYPE(AI3006MeleeAction)

/// To the side of the room that is away from the hero.
class AI3006TeleportAction : public AITeleportAction {
 public:
  void OnStart() override {
    DetectTarget();
    // Target and walls are stored before the base starts, since `GetTargetPosition` works from
    // both. Without a target the world's origin stands in for the hero.
    targetPos = _target ? _target->characterActor->Position() : Vec3(0);
    RoomProbe::From(characterActor->Center()).MeasureWalls(mapBounds);
    AITeleportAction::OnStart();
  }

  Vec3 GetTargetPosition() override {
    constexpr float kFromWall = 5;
    // In a room from -20 to 20, a hero at 6 sends him to -15. A hero exactly at the centre counts
    // as left, and sends him to 15.
    const bool isHeroRight = mapBounds.center.x < targetPos.x;
    return {isHeroRight ? mapBounds.Min().x + kFromWall : mapBounds.Max().x - kFromWall, characterActor->Position().y,
            0};
  }

  void OnComplete() override { CompleteTurn(cooldown, {.after = actionId}); }

 private:
  float cooldown = 2;
  int actionId = 30;
  FIELDS(AI3006TeleportAction, cooldown, actionId)

  Bounds mapBounds;
  Vec3 targetPos{0};
};
REGISTER_TYPE(AI3006TeleportAction)

/// Raises two pillars under the hero, and then one across the room. His clip says when to look for the hero.
class AI3006WideRangeAction : public ScriptedAction {
 public:
  AI3006WideRangeAction() {
    coolDown = 2;
    actionSequenceId = 20;
  }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    VerticalPillar = GetComponentInBranch<Enemy3006VerticalPillar>(*brain);
    HorizontalPillar = GetComponentInBranch<Enemy3006HorizontalPillar>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    constexpr int kStrikes = 3;
    constexpr float kRest = 0.6f;
    const Character& self = *agent.As<Character>();
    RoomProbe::From(characterActor->Center()).MeasureWalls(mapBounds);
    int AttackCount = 0;
    Vec3 TargetPos = _target ? _target->MidPosition() : characterActor->Position();
    // The count goes up when the clip strikes, not when the pillar has spawned, so the next
    // "detect_target" already sees the right number.
    const auto strike = [&](Enemy3006PillarCaster& pillar, Vec3 place) {
      pillar.ClearWarning();
      pillar.Shoot(place, token).Forget();
      ++AttackCount;
    };
    // Declared after the locals that the handlers capture by reference, so it is destroyed before
    // them. The handlers are added ahead of the base's `DoSkill`, so that no early clip event is
    // missed.
    Subscriptions listening;
    listening += OnClipEvent(self, "detect_target", [&] {
      if (_target) TargetPos = _target->characterActor->Position();
      // With three strikes, counts 0 and 1 arm the standing pillar and count 2 arms the lying one.
      // If the target is gone, the last known place is used.
      const bool isLast = AttackCount >= kStrikes - 1;
      isLast ? HorizontalPillar->ArmAtTarget(mapBounds.center, token).Forget()
             : VerticalPillar->ArmAtTarget(TargetPos, token).Forget();
    });
    listening += OnClipEvent(self, "attack_ver", [&] { strike(*VerticalPillar, TargetPos); });
    listening += OnClipEvent(self, "attack_hor", [&] { strike(*HorizontalPillar, mapBounds.center); });
    co_await ScriptedAction::DoSkill(token);
    // Either kind of strike counts. A clip that sends fewer than three would keep him waiting here
    // until the token is cancelled.
    co_await WaitUntil([&] { return AttackCount >= kStrikes; }, token);
    co_await Delay(kRest, token);
  }

  void OnFinish() override {
    ScriptedAction::OnFinish();
    // A turn that ends between a warning and its strike would otherwise leave the warning showing.
    VerticalPillar->ClearWarning();
    HorizontalPillar->ClearWarning();
  }

 private:
  Ref<Enemy3006VerticalPillar> VerticalPillar;
  Ref<Enemy3006HorizontalPillar> HorizontalPillar;
  Bounds mapBounds;
};
REGISTER_TYPE(AI3006WideRangeAction)
