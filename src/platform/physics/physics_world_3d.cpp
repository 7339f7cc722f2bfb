/*
 * Moves three-dimensional bodies and reports touches without a contact solver. Kinematic bodies
 * move first, so that dynamic ones meet them at their new places. A dynamic body is pushed out of
 * overlaps, swept to the nearest obstacle, relieved of its closing speed and slid on along the
 * surface. Each pair of colliders is then tested once, and the touches are delivered.
 * PhysicsWorld2D drives the step.
 */
#include "platform/physics/physics_world_3d.h"

#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_world_2d.h"
#include "platform/physics/rigidbody_3d.h"

namespace {

// Smaller than the contact distance, so a body stopped at this gap still counts as touching.
constexpr float kRestingGap = 0.002f;
constexpr float kContactDistance = 0.015f;
constexpr int kMostSlides = 3;

bool IsDynamic(const Rigidbody3D* body) { return body && !body->isKinematic; }

/// Takes away the speed at which the body closes in on the other, sharing it by mass if the other can be pushed.
void Collide(Rigidbody3D& body, Rigidbody3D* other, Vec3 normal) {
  // The normal points from the other towards the body. With masses 1 and 3, a body coming in at 4
  // gives the other a quarter: it slows to 1 and the other speeds up to 1, so they no longer close
  // in.
  const float closing = glm::dot((other ? other->velocity : Vec3(0)) - body.velocity, normal);
  if (closing <= 0) return;
  const float othersShare = IsDynamic(other) && body.mass > 0 ? body.mass / (body.mass + other->mass) : 0;
  body.velocity += normal * closing * (1 - othersShare);
  if (other) other->velocity -= normal * closing * othersShare;
}

}  // namespace

PhysicsWorld3D& PhysicsWorld3D::Get() {
  PhysicsWorld2D::Get();  // It is what steps this one.
  return Global<PhysicsWorld3D>();
}

void PhysicsWorld3D::Add(Collider3D& collider) {
  collider.serial = ++lastSerial;
  colliders.push_back(&collider);
}

void PhysicsWorld3D::Remove(Collider3D& collider) {
  std::erase(colliders, &collider);
  touches.EndTouchesOf(std::exchange(collider.serial, 0));
}

void PhysicsWorld3D::Step() {
  for (Rigidbody3D* body : bodies) {
    if (body->isKinematic) body->SetPosition(body->Position() + body->PlanStep(Clock::PhysicsStep()));
  }
  for (Rigidbody3D* body : bodies) {
    if (!body->isKinematic) Slide(*body, body->PlanStep(Clock::PhysicsStep()));
  }
  for (size_t a = 0; a < colliders.size(); ++a) {
    for (size_t b = a + 1; b < colliders.size(); ++b) FindTouch(*colliders[a], *colliders[b]);
  }
  touches.Deliver();
}

void PhysicsWorld3D::Slide(Rigidbody3D& body, Vec3 motion) {
  std::vector<std::pair<Collider3D*, Collider3D*>> pairs;
  for (Collider3D* own : colliders) {
    if (!own->IsSolid() || own->AttachedRigidbody() != &body) continue;
    for (Collider3D* other : colliders) {
      if (other->IsSolid() && own->CanTouch(*other)) pairs.emplace_back(own, other);
    }
  }
  for (const auto& [own, other] : pairs) {
    const Gap3D gap = Shapes::Separate(own->WorldShape(), other->WorldShape());
    // An overlap has a negative distance: at -0.1 the body moves out by 0.102.
    if (gap.distance <= 0) body.SetPosition(body.Position() + gap.normal * (kRestingGap - gap.distance));
  }
  for (int slide = 0; slide < kMostSlides && Math::Normalized(motion) != Vec3(0); ++slide) {
    const Vec3 direction = glm::normalize(motion);
    Gap3D first{glm::length(motion)};
    Collider3D* blocker = nullptr;
    for (const auto& [own, other] : pairs) {
      // Each sweep goes no farther than the nearest hit so far, so a later hit cannot be a farther
      // one.
      if (const auto impact = Shapes::Sweep(own->WorldShape(), direction, first.distance, other->WorldShape())) {
        first = *impact;
        blocker = other;
      }
    }
    body.SetPosition(body.Position() + direction * first.distance + first.normal * kRestingGap);
    if (!blocker) break;
    Collide(body, blocker->AttachedRigidbody(), first.normal);
    // What is left of the motion loses its part into the surface, and the next round slides along
    // it.
    motion = Math::ProjectOnPlane(motion - direction * first.distance, first.normal);
  }
}

void PhysicsWorld3D::FindTouch(Collider3D& a, Collider3D& b) {
  // After the swap, a listener is always `a`; if `b` listens as well, the pair is dropped.
  if (b.listensOnly && !a.listensOnly) return FindTouch(b, a);
  if (b.listensOnly || (a.listensOnly && !b.isTrigger) || !a.CanTouch(b)) return;
  const bool solids = a.IsSolid() && b.IsSolid();
  if (solids && !IsDynamic(a.AttachedRigidbody()) && !IsDynamic(b.AttachedRigidbody())) return;

  const Gap3D gap = Shapes::Separate(a.WorldShape(), b.WorldShape());
  if (solids && gap.distance <= kContactDistance) {
    touches.AddCollision(a, b, b.GetPointVelocity(gap.point) - a.GetPointVelocity(gap.point),
                         {{gap.point, gap.normal}});
  } else if (!solids && gap.distance <= 0) {
    // The trigger goes first, whichever side it was on.
    touches.AddOverlap(a.IsSolid() ? b : a, a.IsSolid() ? a : b, 0);
  }
}
