/*
 * Runs the boss's tricks as short actions that follow one another, each choosing its part by
 * skillType. They hand his state on through the actor: one action switches gravity, an animation
 * flag or the sprite rotator, and a later one may rely on it or undo it. Gravity goes off in the
 * beam's dash and in the teleport for the cards, and comes back in AI3019AppearAction and at the
 * end of ThrowCards. An action added or reordered must keep these pairs together. The projectiles
 * themselves are left to Enemy3019ShootAction.
 */
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/fall.h"
#include "ai/actions/ai_action_base.h"
#include "ai/bosses/boss_3019/boss_3019_shots.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/core/wait.h"

// Abracadaver's balls, his beam and his cards. Each takes several actions, which leave him the way that the next
// expects him.

using ComponentUtilities::GetComponentInBranch;

namespace {

/// His four tricks.
ENUM(ESkillType, BouncingBall, HatBeam, CardsThrow, HatGuess)

}  // namespace

/// What his moves share.
class AI3019Action : public ScriptedAction {
 public:
  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    _enemy3019ShootAction = GetComponentInBranch<Enemy3019ShootAction>(*brain);
    _fall = GetComponentInBranch<Fall>(*brain);
  }

  ESkillType skillType = ESkillType::BouncingBall;
  FIELDS(AI3019Action, skillType)

 protected:
  float LengthOf(AnimationType clip) const { return agent.As<Character>()->GetAnimationDuration(clip); }

  Ref<Enemy3019ShootAction> _enemy3019ShootAction;
  Ref<Fall> _fall;
};

/// Falls out of the air after the beam, and climbs out of his hat.
class AI3019AppearAction : public AI3019Action {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await AI3019Action::DoSkill(token);
    if (skillType != ESkillType::HatBeam) co_return;
    SetBoolAnimation("Appear", true);
    // The beam's dash switched this off. It has to be on before the wait below, or he would hang
    // in the air and not reach the floor.
    _fall->EnableGravity = true;
    co_await WaitUntil([&] { return characterActor->IsGrounded(); }, token);
    SetBoolAnimation("Appear", false);
    // The landing clip plays out before the action ends, so the next one starts with him standing.
    co_await Delay(LengthOf(landingAnimation), token);
  }

 private:
  AnimationType landingAnimation = AnimationType::attack_2_1;
  FIELDS(AI3019AppearAction, landingAnimation)
};
REGISTER_TYPE(AI3019AppearAction)

/// The spring away from the hero before the balls; or up into the air, where the beam shines out of his hat.
class AI3019DashAction : public AI3019Action {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await AI3019Action::DoSkill(token);
    if (!_target) co_return;
    if (skillType == ESkillType::BouncingBall) co_await ExecuteBoucingBall(token);
    if (skillType == ESkillType::HatBeam) co_await ExecuteHatBeamDash(token);
  }

 private:
  const Enemy3019DashAction& Kit() const { return *GetComponentInBranch<Enemy3019DashAction>(*brain); }

  Task<> ExecuteBoucingBall(CancelToken token) {
    // Not awaited: the delay before the hit box goes off runs alongside the dash, and the box
    // comes back as soon as the dash is over.
    characterActor->ActivateHitBox(false, delayDisableHitBox, token).Forget();
    SetBoolAnimation("Attack", true);
    co_await Kit().Dash(dashConfig, token);
    characterActor->ActivateHitBox(true, 0, token).Forget();
  }

  Task<> ExecuteHatBeamDash(CancelToken token) {
    // Both are needed before the dash, so that he stays up for the whole beam. Gravity is left off
    // when this ends, and AI3019AppearAction brings him down.
    _fall->EnableGravity = false;
    characterActor->ForceNotGrounded();
    SetBoolAnimation("Attack", true);
    co_await Kit().Dash(dashConfig, token);
    // Linked to the action's token, so the beam ends with the action if that is cancelled, and can
    // also be ended alone below.
    const CancelSource beam = CancelSource::Linked({token});
    _enemy3019ShootAction->ShootBeam(activeBeamDuration, delayBeforeActive, deactiveBeamDuration, beam.Token())
        .Forget();
    // The beam shines while he follows, so followDuration decides how long the two last together.
    co_await Kit().SmoothFollowTarget(_target, followDuration, followSpeed, followInertiaTime, beam.Token());
    // Stops a beam that still has some of its own times to run, once the following is over.
    beam.Cancel();
    SetBoolAnimation("Attack", false);
  }

  DashConfig dashConfig;
  float delayDisableHitBox = 0;
  float activeBeamDuration = 2;
  float delayBeforeActive = 1;
  float deactiveBeamDuration = 1;
  float followDuration = 7;
  float followSpeed = 10;
  float followInertiaTime = 1;
  FIELDS(AI3019DashAction, dashConfig, delayDisableHitBox, activeBeamDuration, delayBeforeActive, deactiveBeamDuration,
         followDuration, followSpeed, followInertiaTime)
};
REGISTER_TYPE(AI3019DashAction)

/// A ball or a card on each "shoot" of his clip.
class AI3019ShootAction : public AI3019Action {
 public:
  void OnFinish() override {
    AI3019Action::OnFinish();
    // Undoes AI3019TransformAction, which may have switched the rotator off. It stands in OnFinish
    // and not at the end of DoSkill, which can return early.
    if (const auto rotator = characterActor->GetComponentInChildren<CharacterSpriteRotator>()) rotator->Disable = false;
  }

  Task<> DoSkill(CancelToken token) override {
    _ballCounter = _cardCounter = 0;
    Subscriptions listening;
    // Subscribed before the base DoSkill is awaited, so that a "shoot" during that wait is not
    // missed. The lambda uses this coroutine's own token by reference and must not outlive it.
    listening += OnClipEvent(*agent.As<Character>(), "shoot", [&] {
      if (skillType == ESkillType::BouncingBall) ShootBall(token).Forget();
      if (skillType == ESkillType::CardsThrow) ThrowCard(token);
    });
    co_await AI3019Action::DoSkill(token);
    if (!_target) co_return;
    if (skillType == ESkillType::CardsThrow) co_return co_await ThrowCards(token);
    co_await Delay(LengthOf(shootAnimation), token);
  }

 private:
  Task<> ShootBall(CancelToken token) {
    co_await _enemy3019ShootAction->Shoot(delayShootBall, token);
    // Counted once the shot is out. With totalBalls at 2 the first ball makes 1 and the second
    // makes 2, which starts the timer of ballExistTime.
    if (++_ballCounter >= totalBalls) _enemy3019ShootAction->StartBallTimer(ballExistTime);
  }

  void ThrowCard(const CancelToken& token) {
    if (_cardCounter > totalCards) return;
    // Counted before the card is spawned, so the wait in ThrowCards depends on the throws and not
    // on how long a spawn takes.
    ++_cardCounter;
    FacingTarget();
    _enemy3019ShootAction->SetCardAnimationParam("Attack");
    _enemy3019ShootAction->ShootCard(_target, token).Forget();
  }

  Task<> ThrowCards(CancelToken token) {
    _enemy3019ShootAction->ActivateCardVisual(true);
    co_await Delay(LengthOf(chargeAnimation), token);
    // Starts the clip whose "shoot" events call ThrowCard. The wait below therefore ends only if
    // that clip sends enough of them.
    SetBoolAnimation("Attack", true);
    co_await WaitUntil([&] { return _cardCounter >= totalCards; }, token);
    SetBoolAnimation("Attack", false);
    _enemy3019ShootAction->SetCardAnimationParam("End");
    co_await Delay(delayBeforeFinish, token);
    // The teleport before the cards left him hanging without gravity, and here he drops again.
    _fall->EnableGravity = true;
    _enemy3019ShootAction->ActivateCardVisual(false);
  }

  float ballExistTime = 10;  // after the last ball
  float delayShootBall = 0.1f;
  int totalBalls = 2;
  AnimationType chargeAnimation = AnimationType::attack_3;
  float delayBeforeFinish = 0.15f;
  int totalCards = 3;
  AnimationType shootAnimation = AnimationType::attack_0;
  FIELDS(AI3019ShootAction, ballExistTime, delayShootBall, totalBalls, chargeAnimation, delayBeforeFinish, totalCards,
         shootAnimation)

  int _ballCounter = 0;
  int _cardCounter = 0;
};
REGISTER_TYPE(AI3019ShootAction)

/// To the hero, before the balls and the cards.
class AI3019TeleportAction : public AI3019Action {
 public:
  Task<> DoSkill(CancelToken token) override {
    const auto teleport = GetComponentInBranch<Enemy3019TeleportAction>(*brain);
    co_await AI3019Action::DoSkill(token);
    if (!_target) co_return;
    if (skillType == ESkillType::BouncingBall) teleport->Teleport(_target->MidPosition(), teleportConfig);
    if (skillType == ESkillType::CardsThrow) {
      // Gravity goes off and the ground is let go before he is moved, so that he stays up there
      // for the throws.
      _fall->EnableGravity = false;
      characterActor->ForceNotGrounded();
      teleport->PerformTeleportAction(_target->characterActor->Position(), teleportDistance);
    }
    // Turned after the move, since the teleport may have put him on the hero's other side.
    FacingTarget();
  }

 private:
  TeleportConfig teleportConfig;
  Vec2 teleportDistance{0};
  FIELDS(AI3019TeleportAction, teleportConfig, teleportDistance)
};
REGISTER_TYPE(AI3019TeleportAction)

/// Climbs into his hat.
class AI3019TransformAction : public AI3019Action {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await AI3019Action::DoSkill(token);
    co_await Delay(LengthOf(chargeAnimation), token);
    SetBoolAnimation("Transform", true);
    const auto rotator = characterActor->GetComponentInChildren<CharacterSpriteRotator>();
    if (rotator && !characterActor->IsFacingRight()) {
      // The rotator is switched off first so that it does not turn the sprite again after the
      // rotation is set here. Facing right, nothing is touched.
      rotator->Disable = true;
      rotator->GetTransform().SetRotation(Quat(1, 0, 0, 0));
    }
    co_await Delay(LengthOf(appearHatAnimation), token);
    SetBoolAnimation("Transform", false);
    // Left on at the end, for the action that comes next.
    SetBoolAnimation("Attack", true);
  }

 private:
  AnimationType chargeAnimation = AnimationType::attack_2;
  AnimationType appearHatAnimation = AnimationType::attack_2_2;
  FIELDS(AI3019TransformAction, chargeAnimation, appearHatAnimation)
};
REGISTER_TYPE(AI3019TransformAction)
