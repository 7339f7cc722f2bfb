/*
 * Keeps a character's record of what it touches and runs its casts and overlap tests, in 2D or 3D
 * according to its rigidbody. The template talks to the Space: it subscribes to touch events,
 * which become entries in Contacts and Triggers, and turns raw hits into HitInfo. The base class
 * does the part without a dimension, choosing among the hits and switching collisions off. The
 * casts share HitsBuffer, so each filling replaces the hits of the one before.
 */
#include "movement/physics/physics_component.h"

#include "movement/physics/rigidbody_component.h"
#include "movement/physics/spaces.h"
#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/scene/transform.h"

namespace {

template <class Space, class Feeler>
class PhysicsComponentOf : public PhysicsComponent {
 public:
  void OnCreate() override {
    PhysicsComponent::OnCreate();
    Listen(Space::TouchesOf(Owner()));
  }

  ColliderBase& AddFeeler(Vec3 center, float radius) override {
    Feeler& feeler = *Owner().template AddComponent<Feeler>();
    feeler.isTrigger = feeler.listensOnly = true;
    feeler.radius = radius;
    if constexpr (Space::kIs2D) {
      feeler.offset = Vec2(center);
    } else {
      feeler.center = center;
    }
    // The feeler is a source of touch events of its own, heard apart from those subscribed to in
    // OnCreate.
    Listen(feeler);
    return feeler;
  }

 private:
  using Collider = typename Space::Collider;

  void FillHitsBuffer(const QueryShape& shape, Vec3 displacement, QueryFilter filter) override {
    Space::CastAll(shape, displacement, filter, hitsBuffer);
    HitsBuffer.clear();
    for (const auto& hit : hitsBuffer) HitsBuffer.emplace_back(hit, Math::Normalized(displacement));
  }

  bool Overlap(const QueryShape& shape, const HitInfoFilter& filter) override {
    const auto overlaps = Space::Overlap(shape, {filter.collisionLayerMask, !filter.ignoreTriggers});
    // Counts instead of stopping at the first match, because FilterOverlaps also switches off
    // collisions and has to visit every overlap.
    return std::ranges::count_if(overlaps, [&](const auto& other) { return FilterOverlaps(*other, filter); }) > 0;
  }

  void Listen(TouchEvents<Collider>& touches) {
    touches.OnCollisionEnter.Subscribe(this,
                                       [this](const Collision<Collider>& collision) { NoteContacts(collision, true); });
    touches.OnCollisionStay.Subscribe(this,
                                      [this](const Collision<Collider>& collision) { NoteContacts(collision, false); });
    touches.OnTriggerEnter.Subscribe(this, &PhysicsComponentOf::NoteTrigger);
    touches.OnTriggerStay.Subscribe(this, &PhysicsComponentOf::NoteTrigger);
    touches.OnTriggerExit.Subscribe(this, &PhysicsComponentOf::ForgetTrigger);
  }

  void NoteContacts(const Collision<Collider>& collision, bool firstContact) {
    if (ignoreCollisionMessages || !IsActiveAndEnabled()) return;
    for (const ContactPoint& point : collision.contacts) Contacts.emplace_back(firstContact, point, collision);
  }

  std::vector<typename Space::Hit> hitsBuffer;
};

class PhysicsComponent2D final : public PhysicsComponentOf<Space2D, CircleCollider2D> {};
class PhysicsComponent3D final : public PhysicsComponentOf<Space3D, SphereCollider3D> {};

}  // namespace

REGISTER_COMPONENT(PhysicsComponent2D)
REGISTER_COMPONENT(PhysicsComponent3D)

Ref<PhysicsComponent> PhysicsComponent::CreateInstance(SceneObject& object) {
  if (object.GetComponent<Rigidbody2D>()) return object.GetOrAddComponent<PhysicsComponent2D>();
  if (object.GetComponent<Rigidbody3D>()) return object.GetOrAddComponent<PhysicsComponent3D>();
  return nullptr;
}

// Takes inactive ones too, so that IgnoreCollision also reaches a collider that becomes active
// later.
void PhysicsComponent::OnCreate() { Colliders = GetComponentsInChildren<ColliderBase>(Inactive::Include); }

void PhysicsComponent::OnEnable() {
  // Contacts reported after a change of body type are dropped until the next 2D step has ended.
  // Both subscriptions end on disabling, so OnEnable can make them again.
  if (const Ref<RigidbodyComponent> body = RigidbodyComponent::CreateInstance(Owner())) {
    body->OnBodyTypeChange.Subscribe(this, [this] { ignoreCollisionMessages = true; }).Until(DisableToken());
  }
  Physics2D::AfterStep().Subscribe(this, [this] { ignoreCollisionMessages = false; }).Until(DisableToken());
}

LayerMask PhysicsComponent::GetCollisionLayerMask() const {
  return PhysicsSettings::Get().GetLayerCollisionMask(Owner().Layer());
}

void PhysicsComponent::IgnoreCollision(ColliderBase& other, bool ignore) {
  for (const Ref<ColliderBase>& own : Colliders) {
    if (own) own->IgnoreCollision(other, ignore);
  }
}

void PhysicsComponent::IgnoreCollision(const HitInfo& hitInfo, bool ignore) {
  if (const Ref<ColliderBase> other = hitInfo.AnyCollider()) IgnoreCollision(*other, ignore);
}

void PhysicsComponent::IgnoreCollision(const Transform& other, bool ignore) {
  for (const Ref<ColliderBase>& collider : other.GetComponents<ColliderBase>()) IgnoreCollision(*collider, ignore);
}

void PhysicsComponent::IgnoreLayerCollision(int layer, bool ignore) {
  // This is a rule between two layers, so it affects every object on them, not just this one.
  PhysicsSettings::Get().IgnoreLayerCollision(Owner().Layer(), layer, ignore);
}

void PhysicsComponent::IgnoreLayerMaskCollision(LayerMask layers, bool ignore) {
  for (int layer = 0; layer < LayerMask::kLayerCount; ++layer) {
    if (layers.Contains(layer)) IgnoreLayerCollision(layer, ignore);
  }
}

HitInfo PhysicsComponent::Cast(const QueryShape& shape, Vec3 displacement, const HitInfoFilter& filter) {
  // Nothing is cast without a direction, and HitsBuffer keeps the hits of the cast before.
  if (displacement == Vec3(0)) return {};
  FillHitsBuffer(shape, displacement, {filter.collisionLayerMask, !filter.ignoreTriggers, false});
  return GetClosestHit(filter);
}

HitInfo PhysicsComponent::SimpleRaycast(Vec3 origin, Vec3 displacement, const HitInfoFilter& filter) {
  FillHitsBuffer(QueryShape::Point(origin), displacement, {filter.collisionLayerMask, !filter.ignoreTriggers});
  // Takes the first hit as it comes: neither the distance limits nor the test for own colliders in
  // GetClosestHit apply.
  return HitsBuffer.empty() ? HitInfo() : HitsBuffer.front();
}

int PhysicsComponent::BoxCastAll(Vec3 center, Vec3 size, Quat rotation, Vec3 displacement,
                                 const HitInfoFilter& filter) {
  FillHitsBuffer(QueryShape::Box(center, size, rotation), displacement,
                 {filter.collisionLayerMask, !filter.ignoreTriggers});
  return static_cast<int>(HitsBuffer.size());
}

HitInfo PhysicsComponent::GetClosestHit(const HitInfoFilter& filter) {
  const HitInfo* closest = nullptr;
  for (const HitInfo& hit : HitsBuffer) {
    if (hit.transform->IsChildOf(GetTransform())) continue;
    // Comes before the limits below, so a collider that is out of range or has a body stops
    // blocking as well.
    if (filter.ignorePhysicsLayerMask.Contains(hit.layer)) IgnoreCollision(hit, true);
    if (hit.distance < filter.minimumDistance || hit.distance > filter.maximumDistance) continue;
    if (filter.ignoreRigidbodies && hit.IsRigidbody()) continue;
    // This relies on the buffer running from near to far. The loop goes on after a match so that
    // later hits can still be ignored by layer.
    if (!closest) closest = &hit;
  }
  return closest ? *closest : HitInfo();
}

bool PhysicsComponent::FilterOverlaps(ColliderBase& other, const HitInfoFilter& filter) {
  // Tested first, so that the character's own colliders are neither counted nor passed to
  // IgnoreCollision.
  if (other.GetTransform().IsChildOf(GetTransform())) return false;
  if (filter.ignorePhysicsLayerMask.Contains(other.Layer())) IgnoreCollision(other, true);
  return true;
}

void PhysicsComponent::NoteTrigger(ColliderBase& other) {
  if (!other.isTrigger) return;
  const auto known = std::find(Triggers.begin(), Triggers.end(), &other);
  if (known == Triggers.end()) {
    Triggers.emplace_back().Set(true, other);
  } else {
    // A trigger reported twice in one step stays a first contact. Entered at 1.00, it is still
    // first at 1.00, but at 1.02 the flag goes false and fixedTime stays 1.00.
    known->Set(known->fixedTime == Clock::Time(), other);
  }
}
