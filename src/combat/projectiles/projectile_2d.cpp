/*
 * Flies a missile by computing its place from its progress between the launch point and wherever
 * the target is now. `InitializeProjectile` starts a flight, for which the curves must be set;
 * `OnFrame` then calls `Advance` until arrival, unless a wall touch comes first. Both endings go
 * through `Finish`, which reports and returns the object to its pool.
 */
#include "combat/projectiles/projectile_2d.h"

#include <cmath>
#include <utility>

#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/clock.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(Projectile2D)

void Projectile2D::OnCreate() {
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, [this](Collider2D& other) {
    if (other.Owner().Layer() == Layers::Wall) Finish(nullptr);
  });
}

void Projectile2D::InitializeProjectile(Ref<Transform> target, float maxMoveSpeed, float trajectoryMaxHeight,
                                        OnReachTargetDelegate onReachTarget) {
  this->target = target;
  this->maxMoveSpeed = maxMoveSpeed;
  this->onReachTarget = std::move(onReachTarget);
  trajectoryStartPoint = GetTransform().Position();
  // Fixed at launch: 8 apart with 0.5 gives an arc of 4, even if the target moves later. A target
  // straight above gives none.
  trajectoryMaxRelativeHeight = std::abs(target->Position().x - trajectoryStartPoint.x) * trajectoryMaxHeight;
}

void Projectile2D::InitializeAnimationCurves(Curve trajectory, Curve axisCorrection, Curve projectileSpeed) {
  trajectoryAnimationCurve = std::move(trajectory);
  axisCorrectionAnimationCurve = std::move(axisCorrection);
  projectileSpeedAnimationCurve = std::move(projectileSpeed);
}

void Projectile2D::OnFrame() {
  if (!target) return;
  if (!Advance() ||
      glm::distance(GetTransform().Position(), target->Position()) < distanceToTargetToDestroyProjectile) {
    Finish(target);
  }
}

bool Projectile2D::Advance() {
  trajectoryRange = target->Position() - trajectoryStartPoint;
  const bool vertical = std::abs(trajectoryRange.x) < std::abs(trajectoryRange.y);
  const int along = vertical ? 1 : 0;
  const int across = 1 - along;
  if (std::abs(trajectoryRange[along]) <= 0.00001f) return false;

  const Vec3 position = GetTransform().Position();
  Vec3 next{0};
  next[along] = position[along] + (trajectoryRange[along] < 0 ? -moveSpeed : moveSpeed) * Clock::DeltaTime();
  // The signs cancel, so this grows towards 1 in either direction: on the way from 0 to -10, a
  // place of -4 is 0.4.
  const float progress = (next[along] - trajectoryStartPoint[along]) / trajectoryRange[along];

  // A steep throw bulges to the side that keeps it above the straight line.
  const float side = vertical && trajectoryRange.x * trajectoryRange.y > 0 ? -1 : 1;
  nextTrajectoryPosition[across] = side * trajectoryAnimationCurve.Evaluate(progress) * trajectoryMaxRelativeHeight;
  // To end on the target, the arc's curve has to come back to 0 and this one has to reach 1.
  nextPositionCorrectionAbsolute[across] = axisCorrectionAnimationCurve.Evaluate(progress) * trajectoryRange[across];
  next[across] = trajectoryStartPoint[across] + nextTrajectoryPosition[across] + nextPositionCorrectionAbsolute[across];
  // Takes effect on the next frame, so the curve must be above 0 at the start for a new missile to
  // get going.
  moveSpeed = projectileSpeedAnimationCurve.Evaluate(progress) * maxMoveSpeed;

  projectileMoveDir = next - position;
  GetTransform().SetPosition(next);
  return true;
}

void Projectile2D::Finish(Ref<Transform> reached) {
  // `reached` is a separate reference, so clearing `target` does not empty it. The callback is
  // taken out before it runs, so a further touch cannot report twice.
  target.Reset();
  if (const OnReachTargetDelegate callback = std::exchange(onReachTarget, nullptr)) callback(reached);
  PoolManager::Despawn(Owner());
}
