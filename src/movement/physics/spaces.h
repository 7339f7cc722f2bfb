#pragma once

#include <vector>

#include "movement/physics/query_shape.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/physics_3d.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/physics/rigidbody_3d.h"

/// The 2D world, in terms that let the character code be written once for it and for the 3D one.
struct Space2D {
  using Hit = RaycastHit2D;
  using Collider = Collider2D;
  using Body = Rigidbody2D;
  static constexpr bool kIs2D = true;

  /// Replaces `hits` with everything met, nearest first.
  static void CastAll(const QueryShape& shape, Vec3 displacement, QueryFilter filter, std::vector<Hit>& hits);
  static std::vector<Ref<Collider>> Overlap(const QueryShape& shape, QueryFilter filter);
  static Gap3D Separate(const QueryShape& shape, Collider& other);
  static TouchEvents<Collider>& TouchesOf(SceneObject& object) { return Physics2D::TouchesOf(object); }
};

/// See Space2D.
struct Space3D {
  using Hit = RaycastHit3D;
  using Collider = Collider3D;
  using Body = Rigidbody3D;
  static constexpr bool kIs2D = false;

  static void CastAll(const QueryShape& shape, Vec3 displacement, QueryFilter filter, std::vector<Hit>& hits);
  static std::vector<Ref<Collider>> Overlap(const QueryShape& shape, QueryFilter filter);
  static Gap3D Separate(const QueryShape& shape, Collider& other);
  static TouchEvents<Collider>& TouchesOf(SceneObject& object) { return Physics3D::TouchesOf(object); }
};

inline bool IsKinematic(const Rigidbody2D* body) { return body && body->bodyType == BodyType::Kinematic; }
inline bool IsKinematic(const Rigidbody3D* body) { return body && body->isKinematic; }
