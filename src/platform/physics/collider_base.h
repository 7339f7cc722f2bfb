#pragma once

#include <cstdint>
#include <vector>

#include "platform/core/ref.h"
#include "platform/data/fields.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/component.h"

/// What colliders in two and in three dimensions share: the rules for what they can touch.
class ColliderBase : public Component {
 public:
  /// A trigger reports what overlaps it and blocks nothing.
  bool isTrigger = false;
  /// A trigger that feels other triggers, but that neither they, nor queries, nor its own object's events know of. It
  /// can sit beside a body's collider without the body being hit twice.
  bool listensOnly = false;
  /// Narrows down the layers that its object's layer meets.
  LayerMask touchesLayers = LayerMask::Everything();

  bool IsSolid() const { return !isTrigger && !listensOnly; }
  int Layer() const;
  /// The layers that it can touch just now.
  LayerMask CollisionMask() const;
  bool CanTouch(const ColliderBase& other) const;

  /// Holds until it is undone or one of the two is destroyed. Queries still find both.
  void IgnoreCollision(ColliderBase& other, bool ignore = true);
  bool IsIgnoring(const ColliderBase& other) const;

  /// Counts up with each collider that is switched on, and is 0 while this one is off. It settles the order of
  /// whatever would otherwise tie, and tells one life of a pooled collider from the next.
  uint64_t Serial() const { return serial; }
  /// Whether it is switched on, and its body, if it has one, is simulated.
  virtual bool IsInPlay() const = 0;
  /// The object of the body that carries it, or its own.
  virtual const SceneObject& Carrier() const = 0;

 protected:
  uint64_t serial = 0;

 private:
  std::vector<Ref<ColliderBase>> ignored;

  FIELDS(ColliderBase, isTrigger, listensOnly, touchesLayers)
};
