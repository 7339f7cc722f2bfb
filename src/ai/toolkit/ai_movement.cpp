/*
 * Moves an agent to a point and reports the arrival through a callback, by one of two means. One
 * steers a character controller straight at the point frame by frame, while the other hands the
 * point to a navigation agent and watches its progress. Both keep a single pending callback in the
 * base, so a new order replaces the one before it. Both also feed the animator a speed, where a
 * parameter is named.
 */
#include "ai/toolkit/ai_movement.h"

#include "platform/animation/animator.h"
#include "platform/core/log.h"
#include "platform/math/geometry.h"
#include "platform/pathfinding/nav_mesh_agent.h"
#include "platform/physics/character_controller_3d.h"

REGISTER_COMPONENT(CharacterControllerBasedAIMovement)
REGISTER_COMPONENT(NavmeshBasedAIMoement)

void AIMovementBase::OnCreate() { animator = GetComponentInChildren<Animator>(); }

void AIMovementBase::ShowSpeed(float value) const {
  if (animator && !animatorSpeedParameter.empty()) animator->SetFloat(animatorSpeedParameter, value);
}

void AIMovementBase::Arrive() {
  // The member is emptied before the call, so a callback that sets off again can store its
  // successor without losing it. Later calls find nothing to run, which lets the navigation
  // version call this on every frame at rest.
  if (const Callback callback = std::exchange(reachCallback, nullptr)) callback();
}

void CharacterControllerBasedAIMovement::OnCreate() {
  AIMovementBase::OnCreate();
  controller = GetComponent<CharacterController3D>();
}

bool CharacterControllerBasedAIMovement::MoveToPosition(Vec3 point, Callback callback) {
  destination = point;
  reachCallback = std::move(callback);
  if (Math::Approximately(point, GetTransform().Position())) return false;
  return startMovement = true;
}

void CharacterControllerBasedAIMovement::OnFrame() {
  if (!startMovement) return;
  controller->SimpleMove(Math::Normalized(destination - GetTransform().Position()) * speed);
  ShowSpeed(glm::length(controller->Velocity()));
  // Measured again after the move. With `CalculateOnXZPlane` the height is left out: an offset of
  // (0, 2, 0.25) counts as 0.25 and is within the default 0.5, but otherwise it is about 2.02 and
  // the walk goes on.
  const Vec3 left = (destination - GetTransform().Position()) * Vec3(1, CalculateOnXZPlane ? 0 : 1, 1);
  if (glm::length(left) > arrivalDistance) return;
  // Cleared before the callback runs, since that may call `MoveToPosition` and set it again.
  // Clearing it afterwards would cancel the new walk.
  startMovement = false;
  Arrive();
}

void NavmeshBasedAIMoement::OnCreate() {
  AIMovementBase::OnCreate();
  agent = GetComponent<NavMeshAgent>();
}

Vec3 NavmeshBasedAIMoement::Destination() const { return agent->Destination(); }

bool NavmeshBasedAIMoement::SetOff(Vec3 point, Callback callback) {
  const bool accepted = agent->SetDestination(point);
  // Standing still after a refusal is no arrival.
  reachCallback = accepted ? std::move(callback) : nullptr;
  return accepted;
}

bool NavmeshBasedAIMoement::MoveToPosition(Vec3 point, Callback callback) {
  const bool accepted = SetOff(point, std::move(callback));
  if (!accepted) Log::Info("PROBLEEEEEM");
  return accepted;
}

void NavmeshBasedAIMoement::StopMoving() {
  // Makes the agent's own place its destination.
  if (agent) agent->SetDestination(GetTransform().Position());
}

void NavmeshBasedAIMoement::OnFrame() {
  const float speed = glm::length(agent->Velocity());
  // A share of the top speed, unlike the plain velocity shown by the controller version: 2 out of
  // 4 gives 0.5. The test avoids dividing by zero.
  ShowSpeed(agent->speed > 0 ? speed / agent->speed : 0);
  // Being close is not enough: the agent must also have no path left or be standing still.
  if (agent->IsEnabled() && agent->RemainingDistance() <= agent->stoppingDistance &&
      (!agent->HasPath() || speed == 0)) {
    Arrive();
  }
}
