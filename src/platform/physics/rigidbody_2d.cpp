/*
 * Keeps the motion of a two-dimensional body and matches it with the scene transform. In a step,
 * PlanStep turns forces, drag and targets into a step velocity, and FinishStep takes the place
 * where the body ended up; Show then puts the transform at or between the last two places. The
 * body remembers what it last wrote to the transform, so a difference means that something else
 * has moved it, and the transform's place wins.
 */
#include "platform/physics/rigidbody_2d.h"

#include "platform/core/log.h"
#include "platform/math/geometry.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_world_2d.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(Rigidbody2D)

Vec2 Rigidbody2D::Position() const { return WasTeleported() ? Vec2(GetTransform().Position()) : position; }

void Rigidbody2D::SetPosition(Vec2 value) {
  // Has to be asked before `position` changes, since Position reads it.
  const bool moves = value != Position();
  position = previousPosition = value;
  WriteTransform(value);
  if (moves) PhysicsWorld2D::Get().Refresh(*this);
}

float Rigidbody2D::Rotation() const {
  const Quat shown = GetTransform().Rotation();
  // While a turn is shown in part, the transform lags behind, and the full rotation is the one
  // kept aside.
  const Quat actual = lastTurn != 0 && shown == shownRotation ? turnedRotation : shown;
  return Math::SignedAngle(Vec2(0, 1), Vec2(actual * Vec3(0, 1, 0)));
}

void Rigidbody2D::SetRotation(float degrees) {
  // Completes a partly shown turn first, so that the new one starts from the actual rotation.
  // Clearing `lastTurn` then keeps it from being blended.
  ShowTurn(1);
  Turn(Math::DeltaAngle(Rotation(), degrees));
  lastTurn = 0;
  PhysicsWorld2D::Get().Refresh(*this);
}

void Rigidbody2D::AddForce(Vec2 force, ForceMode mode) {
  if (!IsDynamic()) return;
  // A force waits for PlanStep, which spreads it over the step. Other modes act at once: 6 on a
  // usable mass of 2 adds a speed of 3.
  if (mode == ForceMode::Force) {
    pendingForce += force;
  } else {
    velocity += force / UsableMass();
  }
}

void Rigidbody2D::AddForceAtPosition(Vec2 force, Vec2 point, ForceMode mode) {
  AddForce(force, mode);
  AddTorque(Math::Cross(point - Position(), force), mode);
}

void Rigidbody2D::AddTorque(float torque, ForceMode mode) {
  if (!IsDynamic() || freezeRotation) return;
  if (mode == ForceMode::Force) {
    pendingTorque += torque;
  } else {
    angularVelocity += torque / Inertia() * Math::kRadToDeg;
  }
}

float Rigidbody2D::Inertia() const {
  std::optional<Rect> extent;
  for (Collider2D* collider : Colliders()) {
    if (!collider->IsSolid()) continue;
    const Rect bounds = collider->GetBounds().ToRect();
    extent = extent ? extent->Union(bounds) : bounds;
  }
  constexpr float kLeastInertiaPerMass = 1e-3f;
  // The inertia of a filled box around the solid colliders: a usable mass of 2 and a size of 3 by
  // 4 give 2 * 25 / 12, about 4.17. Without solids it equals the mass.
  return UsableMass() * (extent ? std::max(Math::SqrLength(extent->Size()) / 12, kLeastInertiaPerMass) : 1);
}

Vec2 Rigidbody2D::GetPointVelocity(Vec2 point) const {
  if (bodyType == BodyType::Static) return Vec2(0);
  const float spin = (turnedToTarget ? stepSpin : angularVelocity * timeScale) * Math::kDegToRad;
  return (movedToTarget ? stepVelocity : velocity * timeScale) + Math::Perpendicular(point - Position()) * spin;
}

std::vector<Collider2D*> Rigidbody2D::Colliders() const {
  PhysicsWorld2D::Get().CatchUp();
  return colliders;
}

void Rigidbody2D::ShowAt(Vec2 point) {
  FollowTransform();
  WriteTransform(point);
}

void Rigidbody2D::WriteTransform(Vec2 point) {
  Transform& transform = GetTransform();
  if (const Vec3 shown = transform.Position(); Vec2(shown) != point) transform.SetPosition(Vec3(point, shown.z));
  // Reads the place back, since the transform may round it, and a mismatch would pass for a
  // teleport.
  if (shownPosition) shownPosition = Vec2(transform.Position());
}

void Rigidbody2D::OnEnable() {
  shownPosition = position = previousPosition = Vec2(GetTransform().Position());
  PhysicsWorld2D::Get().Add(*this);
}

void Rigidbody2D::OnDisable() {
  PhysicsWorld2D::Get().Remove(*this);
  shownPosition.reset();
  moveTarget.reset();
  turnTarget.reset();
  velocity = pendingForce = Vec2(0);
  angularVelocity = pendingTorque = lastTurn = 0;
  movedToTarget = turnedToTarget = false;
}

// An empty `shownPosition` equals no place, so a disabled body also counts as teleported and
// Position reads the transform.
bool Rigidbody2D::WasTeleported() const { return shownPosition != Vec2(GetTransform().Position()); }

void Rigidbody2D::FollowTransform() {
  if (shownPosition && WasTeleported()) shownPosition = position = previousPosition = Vec2(GetTransform().Position());
}

void Rigidbody2D::Turn(float degrees) {
  Transform& transform = GetTransform();
  turnedRotation = glm::normalize(RotationZ(degrees) * transform.Rotation());
  transform.SetRotation(turnedRotation);
  shownRotation = transform.Rotation();
}

void Rigidbody2D::ShowTurn(float blend) {
  if (lastTurn == 0) return;
  Transform& transform = GetTransform();
  if (transform.Rotation() != shownRotation) {
    lastTurn = 0;  // Someone else has turned it since.
    return;
  }
  // Turns back from the full rotation: after a turn of 10 degrees, a blend of 0.25 shows it 7.5
  // degrees short.
  transform.SetRotation(RotationZ(lastTurn * (blend - 1)) * turnedRotation);
  shownRotation = transform.Rotation();
}

void Rigidbody2D::Show(float blend) {
  FollowTransform();
  WriteTransform(blend < 1 ? Math::Lerp(previousPosition, position, blend) : position);
  ShowTurn(blend);
}

void Rigidbody2D::PlanStep(float seconds, Vec2 gravity) {
  FollowTransform();
  const bool moves = simulated && bodyType != BodyType::Static;
  if (moves && IsDynamic()) {
    const float ownSeconds = seconds * timeScale;
    velocity += (gravity * gravityScale + pendingForce / UsableMass()) * ownSeconds;
    // Dividing slows the body without ever reversing it, for drag of 0 or more: a drag of 2 over
    // 0.02 seconds divides by 1.04.
    velocity /= 1 + linearDrag * ownSeconds;
    if (pendingTorque != 0) angularVelocity += pendingTorque / Inertia() * Math::kRadToDeg * ownSeconds;
    angularVelocity /= 1 + angularDrag * ownSeconds;
    if (freezeX) velocity.x = 0;
    if (freezeY) velocity.y = 0;
    if (freezeRotation) angularVelocity = 0;
  }
  const float pace = moves ? timeScale : 0;
  movedToTarget = moves && moveTarget;
  turnedToTarget = moves && turnTarget;
  // The velocity that arrives exactly at the end of the step, whatever the time scale: 0.1 away in
  // 0.02 seconds makes 5.
  stepVelocity = movedToTarget ? (*moveTarget - position) / seconds : velocity * pace;
  stepSpin = turnedToTarget ? Math::DeltaAngle(Rotation(), *turnTarget) / seconds : angularVelocity * pace;
  if (!std::isfinite(Math::SqrLength(stepVelocity) + stepSpin)) {
    Log::Error("The body of {} was given a velocity that is not finite", Owner().Path());
    stepVelocity = velocity = Vec2(0);
    stepSpin = angularVelocity = 0;
  }
  // Forces and targets last for one step and are dropped even if the body did not move.
  pendingForce = Vec2(0);
  pendingTorque = 0;
  moveTarget.reset();
  turnTarget.reset();
}

void Rigidbody2D::FinishStep(Vec2 end, float turn) {
  // A body below another goes along with it, whichever of the two finishes its step first.
  const Vec2 carried = shownPosition ? Vec2(GetTransform().Position()) - *shownPosition : Vec2(0);
  // Both ends of the step shift by the same amount, so blending between them does not smear the
  // carried distance.
  previousPosition = std::exchange(position, end + carried) + carried;
  WriteTransform(position);
  // Stored even when 0, so that ShowTurn does not blend the turn of an earlier step again.
  lastTurn = turn;
  if (turn != 0) Turn(turn);
}
