#pragma once

#include <vector>

#include "platform/core/ref.h"
#include "platform/physics/collider_3d.h"
#include "platform/physics/query_filter.h"

/// What a cast met. It reads as false when it met nothing.
struct RaycastHit3D {
  Ref<Collider3D> collider;
  Vec3 point{0};
  Vec3 normal{0};
  float distance = 0;  // 0 when it started inside

  explicit operator bool() const { return static_cast<bool>(collider); }
};

/// Questions to the 3D world, by the same rules as `Physics2D`. The battle does not take place there; it serves the
/// general-purpose inventory, AI and character code, and tests each collider in turn, which suits a few dozen.
namespace Physics3D {

RaycastHit3D Raycast(Vec3 origin, Vec3 direction, float distance, QueryFilter filter = {});
/// Sweeps a `RoundedBox::Sphere`, `Capsule` or `Box`.
std::vector<RaycastHit3D> CastAll(const RoundedBox& shape, Vec3 direction, float distance, QueryFilter filter = {});
std::vector<RaycastHit3D> SphereCastAll(Vec3 origin, float radius, Vec3 direction, float distance,
                                        QueryFilter filter = {});

/// In the order in which they were switched on.
std::vector<Ref<Collider3D>> Overlap(const RoundedBox& shape, QueryFilter filter = {});
std::vector<Ref<Collider3D>> OverlapSphere(Vec3 center, float radius, QueryFilter filter = {});

TouchEvents<Collider3D>& TouchesOf(SceneObject& object);

}  // namespace Physics3D
