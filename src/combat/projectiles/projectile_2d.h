#pragma once

#include <functional>

#include "platform/data/fields.h"
#include "platform/math/curve.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

/// A pooled missile that homes on a moving target along an arc, which lies along whichever axis has further to go. It
/// returns to its pool on arriving or on touching a wall, and stays where it is if its target is destroyed.
class Projectile2D : public Component {
 public:
  /// Gets the target on arrival, and nothing when a wall ended the flight.
  using OnReachTargetDelegate = std::function<void(Ref<Transform> target)>;

  void OnCreate() override;
  void OnFrame() override;

  /// The arc's height is the horizontal distance times `trajectoryMaxHeight`.
  void InitializeProjectile(Ref<Transform> target, float maxMoveSpeed, float trajectoryMaxHeight,
                            OnReachTargetDelegate onReachTarget);
  /// Over the flight's progress: the share of the arc's height, of the distance across the axis, and of the top speed.
  void InitializeAnimationCurves(Curve trajectory, Curve axisCorrection, Curve projectileSpeed);

  Vec3 GetProjectileMoveDir() const { return projectileMoveDir; }
  float GetNextXTrajectoryPosition() const { return nextTrajectoryPosition.x; }
  float GetNextYTrajectoryPosition() const { return nextTrajectoryPosition.y; }
  float GetNextPositionXCorrectionAbsolute() const { return nextPositionCorrectionAbsolute.x; }
  float GetNextPositionYCorrectionAbsolute() const { return nextPositionCorrectionAbsolute.y; }

 private:
  /// False when the target is at the start point, so that there is no way to go.
  bool Advance();
  void Finish(Ref<Transform> reached);

  Ref<Transform> target;
  float moveSpeed = 0;
  float maxMoveSpeed = 0;
  float trajectoryMaxRelativeHeight = 0;
  float distanceToTargetToDestroyProjectile = 1;
  Curve trajectoryAnimationCurve;
  Curve axisCorrectionAnimationCurve;
  Curve projectileSpeedAnimationCurve;
  Vec3 trajectoryStartPoint{0};
  Vec3 projectileMoveDir{0};
  Vec3 trajectoryRange{0};
  Vec2 nextTrajectoryPosition{0};
  Vec2 nextPositionCorrectionAbsolute{0};
  OnReachTargetDelegate onReachTarget;
  FIELDS(Projectile2D, distanceToTargetToDestroyProjectile, trajectoryAnimationCurve, axisCorrectionAnimationCurve,
         projectileSpeedAnimationCurve)
};
