#pragma once

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Collider2D;
class Rigidbody2D;

/// Drifts sideways towards a target while it rises and spins.
class HorizontalMover : public Component {
 public:
  void Move(Ref<Transform> destination);
  void Stop() { isMoving = false; }

  void OnCreate() override;
  void OnFrame() override;

  float speed = 5;
  float verticalSpeed = 2;
  float rotationSpeed = 50;  // degrees per second
  float range = 10;          // of all its moves together
  /// It has touched the target, or used up its range.
  Event<> OnDestinationReached;

 private:
  void OnTriggerEnter(Collider2D& other);
  void Arrive();

  Ref<Transform> target;
  Ref<Rigidbody2D> rb;
  bool isMoving = false;
  float distanceTravelled = 0;
  FIELDS(HorizontalMover, target, speed, verticalSpeed, rotationSpeed, range)
};
