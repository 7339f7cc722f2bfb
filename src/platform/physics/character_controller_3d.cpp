/*
 * Moves a ball by sphere casts, first across the ground and then down. SimpleMove turns a velocity
 * into these two moves, and Slide carries each out, turning it along the surfaces it meets. The
 * fall speed builds up from frame to frame until a vertical move is obstructed.
 */
#include "platform/physics/character_controller_3d.h"

#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_3d.h"
#include "platform/physics/physics_settings.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(CharacterController3D)

namespace {

constexpr float kSkin = 0.01f;
constexpr int kMaxSlides = 3;

}  // namespace

void CharacterController3D::SimpleMove(Vec3 speed) {
  const float dt = Clock::DeltaTime();
  if (dt <= 0) return;
  const Vec3 start = GetTransform().Position();
  Slide(speed * Vec3(dt, 0, dt));
  // With gravity -10 and frames of 0.1 seconds, a fall from rest covers 0.1 in the first frame and
  // 0.2 in the second.
  fallVelocity += PhysicsSettings::Get().gravity.y * dt;
  if (!Slide({0, fallVelocity * dt, 0})) fallVelocity = 0;
  velocity = (GetTransform().Position() - start) / dt;
}

bool CharacterController3D::Slide(Vec3 travel) {
  Transform& body = GetTransform();
  QueryFilter solids;
  solids.hitsTriggers = false;
  for (int slide = 0; slide < kMaxSlides; ++slide) {
    const float length = glm::length(travel);
    // Running out of travel in a later round still means that something was hit.
    if (length <= Math::kTinyLength) return slide == 0;
    const auto hits = Physics3D::SphereCastAll(body.Position(), radius, travel, length + kSkin, solids);
    const auto hit = std::ranges::find_if(hits, [&](const RaycastHit3D& each) {
      // Surfaces the ball moves along or away from are passed over, or it could never leave one.
      // Taking the first match as the nearest needs hits sorted by distance.
      return glm::dot(each.normal, travel) < 0 && !each.collider->GetTransform().IsChildOf(body);
    });
    if (hit == hits.end()) {
      body.Translate(travel);
      return slide == 0;
    }
    // Stops short by the skin: for a travel of 1 and a hit at 0.51 it moves 0.5, and the other 0.5
    // is flattened onto the surface.
    const Vec3 free = travel * (std::max(hit->distance - kSkin, 0.0f) / length);
    body.Translate(free);
    travel = Math::ProjectOnPlane(travel - free, hit->normal);
  }
  return false;
}
