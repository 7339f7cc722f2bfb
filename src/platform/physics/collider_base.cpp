/*
 * Decides which colliders may touch, by layers, state, carrier and ignored pairs. Layers and masks
 * are read at each call, so a change to them counts at once. An ignored pair is entered in both
 * colliders' lists, which lets IsIgnoring search the shorter one.
 */
#include "platform/physics/collider_base.h"

#include "platform/physics/physics_settings.h"
#include "platform/scene/scene_object.h"

int ColliderBase::Layer() const { return Owner().Layer(); }

LayerMask ColliderBase::CollisionMask() const {
  return PhysicsSettings::Get().GetLayerCollisionMask(Layer()) & touchesLayers;
}

bool ColliderBase::CanTouch(const ColliderBase& other) const {
  // Both colliders' own masks must allow the pair. Two with the same carrier never touch, so the
  // parts of one body do not collide.
  return other.touchesLayers.Contains(Layer()) && CollisionMask().Contains(other.Layer()) && IsInPlay() &&
         other.IsInPlay() && &Carrier() != &other.Carrier() && !IsIgnoring(other);
}

void ColliderBase::IgnoreCollision(ColliderBase& other, bool ignore) {
  if (&other == this || IsIgnoring(other) == ignore) return;
  for (const auto& [one, two] : {std::pair(this, &other), std::pair(&other, this)}) {
    // Each change also clears out entries whose collider is gone.
    std::erase_if(one->ignored, [&](const Ref<ColliderBase>& entry) { return !entry || entry.Get() == two; });
    if (ignore) one->ignored.emplace_back(two);
  }
}

// The strict comparison passes the question across at most once; lists of equal length are
// searched on this side.
bool ColliderBase::IsIgnoring(const ColliderBase& other) const {
  // Both keep the pair, and a platform's list can be as long as the crowd that has passed through it.
  if (other.ignored.size() < ignored.size()) return other.IsIgnoring(*this);
  return std::ranges::any_of(ignored, [&](const Ref<ColliderBase>& entry) { return entry.Get() == &other; });
}
