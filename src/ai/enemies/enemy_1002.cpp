/*
 * A melee strike whose clip event pushes the body forward and brakes it after moveTime, while each
 * physics step stops it at a ledge and applies gravity. It completes on a timer of its own, not on
 * a clip event.
 */
#include "ai/enemies/enemy_1002.h"

#include "ai/abilities/fall.h"
#include "ai/engine/brain.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

REGISTER_TYPE(AI1002MeleeAction)

void AI1002MeleeAction::OnInitialized() {
  AIMeleeAction::OnInitialized();
  _fall = brain->GetComponent<Fall>();
}

void AI1002MeleeAction::OnStart() {
  AIMeleeAction::OnStart();
  FaceNextFrame().Forget();
}

Task<> AI1002MeleeAction::FaceNextFrame() {
  co_await NextFrame(RentalToken());
  FacingTarget();
}

Task<> AI1002MeleeAction::WaitAnimationForComplete() {
  // Death completes it too, and only a restart does not.
  const CancelToken run = actionCancelToken.Renew() | RentalToken();
  // WasCancelled lets the method go on after a cut-off wait, so the check of run decides the
  // outcome.
  co_await Delay(TimeToCompleteAnimation(), run | LifeToken()).WasCancelled();
  if (!run.IsCancelled()) CompleteWithCooldown(cooldown);
}

void AI1002MeleeAction::AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) {
  if (event.name != MOVE_EVENT) return;
  characterActor->GetRigidbodyComponent().AddForce(characterActor->Forward() * moveForce);
  OnCompleted().Forget();
}

Task<> AI1002MeleeAction::OnCompleted() {
  constexpr float kBraking = 100;
  co_await Delay(moveTime, LifeToken());
  // A planar speed of up to 100 drops to zero in this single step, while 130 would still leave 30.
  characterActor->SetPlanarVelocity(Math::MoveTowards(characterActor->PlanarVelocity(), Vec3(0), kBraking));
}

void AI1002MeleeAction::OnFixedUpdate() {
  // The strike keeps to the ground that its warning lies on.
  if (characterActor->WillFallIfContinueMoving(characterActor->Velocity())) characterActor->StopMove();
  if (_fall && !characterActor->IsKinematic()) _fall->ProcessGravity(characterActor->FixedDeltaTime());
}
