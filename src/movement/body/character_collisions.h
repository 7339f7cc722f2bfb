#pragma once

#include "movement/physics/hit_info.h"

class CharacterActor;
class PhysicsComponent;

/// What one of a character's casts met, and how far the body may go before it gets there.
struct CollisionInfo {
  void Reset() { *this = {}; }

  HitInfo hitInfo;
  Vec3 displacement{0};  // zero when nothing was met
  float contactSlopeAngle = 0;

  // Of ground casts only: the surfaces just above and just below the contact. They differ at a rim.
  bool isAnEdge = false;
  bool isAStep = false;
  Vec3 edgeUpperNormal{0};
  Vec3 edgeLowerNormal{0};
  float edgeUpperSlopeAngle = 0;
  float edgeLowerSlopeAngle = 0;
  float edgeAngle = 0;
};

/// Casts a character's shape. Positions are those of its foot. A cast's result lasts until the next cast.
class CharacterCollisions {
 public:
  void Initialize(CharacterActor& actor, PhysicsComponent& physics);

  /// The gap that the body keeps from what it meets.
  float ContactOffset() const;
  /// Casts start this far behind the body, so as to find a surface that it is already touching.
  float BackstepDistance() const { return 2 * ContactOffset(); }
  float CollisionRadius() const;

  /// The lowest `bottomOffset` of the body is left out.
  const CollisionInfo& CastBody(Vec3 position, Vec3 displacement, float bottomOffset, const HitInfoFilter& filter);
  /// Looks for ground with the body's round underside, from `stepOffset` above it to `stepDownDistance` below.
  const CollisionInfo& CheckForGround(Vec3 position, float stepOffset, float stepDownDistance,
                                      const HitInfoFilter& filter);
  const CollisionInfo& CheckForGroundRay(Vec3 position, const HitInfoFilter& filter);

  bool CheckOverlap(Vec3 position, float bottomOffset, const HitInfoFilter& filter);
  /// Whether there is headroom for a body of that size.
  bool CheckBodySize(Vec2 size, Vec3 position, const HitInfoFilter& filter);
  bool CheckBodySize(Vec2 size, const HitInfoFilter& filter);
  bool CheckOverlapWithLayerMask() const { return false; }

 private:
  /// How much further than asked a cast that starts `preDistance` early must reach.
  float Overreach(float preDistance) const;
  const CollisionInfo& UpdateCollisionInfo(const HitInfo& hit, float preDistance);
  void UpdateEdgeInfo(Vec3 reference, const HitInfoFilter& filter);

  Ref<CharacterActor> characterActor;
  Ref<PhysicsComponent> physicsComponent;
  CollisionInfo collisionInfo;
};
