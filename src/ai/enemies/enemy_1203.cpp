/*
 * Drives a two-part dash attack as one cancellable coroutine. OnStart listens for a flinch, lost
 * ground and a wall, while DoSkill plays the wind-up and the first dash and then tests the
 * distance to decide on the second. The three events lead to CompleteAction, which cancels the
 * pending work, completes the action and stops the dash in the director.
 */
#include "ai/abilities/action_director.h"
#include "ai/actions/ai_action_base.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"

/// The lance beetle winds up under armour and dashes, and dashes again if that leaves it near the hero. A wall, a
/// flinch or the end of the ground breaks the attack off.
class AI1203DashAction : public AIActionBase {
 public:
  void OnInitialized() override {
    AIActionBase::OnInitialized();
    _baseEnemy = agent.As<BaseEnemy>();
    if (!_actionDirector) _actionDirector = ComponentUtilities::GetComponentInBranch<ActionDirector>(*brain);
    // The clip lengths are read once and then time the phases, so changing an animation type also
    // changes how long its phase lasts.
    _chargeAnimDuration = _baseEnemy->GetAnimationDuration(chargeAnimationType);
    _attack02AnimDuration = _baseEnemy->GetAnimationDuration(attack02AnimationType);
  }

  void OnStart() override {
    AIActionBase::OnStart();
    // This one outlasts the action, because a flinch finishes the action before it is announced.
    SubscribeOnce(_baseEnemy->OnGetHurt, this, &AI1203DashAction::CompleteAction);
    SubscribeOnce(characterActor->OnGroundedStateExit, this, &AI1203DashAction::CompleteAction);
    SubscribeOnce(characterActor->OnWallHit, this, &AI1203DashAction::HandleEnemyHitWall);
  }

  void OnFinish() override {
    AIActionBase::OnFinish();
    characterActor->OnGroundedStateExit.Unsubscribe(this, &AI1203DashAction::CompleteAction);
    characterActor->OnWallHit.Unsubscribe(this, &AI1203DashAction::HandleEnemyHitWall);
    _baseEnemy->SetSuperArmor(false);  // the wind-up may have been cut short
  }

  Task<> DoSkill(CancelToken token) override {
    co_await AIActionBase::DoSkill(token);
    co_await ExecutePhase1(token);
    // Tested after the first dash has ended, so what counts is the gap that dash has left.
    if (!InvalidDistance()) co_await ExecutePhase2(token);
  }

  void CompleteAction() override {
    // Pending work is cancelled first, so the coroutine does not step into its next phase while
    // the action completes. The director is told as well, since the second dash runs without being
    // awaited.
    TokenHandler().CancelTaskPending();
    AIActionBase::CompleteAction();
    if (_actionDirector) _actionDirector->CancelAction();
  }

 private:
  Task<> ExecutePhase1(CancelToken token) {
    SetBoolAnimation("Attack", true);
    _baseEnemy->SetSuperArmor(true);
    co_await Delay(_chargeAnimDuration, token);
    SetBoolAnimation("Attack", false);
    SetBoolAnimation("Attack1", true);
    co_await _actionDirector->ExecuteAction(characterActor, EActionType::Dash, token);
    // The token is checked again so that a dash cut short does not run on into the steps below or
    // a second dash.
    token.ThrowIfCancelled();
    _baseEnemy->SetSuperArmor(false);
    SetBoolAnimation("Attack1", false);
  }

  Task<> ExecutePhase2(CancelToken token) {
    SetBoolAnimation("Attack2", true);
    co_await Delay(delayStartPhase2, token);
    FacingTarget();
    // Not awaited, so the clip sets the length of this phase: a clip of 1 second is split into 0.2
    // before the dash and 0.8 from its start. The clip must last at least delayStartPhase2.
    _actionDirector->ExecuteAction(characterActor, EActionType::Dash, token).Forget();
    co_await Delay(_attack02AnimDuration - delayStartPhase2, token);
    SetBoolAnimation("Attack2", false);
  }

  // A lost target counts as too far. With the default of 10, a gap of exactly 10 still allows the
  // second dash.
  bool InvalidDistance() const {
    return !_target ||
           glm::distance(characterActor->Position(), _target->characterActor->Position()) > distanceToPhase2;
  }

  void HandleEnemyHitWall(const Contact&) { CompleteAction(); }

  AnimationType chargeAnimationType = AnimationType::attack_0_0;
  AnimationType attack02AnimationType = AnimationType::attack_0_2;
  float distanceToPhase2 = 10;
  float delayStartPhase2 = 0.2f;
  FIELDS(AI1203DashAction, chargeAnimationType, attack02AnimationType, distanceToPhase2, delayStartPhase2)

  Ref<BaseEnemy> _baseEnemy;
  Ref<ActionDirector> _actionDirector;
  float _chargeAnimDuration = 0;
  float _attack02AnimDuration = 0;
};
REGISTER_TYPE(AI1203DashAction)
