/*
 * Places an object on a quadratic curve once a frame, by the share of the flight time that has
 * passed.
 */
#include "combat/projectiles/bezier_trajectory.h"

#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/scene/transform.h"

Task<> BezierTrajectoryExtension::MoveAsyncBezierCurve(Ref<Transform> transform, Vec3 p0, Vec3 p2, float speed,
                                                       float height, LinearInterpolatesType linearInterpolatesType,
                                                       CancelToken tokenCancel) {
  // The chord sets the time, so a higher arc is flown faster: 10 units at speed 5 take 2 seconds
  // whatever the `height`.
  const float duration = glm::distance(p0, p2) / speed;
  for (float elapsed = 0; elapsed < duration && transform && !tokenCancel.IsCancelled();) {
    transform->SetPosition(
        BezierTrajectory::QuadraticAuto(p0, p2, elapsed / duration, linearInterpolatesType, {0, height, 0}));
    elapsed += Clock::DeltaTime();
    if (co_await NextFrame(tokenCancel).WasCancelled()) co_return;
  }
}
