/*
 * Runs an attack's skill as a coroutine and completes the action when it ends. OnStart looks for
 * the target and starts RunSkill, which awaits DoSkill and then calls CompleteAction. That writes
 * to the blackboard, completes, and disposes the token handler. The cooldown action is the
 * counterpart: it waits for the time found on the blackboard and then lowers the cooldown flag.
 */
#include "ai/actions/ai_action_base.h"

#include "ai/engine/black_board.h"
#include "ai/engine/targeting.h"
#include "combat/actors/character.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

REGISTER_TYPE(AIActionBase)
REGISTER_TYPE(AICooldownAction)

void TargetedActionBase::DetectTarget() {
  Targeting::Detect(_target, hasTarget, *blackBoard, gameObjectKeyName, targetTag);
}

void TargetedActionBase::FacingTarget() {
  if (!faceTarget || !_target) return DetectTarget();
  characterActor->ResetInterpolationRotation();
  characterActor->FacingTarget(_target->GetTransform().Position());
}

TokenCancellationHandler& AIActionBase::TokenHandler() {
  // Each completion disposes the handler, so the next run needs a new one.
  if (!_tokenHandler || _tokenHandler->IsDisposed()) _tokenHandler = std::make_unique<TokenCancellationHandler>();
  return *_tokenHandler;
}

void AIActionBase::OnStart() {
  TargetedActionBase::OnStart();
  SetPriorityLevel(PriorityLevel::Medium);
  DetectTarget();
  RunSkill().Forget();
}

Task<> AIActionBase::RunSkill() {
  // Each start takes its own number. If run 1 is still winding down when a second start raises
  // `runs` to 2, run 1 no longer matches and completes nothing.
  const int run = ++runs;
  const CancelToken rental = RentalToken();
  // The rental again, because an early completion drops the handler's links.
  try {
    co_await DoSkill(TokenHandler().Renew({LifeToken()}).Token() | rental);
  } catch (...) {
    Log::Exception("AIActionBase::DoSkill");  // A cancellation is none.
  }
  // Completing would otherwise end a newer run, or reach into the agent's next life.
  if (run == runs && !rental.IsCancelled()) CompleteAction();
}

Task<> AIActionBase::DoSkill(CancelToken token) {
  co_await NextFrame(token);
  FacingTarget();
}

void AIActionBase::CompleteAction() {
  // Written first, so that the cooldown is already requested when the action counts as complete.
  ConfigBlackBoard();
  Complete();
  if (_tokenHandler) _tokenHandler->Dispose();
}

void AIActionBase::ConfigBlackBoard() {
  // An exception in an override must not keep CompleteAction from reaching Complete.
  Guarded("AIActionBase::SetBlackBoardValue", [this] { SetBlackBoardValue(); });
}

void AIActionBase::SetBlackBoardValue() {
  if (isUsingCooldown) RequestCooldown(coolDown);
}

void ScriptedAction::SetBlackBoardValue() {
  AIActionBase::SetBlackBoardValue();
  PassTurn(Next());
}

void AICooldownAction::OnStart() {
  BlackboardActionBase::OnStart();
  SetPriorityLevel(PriorityLevel::Medium);
  WaitForComplete().Forget();
}

Task<> AICooldownAction::WaitForComplete() {
  const CancelToken rental = RentalToken();
  // A cancelled wait comes back as a result instead of an exception, so the flag below is lowered
  // even when the agent's life ends early. Only the completion is held back once the rental is
  // over.
  co_await DelayOnActor(characterActor, blackBoard->GetFloat(GameWorldIds::CooldownTimer), LifeToken()).WasCancelled();
  if (blackBoard) blackBoard->SetBool(GameWorldIds::CooldownActive, false);
  if (!rental.IsCancelled()) Complete();
}
