/*
 * Gaps are measured in layers: a point against a box, then a line, then all edges of a solid, each
 * time ignoring the radii. Separate runs this both ways where needed and takes the radii off at
 * the end, and Sweep calls it again after each leap towards the target.
 */
#include "platform/physics/rounded_box.h"

#include "platform/math/geometry.h"

namespace {

constexpr float kTolerance = 1e-4f;
constexpr int kSearchSteps = 32;

/// From a point to a box without its radius.
Gap3D FromPoint(Vec3 point, const RoundedBox& box) {
  const Vec3 local = glm::conjugate(box.rotation) * (point - box.center);
  const Vec3 outside = local - glm::clamp(local, -box.halfSize, box.halfSize);
  float distance = glm::length(outside);
  Vec3 normal = Math::Normalized(outside);
  // The point is inside or on the box, so the nearest face decides. With a half size of (1, 2, 3)
  // and a local point (0.5, 0, 0), the heights are (-0.5, -2, -3): the greatest is x, and the
  // depth -0.5.
  if (normal == Vec3(0)) {
    const Vec3 height = glm::abs(local) - box.halfSize;
    const int axis = height.y >= height.x && height.y >= height.z ? 1 : height.x >= height.z ? 0 : 2;
    distance = height[axis];
    normal[axis] = Math::Sign(local[axis]);
  }
  normal = box.rotation * normal;
  return {distance, normal, point - normal * distance};
}

/// The distance to a convex solid has a single dip along any line, so narrowing down by thirds finds it.
Gap3D FromLine(Vec3 from, Vec3 to, const RoundedBox& box) {
  // Each step keeps two thirds of the line, so 32 steps bring one of length 20 below half the
  // tolerance.
  for (int step = 0; step < kSearchSteps && glm::distance(from, to) > kTolerance / 2; ++step) {
    const Vec3 third = (to - from) / 3.0f;
    if (FromPoint(from + third, box).distance <= FromPoint(to - third, box).distance) {
      to -= third;
    } else {
      from += third;
    }
  }
  return FromPoint((from + to) / 2.0f, box);
}

Gap3D FromEdges(const RoundedBox& edges, const RoundedBox& box) {
  const Vec3 half = edges.halfSize;
  if (half == Vec3(0)) return FromPoint(edges.center, box);
  Gap3D nearest{Math::kInfinity};
  for (int axis = 0; axis < 3; ++axis) {
    if (half[axis] == 0) continue;
    const int u = (axis + 1) % 3;
    const int v = (axis + 2) % 3;
    // Bit 0 of `corner` picks the side along u and bit 1 the side along v, which gives the four
    // parallel edges of a box. A capsule has just its middle line.
    for (int corner = 0; corner < (half[u] == 0 && half[v] == 0 ? 1 : 4); ++corner) {
      Vec3 from = -half;
      if (corner & 1) from[u] = half[u];
      if (corner & 2) from[v] = half[v];
      Vec3 to = from;
      to[axis] = half[axis];
      const Gap3D gap = FromLine(edges.center + edges.rotation * from, edges.center + edges.rotation * to, box);
      if (gap.distance < nearest.distance) nearest = gap;
    }
  }
  return nearest;
}

}  // namespace

RoundedBox RoundedBox::Capsule(Vec3 from, Vec3 to, float radius) {
  const float length = glm::distance(from, to);
  // So short a line gives no reliable direction to turn the height towards.
  if (length < kTolerance) return Sphere(from, radius);
  return {(from + to) / 2.0f, Math::FromToRotation({0, 1, 0}, to - from), {0, length / 2, 0}, radius};
}

Vec3 RoundedBox::BoundsSize() const {
  const glm::mat3 axes = glm::mat3_cast(rotation);
  Vec3 half(radius);
  // Each box axis adds its reach along the world's axes. A box of 2 by 2 turned by 45 degrees
  // about y is 2.83 wide.
  for (int axis = 0; axis < 3; ++axis) half += glm::abs(axes[axis]) * halfSize[axis];
  return half * 2.0f;
}

namespace Shapes {

Gap3D Separate(const RoundedBox& solid, const RoundedBox& other) {
  Gap3D gap = FromEdges(solid, other);
  if (solid.halfSize.x > 0 || solid.halfSize.z > 0) {  // A corner of the other may be nearest to one of its faces.
    const Gap3D back = FromEdges(other, solid);
    // `back` is seen from the other solid and its point lies on this one, so the normal flips and
    // the point crosses the gap.
    if (back.distance < gap.distance) gap = {back.distance, -back.normal, back.point + back.normal * back.distance};
  }
  // Spheres of radius 1 and 0.5 with centres 2 apart have a gap of 0.5.
  return {gap.distance - solid.radius - other.radius, gap.normal, gap.point + gap.normal * other.radius};
}

std::optional<Gap3D> Sweep(RoundedBox moving, Vec3 direction, float maxDistance, const RoundedBox& target) {
  Gap3D gap = Separate(moving, target);
  if (gap.distance <= 0) return Gap3D{0, direction == Vec3(0) ? gap.normal : -direction, gap.point};
  // Each leap ends at the plane that parts the two, and so never overshoots.
  float travelled = 0;
  for (int step = 0; step < kSearchSteps; ++step) {
    const float approach = -glm::dot(direction, gap.normal);
    // Motion along the parting plane or away from it can never bring convex solids together.
    if (approach < kTolerance) return std::nullopt;
    // With a gap of 1 and an approach of 0.5, it takes a leap of 2 to reach the plane.
    const float leap = gap.distance / approach;
    travelled += leap;
    if (travelled > maxDistance) return std::nullopt;
    moving.center += direction * leap;
    gap = Separate(moving, target);
    if (gap.distance < kTolerance) break;
  }
  return Gap3D{travelled, gap.normal, gap.point};
}

}  // namespace Shapes
