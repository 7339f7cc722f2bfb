#pragma once

#include <cstddef>
#include <limits>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/ref.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/convex_shape.h"
#include "platform/physics/physics_settings.h"
#include "platform/physics/query_filter.h"

/// What a cast met. It reads as false, with every field zero, when it met nothing.
struct RaycastHit2D {
  Ref<Collider2D> collider;
  Vec2 point{0};
  Vec2 normal{0};
  float distance = 0;  // that the ray or shape travelled; 0 when it started inside

  explicit operator bool() const { return static_cast<bool>(collider); }
};

/// Questions to the side-view world, and the moments of its step. Directions need not be unit vectors, a cast without
/// direction or length is an overlap test, and angles are in degrees. Lists name each collider once, nearest first,
/// and `limit` keeps the nearest. See docs/physics.md.
namespace Physics2D {

using Hits = std::vector<RaycastHit2D>;
using Colliders = std::vector<Ref<Collider2D>>;

inline constexpr size_t kNoLimit = std::numeric_limits<size_t>::max();
/// The gap that a character keeps from what it walks on or into. Solids this close are in contact.
inline constexpr float kContactOffset = 0.01f;

RaycastHit2D Raycast(Vec2 origin, Vec2 direction, float distance, QueryFilter filter = {});
Hits RaycastAll(Vec2 origin, Vec2 direction, float distance, QueryFilter filter = {}, size_t limit = kNoLimit);
RaycastHit2D Linecast(Vec2 from, Vec2 to, QueryFilter filter = {});

/// Sweeps a `ConvexShape::Circle`, `Capsule` or `Box`.
RaycastHit2D Cast(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter = {});
Hits CastAll(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter = {},
             size_t limit = kNoLimit);
/// Replaces the contents of `hits`, whose memory is used again.
void CastAll(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter, Hits& hits);

/// Nearness is that of a collider's outline to the middle of the shape.
Colliders Overlap(const ConvexShape& shape, QueryFilter filter = {}, size_t limit = kNoLimit);
Colliders OverlapCircle(Vec2 center, float radius, QueryFilter filter = {}, size_t limit = kNoLimit);
Colliders OverlapBox(Vec2 center, Vec2 size, float degrees, QueryFilter filter = {}, size_t limit = kNoLimit);

/// The touches of every collider on the object and, if it has a body, of every collider that the body carries:
///
///     Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, &Fireball::HandleOnTouch);
TouchEvents<Collider2D>& TouchesOf(SceneObject& object);

/// Raised in each step, after every component's OnPhysicsStep and before the bodies move.
Event<>& BeforeStep();
/// Raised in each step, once the bodies have moved and their touches have been announced.
Event<>& AfterStep();

/// Makes queries see every transform and collider as it is now. They catch up by themselves once a frame.
void SyncTransforms();

inline Vec2 Gravity() { return Vec2(PhysicsSettings::Get().gravity); }

}  // namespace Physics2D
