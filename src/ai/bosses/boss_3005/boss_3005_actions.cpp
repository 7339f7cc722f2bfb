/*
 * Holds the boss's moves: two jumps, three kinds of gunfire, a blow with the gun and a rush. The
 * jumps choose a landing point and leave the flight to AIJumpAction through the fields that JumpTo
 * fills. The gun moves look up their gun on his branch and fire it from clip events, and the rush
 * switches on a separate hit component while its base action carries him. Waits take the action's
 * token, so a move that is cut short stops waiting; what it switched on is undone in OnFinish or
 * OnCompleted.
 */
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/room_probe.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/actions/manoeuvre_actions.h"
#include "ai/bosses/boss_3005/boss_3005_guns.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"
#include "platform/math/scalar.h"

// Old Fathom's moves. His brain knows what comes next, so none has an id.

using ComponentUtilities::GetComponentInBranch;

/// The gun as a club.
class Enemy3005MeleeWeapon : public TunedContact<Enemy3005Config, &Enemy3005Config::meleeStrikeDamage> {};
REGISTER_COMPONENT(Enemy3005MeleeWeapon)

/// The rush: it hits the hero once, and throws him clear.
class Enemy3005RushForward : public EnemyMeleeSkill {
 public:
  void OnStart() override {
    EnemyMeleeSkill::OnStart();
    // Dying in the middle of a rush ends the skill as well, so the body does not go on striking.
    character->vitals->OnKilled.Subscribe(this, &Enemy3005RushForward::EndSkill);
  }

  void OnUnitInRange(Ref<Character> target) override {
    if (!IsTuned(*this, config.get())) return;
    // The tuned value is an addition to 1: a setting of 0.5 is passed on as 1.5.
    StrikeWith(1 + config->rushForwardDamage, character, target);
    // Ends the skill at the first contact, which is what keeps the rush to a single hit.
    EndSkill();
    if (onHitBox) onHitBox();
    // Pushes the hero away from the rush's own position; one at exactly the same x goes to the
    // left.
    const float side = target->GetTransform().Position().x > GetTransform().Position().x ? 1 : -1;
    target->characterActor->GetRigidbodyComponent().AddForce(Vec3(side * config->knockBackForce, 0, 0));
  }

  AssetRef goFxSmoke;
  std::shared_ptr<const Enemy3005Config> config;
  FIELDS(Enemy3005RushForward, goFxSmoke, config)
};
REGISTER_COMPONENT(Enemy3005RushForward)

/// A leap on the way to a landing place that the subclass chooses.
class AI3005Jump : public AIJumpAction {
 public:
  void OnEndAction() override { CompleteTurn(cooldown); }

 protected:
  void JumpTo(float x, float y) {
    // Fills the state that the base jump runs on. The same action jumps again and again, so the
    // flag and the timer have to be reset along with the target.
    targetPosition = {x, y, 0};
    testDistance = glm::distance(characterActor->Position(), targetPosition);
    // Makes the flight time follow the distance: 20 units at the default speed of 40 take 0.5 s. A
    // speed of zero gives a time of 0 instead of a division by zero.
    protectedJumpTime = jumpSpeed > 0 ? testDistance / jumpSpeed : 0;
    isJumping = false;
    jumpTimer = 0;
    ShowAttack(true, jumpParameter, endJumpParameter);
  }

  float jumpSpeed = 40;
  FIELDS(AI3005Jump, jumpSpeed)
};

/// Away from the hero, to the further side of the room.
class AI3005JumpBack : public AI3005Jump {
  void SetUpJump() override {
    constexpr float kFromWall = 5;
    DetectTarget();
    // With no hero this is false, and he jumps to the right side.
    const bool isHeroRight = _target && _target->GetTransform().Position().x > mapBounds.center.x;
    // In bounds from 0 to 60 a hero at 45 sends him to 5, and a hero at 15 sends him to 55. The
    // landing height is the middle of the bounds.
    JumpTo(isHeroRight ? mapBounds.Min().x + kFromWall : mapBounds.Max().x - kFromWall, mapBounds.center.y);
  }
};
REGISTER_TYPE(AI3005JumpBack)

/// Down beside the hero, where there is more room. It does without when he is near.
class AI3005JumpNearTarget : public AI3005Jump {
 public:
  AI3005JumpNearTarget() { jumpSpeed = 30; }

 private:
  void SetUpJump() override {
    constexpr float kWallsWithin = 200;
    DetectTarget();
    const Vec3 here = characterActor->Position();
    // With the default distance, a hero 8 away is near enough and the turn is passed; one 12 away
    // is jumped at.
    if (!_target || glm::distance(_target->GetTransform().Position(), here) < nearDistance) return Skip();
    const Ref<CharacterActor> hero = _target->characterActor;
    // Measured from the hero and not from the boss, since the free room on either side of the hero
    // decides the landing.
    const RoomProbe room = RoomProbe::From(hero->Center(), {.reach = kWallsWithin});
    if (!room.HasWalls()) {
      Log::Error("{} finds no walls around the hero, and does not jump", brain->Owner().name);
      return Skip();
    }
    // With 12 free on the left and 30 on the right he lands 10 to the hero's right; a tie also
    // goes right. The height stays his own.
    const float side = room.left.distance > room.right.distance ? -1 : 1;
    JumpTo(hero->Position().x + side * nearDistance, here.y);
  }

  void Skip() {
    PassTurn();
    Complete();
  }

  float nearDistance = 10;
  FIELDS(AI3005JumpNearTarget, nearDistance)
};
REGISTER_TYPE(AI3005JumpNearTarget)

/// Five quick shots, each at where the hero is.
class AIMachineGunAction : public ScriptedAction {
 public:
  AIMachineGunAction() { coolDown = 2; }

  Task<> DoSkill(CancelToken token) override {
    constexpr int kShots = 5;
    constexpr float kRest = 0.6f;
    const auto gun = GetComponentInBranch<Enemy3005MachineGunShoot>(*brain);
    co_await ScriptedAction::DoSkill(token);
    const auto fire = [&](int) {
      // The hero's place is read afresh for each shot, so the burst follows him. The check is
      // repeated too, as the target may be lost between two shots.
      if (_target) gun->Shoot(_target->MidPosition(), token).Forget();
    };
    co_await WaitForClip(agent.As<Character>(), {.count = kShots, .delay = kRest, .onEvent = fire}, token);
  }
};
REGISTER_TYPE(AIMachineGunAction)

/// One aimed shot along the line that it shows.
class AI3005OneShotAction : public ScriptedAction {
 public:
  AI3005OneShotAction() { coolDown = 2; }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    gun = GetComponentInBranch<Enemy3005RangedShoot>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    if (!_target || gun->IsAiming) co_return;
    // Stored before the aiming starts and used again for the shot, so the hero can step off the
    // line while it shows.
    const Vec3 targetPos = _target->characterActor->Center();
    co_await gun->StartAim(targetPos, token);
    gun->IsAiming = true;
    const auto fire = [&](int) {
      gun->Shoot(targetPos, token).Forget();
      StopAiming();
    };
    co_await WaitForClip(agent.As<Character>(), {.delay = timeToCompleteAnimation, .onEvent = fire}, token);
  }

  void OnFinish() override {
    // Covers a move that ends before its shot. If IsAiming stayed set, DoSkill would return early
    // the next time.
    ScriptedAction::OnFinish();
    StopAiming();
  }

 private:
  void StopAiming() const {
    gun->IsAiming = false;
    gun->ClearWarning();
  }

  float timeToCompleteAnimation = 1;
  FIELDS(AI3005OneShotAction, timeToCompleteAnimation)

  Ref<Enemy3005RangedShoot> gun;
};
REGISTER_TYPE(AI3005OneShotAction)

/// Holds his breath, and lets it out on all sides.
class AI3005UltimateAction : public ScriptedAction {
 public:
  AI3005UltimateAction() { coolDown = 2; }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kRest = 1;
    const auto gun = GetComponentInBranch<Enemy3005Ultimate>(*brain);
    // Takes no target, so it goes off whether or not there is a hero.
    const auto fire = [&](int) { gun->Shoot(token).Forget(); };
    co_await WaitForClip(agent.As<Character>(), {.delay = kRest, .onEvent = fire}, token);
  }
};
REGISTER_TYPE(AI3005UltimateAction)

/// Brings the gun down, with a step forward on the clip's "move".
class AI3005MeleeAction : public ScriptedAction {
 public:
  AI3005MeleeAction() { coolDown = 3; }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kSeconds = 3.533f;
    co_await ScriptedAction::DoSkill(token);
    Subscriptions listening;
    // The listener ends with this coroutine, so the wait below has to outlast the clip's "move".
    listening += OnClipEvent(*agent.As<Character>(), "move", [&] {
      // Worked out when the event comes, so the step starts from where he stands then and goes the
      // way he faces.
      const Vec3 end = characterActor->Position() + characterActor->Forward() * attackDistance;
      MoveAlongCurve(characterActor, {.end = end, .duration = moveTime, .inPhysicsSteps = true}, token).Forget();
    });
    co_await Delay(kSeconds, token);
  }

 private:
  float attackDistance = 5;
  float moveTime = 0.3f;
  FIELDS(AI3005MeleeAction, attackDistance, moveTime)
};
REGISTER_TYPE(AI3005MeleeAction)

/// Gathers steam, and rushes to the further wall.
class AI3005RushForward : public AIRushForwardInBound {
 public:
  void OnInitialized() override {
    AIRushForwardInBound::OnInitialized();
    enemy3005RushForward = GetComponentInBranch<Enemy3005RushForward>(*brain);
  }

  void OnStart() override {
    AIRushForwardInBound::OnStart();
    Rush(LifeToken()).Forget();
  }

  void OnCompleted() override {
    // Ends the hit along with the move, for a rush that reached the wall without touching the
    // hero.
    enemy3005RushForward->EndSkill();
    RequestCooldown(cooldown);
    AIRushForwardInBound::OnCompleted();
  }

 private:
  Task<> Rush(CancelToken token) {
    constexpr float kUntilSmoke = 1.2f;
    co_await NextFrame(token);
    // Comes before the new yaw, so that the turn does not start from an interpolated rotation left
    // over from before.
    characterActor->ResetInterpolationRotation();
    characterActor->SetYaw(_dashDirection);
    // The hit is switched on before the smoke: contact counts during the 1.2 s of waiting as well.
    // A rush that ends within that time shows no smoke.
    enemy3005RushForward->DoSkill();
    co_await Delay(kUntilSmoke, token);
    co_await PoolManager::Spawn(enemy3005RushForward->goFxSmoke,
                                {.parent = characterActor->GetTransform(), .token = token});
  }

  float cooldown = 0.5f;
  FIELDS(AI3005RushForward, cooldown)

  Ref<Enemy3005RushForward> enemy3005RushForward;
};
REGISTER_TYPE(AI3005RushForward)
