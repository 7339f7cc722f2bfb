/*
 * Steers a kinematic body towards a target's side while it rises or falls at a fixed speed. Move
 * starts it, and touching the target or using up the range ends it, both through Arrive.
 */
#include "gameplay/scene/horizontal_mover.h"

#include "platform/core/clock.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(HorizontalMover)

namespace {

constexpr float kSamePlace = 1e-5f;

}  // namespace

void HorizontalMover::OnCreate() {
  rb = Owner().GetOrAddComponent<Rigidbody2D>();
  rb->bodyType = BodyType::Kinematic;
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, &HorizontalMover::OnTriggerEnter);
}

void HorizontalMover::Move(Ref<Transform> destination) {
  target = std::move(destination);
  isMoving = true;
}

void HorizontalMover::OnFrame() {
  if (!target) return;
  if (!isMoving) {
    rb->velocity = Vec2(0);
    return;
  }
  const Vec3 way = target->Position() - GetTransform().Position();
  const float distance = glm::length(way);
  // Only the sideways share of the speed is used: with the target 3 across and 4 up, a speed of 10
  // gives 6. The test avoids dividing by zero on the target itself.
  rb->velocity = {distance > kSamePlace ? way.x / distance * speed : 0, verticalSpeed};
  rb->SetRotation(rb->Rotation() + rotationSpeed * Clock::DeltaTime());
  // Counts speed times time, not the real path: at speed 10 a range of 20 lasts two seconds.
  distanceTravelled += speed * Clock::DeltaTime();
  if (distanceTravelled >= range) Arrive();
}

void HorizontalMover::OnTriggerEnter(Collider2D& other) {
  if (target == &other.GetTransform()) Arrive();
}

void HorizontalMover::Arrive() {
  // Stops before telling the listeners, so a listener can call Move without this stop following
  // it.
  Stop();
  OnDestinationReached();
}
