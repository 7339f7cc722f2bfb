/*
 * Spreads a sudden move of the body over several frames by starting from the pose that the
 * graphics had last, not from the one their parent has carried them to. `OnFrame` runs the
 * subclass's `Lerp`, which may use the rotation half, the step half or both. The teleport flag is
 * cleared only afterwards, so that both halves see it.
 */
#include "movement/graphics/graphics_lerpers.h"

#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(CharacterRotationLerper)
REGISTER_COMPONENT(CharacterStepLerper)
REGISTER_COMPONENT(CharacterGraphicsRootController)

namespace {

constexpr float kLeastSnap = 0.01f;

}  // namespace

void CharacterGraphicsLerper::OnEnable() {
  teleportFlag = true;  // It has no earlier place to come from, or only that of its last life.
  if (characterActor) characterActor->OnTeleport.Subscribe(this, [this] { teleportFlag = true; }).Until(DisableToken());
}

void CharacterGraphicsLerper::OnFrame() {
  if (!HasActor()) return;
  Lerp();
  teleportFlag = false;
}

void CharacterGraphicsLerper::LerpRotation(float speed) {
  Transform& transform = GetTransform();
  if (teleportFlag) {
    transform.SetLocalRotation({});
  } else {
    transform.SetRotation(Math::Slerp(previousRotation, characterActor->Rotation(), speed * Clock::DeltaTime()));
  }
  previousRotation = transform.Rotation();
}

void CharacterGraphicsLerper::LerpSteps(const StepSpeeds& speeds) {
  if (teleportFlag) return GetTransform().SetPosition(previousPosition = characterActor->GetTransform().Position());

  const float dt = Clock::DeltaTime();
  const Vec3 behind = characterActor->GetTransform().Position() - previousPosition;
  // Only the part along the body's up direction is eased; the rest of the movement is taken over
  // in full below.
  const Vec3 vertical = Math::Project(behind, characterActor->Up());
  const bool snapped = std::abs(characterActor->ToLocal(characterActor->GroundProbingDisplacement).y) >= kLeastSnap;
  // Each new snap restarts the recovery, so on a flight of stairs the easing stays near its slow
  // end.
  recoveryTimer = snapped ? 0 : recoveryTimer + dt;

  const bool rises = characterActor->ToLocal(vertical).y >= 0;
  const float slowest = std::max(rises ? speeds.positiveDisplacementSpeed : speeds.negativeDisplacementSpeed, 0.0f);
  // A duration of zero counts as fully recovered, and avoids the division.
  const float recovered = speeds.recoveryDuration > 0 ? recoveryTimer / speeds.recoveryDuration : 1;
  // With `CharacterStepLerper`'s defaults, a rise right after a snap has speed 20, which covers
  // 0.4 of the gap in a frame of 0.02 s. Half a second later the speed is 110, and the clamp
  // closes the gap at once.
  const float speed = std::min(Math::Lerp(slowest, speeds.maxRecoverySpeed, recovered), speeds.maxRecoverySpeed);
  previousPosition += behind - vertical + vertical * Math::Clamp01(speed * dt);
  GetTransform().SetPosition(previousPosition);
}

void CharacterStepLerper::Lerp() {
  LerpSteps({positiveDisplacementSpeed, negativeDisplacementSpeed, recoveryDuration, maxRecoverySpeed});
}

void CharacterGraphicsRootController::Lerp() {
  if (lerpRotation) LerpRotation(rotationLerpSpeed);
  if (lerpVerticalDisplacement) CharacterStepLerper::Lerp();
}
