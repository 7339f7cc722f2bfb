/*
 * Finds the collider that a character uses and works out the shape it would have at another place.
 * CreateInstance tries each kind in turn and wraps the first match; ShapeAt places the centre and
 * hands it to ShapeAround, which a shape may override.
 */
#include "movement/physics/collider_component.h"

#include "movement/physics/collider_shapes.h"
#include "platform/scene/transform.h"

namespace {

template <class Wrapper>
Ref<ColliderComponent> Wrap(SceneObject& object, bool includeChildren) {
  using Wrapped = typename Wrapper::Wrapped;
  const Ref<Wrapped> collider =
      includeChildren ? object.GetComponentInChildren<Wrapped>() : object.GetComponent<Wrapped>();
  // The collider may sit on a child, so the wrapper goes onto the collider's owner, where an
  // existing one is reused.
  return collider ? collider->Owner().template GetOrAddComponent<Wrapper>() : nullptr;
}

}  // namespace

Ref<ColliderComponent> ColliderComponent::CreateInstance(SceneObject& object, bool includeChildren) {
  // Capsules come first, because a character has a round ground trigger beside its own.
  for (const auto wrap :
       {Wrap<CapsuleColliderComponent2D>, Wrap<BoxColliderComponent2D>, Wrap<SphereColliderComponent2D>,
        Wrap<CapsuleColliderComponent3D>, Wrap<BoxColliderComponent3D>, Wrap<SphereColliderComponent3D>}) {
    if (const Ref<ColliderComponent> wrapper = wrap(object, includeChildren)) return wrapper;
  }
  return nullptr;
}

Vec3 ColliderComponent::Center() const { return GetTransform().TransformPoint(Offset()); }

void ColliderComponent::OnEnable() { GetCollider().SetEnabled(true); }

void ColliderComponent::OnDisable() {
  if (!IsEnabled()) GetCollider().SetEnabled(false);  // Otherwise the whole object is going, and the collider with it.
}

QueryShape ColliderComponent::ShapeAt(Vec3 position, Quat rotation, float bottomOffset) const {
  const Vec3 offset = Offset();
  // The height comes from bottomOffset and not from offset.y: size 2 with bottomOffset 0.1 puts
  // the centre 1.1 above position.
  return ShapeAround(position + rotation * Vec3(offset.x, bottomOffset + Size().y / 2, offset.z), rotation);
}

QueryShape ColliderComponent::ShapeAround(Vec3 center, Quat rotation) const {
  const Vec3 size = Size();
  // For size 1 by 2 the end centres lie 0.5 from the middle and the radius is 0.5. If the width is
  // greater, max makes this a ball.
  const Vec3 toTop = rotation * Vec3(0, std::max(size.y - size.x, 0.0f) / 2, 0);
  return QueryShape::Capsule(center - toTop, center + toTop, size.x / 2);
}
