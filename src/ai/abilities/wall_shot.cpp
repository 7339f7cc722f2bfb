/*
 * Arms a pooled shot and sends it to the first wall on its line. LaunchToWall prepares one closing
 * step, the callback and then the despawn, and runs it at once if the shot cannot fly, or
 * otherwise on arrival.
 */
#include "ai/abilities/wall_shot.h"

#include <fmt/format.h>

#include "combat/actors/character.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "combat/projectiles/motion_helper.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "platform/physics/physics_2d.h"

void ArmHitBox(const SceneObject& shot, const Ref<Character>& owner, float factor, std::string_view what) {
  const auto hitBox = shot.GetComponentInChildren<SpineDamageOnTouch>(Inactive::Include);
  if (!hitBox) return Debug::LogWarning(fmt::format("{} is missing SpineDamageOnTouch", what));
  hitBox->SetAgent(owner).SetDamage([factor] { return factor; });
}

void LaunchToWall(const Rental& shot, Vec2 direction, float speed, std::function<void()> onArrival) {
  // The callback comes first, while the shot is still out of its pool. The lambda holds its own
  // copies, because it may run long after this call has returned.
  const auto arrive = [shot, onArrival = std::move(onArrival)] {
    if (onArrival) onArrival();
    PoolManager::Despawn(shot);
  };
  const Ref<MotionHelper> motion = shot ? shot->GetComponent<MotionHelper>() : nullptr;
  if (!motion) {
    Debug::LogWarning("## Projectile is missing motion helper");
    return arrive();
  }
  const Vec2 start(shot->GetTransform().Position());
  const RaycastHit2D wall = Physics2D::Raycast(start, direction, motion->raycastDistance, motion->wallLayerMask);
  // A wall beyond the helper's `raycastDistance` counts as none.
  if (!wall) return arrive();
  // The reset has to come first, or it could undo the speed and target set after it.
  motion->ResetValue().SetSpeed(speed).SetTarget(ToVec3(wall.point)).FlipToTarget(ToVec3(wall.point));
  motion->OnReachedDestinationSubject.Subscribe(arrive);
}
