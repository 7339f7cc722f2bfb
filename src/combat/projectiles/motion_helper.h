#pragma once

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/transform.h"

class IAgent;
class Rigidbody2D;

/// Which of a body's motions are held still.
FLAG_ENUM(BodyConstraints, None = 0, FreezePositionX = 1, FreezePositionY = 2, FreezePosition = 3, FreezeRotation = 4,
          FreezeAll = 7)

/// Steers a body straight at a point or after a transform, and holds it there once it has arrived. The origin counts as
/// no target.
class MotionHelper : public Component {
 public:
  MotionHelper& SetSpeed(float speedValue);
  MotionHelper& SetTarget(Ref<Transform> newTarget);
  MotionHelper& SetTarget(Vec3 newTarget);
  /// Heads for the first wall that way. Without one nothing changes.
  MotionHelper& SetDirection(Vec2 direction, bool isFlipped);
  MotionHelper& FlipToTarget(Vec3 target);
  MotionHelper& RotateToDirection(Vec2 direction);
  MotionHelper& Pause(bool isResume, BodyConstraints freezeOption);
  MotionHelper& ResetValue();
  MotionHelper& ResetTargetPosition();

  /// Keeps turning the object to the target, until `StopRotate`.
  Task<> LookAtTarget(Ref<IAgent> target, CancelToken token);
  void StopRotate() { _isRotated = false; }

  void OnBind() override;
  void OnEnable() override { ResetValue(); }
  void OnPhysicsStep() override;
  void OnDisable() override { OnReachedDestinationSubject.Clear(); }

  /// Once for each target, with this object. Its handlers are dropped whenever the helper is disabled.
  Event<Ref<SceneObject>> OnReachedDestinationSubject;

  float minimumDistance = 0.5f;  // on each axis; at least half of a step's travel
  float raycastDistance = 500;
  LayerMask wallLayerMask;
  Vec2 castPosition{0};
  Ref<Transform> rotatorTransform;  // the part that faces the way it goes

 private:
  bool Arrive();

  Ref<Rigidbody2D> _rigidbody2D;
  Ref<Transform> _targetTransform;
  Vec3 _targetPosition{0};
  Vec3 _destination{0};
  float _speed = 30;
  bool _isChangeTarget = false;
  bool _isRotated = false;
  FIELDS(MotionHelper, _rigidbody2D, minimumDistance, raycastDistance, wallLayerMask, castPosition, rotatorTransform,
         Named("speed", _speed))
};
