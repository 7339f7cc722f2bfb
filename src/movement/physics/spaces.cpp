/*
 * Translates a `QueryShape` into the shape type of each world and hands it to that world's
 * queries. `Flat` and `Solid` do the conversion, and the cast, overlap and separation functions of
 * each space all go through them. Spheres and points need no case of their own, being capsules
 * whose two ends coincide.
 */
#include "movement/physics/spaces.h"

#include "platform/math/geometry.h"

namespace {

ConvexShape Flat(const QueryShape& shape) {
  if (!shape.boxSize) return ConvexShape::Capsule(Vec2(shape.bottom), Vec2(shape.top), shape.radius);
  // A box's angle is that of its turned x axis, seen in the xy plane: a quarter turn about z takes
  // (1, 0, 0) to (0, 1, 0), which gives 90.
  const float degrees = Math::AngleOf(Vec2(shape.rotation * Vec3(1, 0, 0)));
  return ConvexShape::Box(Vec2(shape.bottom), Vec2(*shape.boxSize), degrees);
}

RoundedBox Solid(const QueryShape& shape) {
  return shape.boxSize ? RoundedBox::Box(shape.bottom, *shape.boxSize, shape.rotation)
                       : RoundedBox::Capsule(shape.bottom, shape.top, shape.radius);
}

}  // namespace

void Space2D::CastAll(const QueryShape& shape, Vec3 displacement, QueryFilter filter, std::vector<Hit>& hits) {
  // The length is measured after z is dropped, so a displacement of (3, 4, 12) casts over 5 and
  // not 13.
  Physics2D::CastAll(Flat(shape), Vec2(displacement), glm::length(Vec2(displacement)), filter, hits);
}

std::vector<Ref<Collider2D>> Space2D::Overlap(const QueryShape& shape, QueryFilter filter) {
  return Physics2D::Overlap(Flat(shape), filter);
}

Gap3D Space2D::Separate(const QueryShape& shape, Collider2D& other) {
  // `DistanceFrom` takes a set of shapes, hence the array of one.
  const Separation gap = other.DistanceFrom(std::array{Flat(shape)});
  return {gap.distance, Vec3(gap.normal, 0), Vec3(gap.point, 0)};
}

void Space3D::CastAll(const QueryShape& shape, Vec3 displacement, QueryFilter filter, std::vector<Hit>& hits) {
  hits = Physics3D::CastAll(Solid(shape), displacement, glm::length(displacement), filter);
}

std::vector<Ref<Collider3D>> Space3D::Overlap(const QueryShape& shape, QueryFilter filter) {
  return Physics3D::Overlap(Solid(shape), filter);
}

Gap3D Space3D::Separate(const QueryShape& shape, Collider3D& other) {
  return Shapes::Separate(Solid(shape), other.WorldShape());
}
