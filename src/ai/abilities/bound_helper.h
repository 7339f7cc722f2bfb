#pragma once

#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/math/rect.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/component.h"

class Character;
class CharacterActor;
struct RaycastHit2D;

/// The room around an enemy that stands on its floor. It is measured when the enemy is enabled and at every landing.
class BoundHelper : public Component {
 public:
  void OnBind() override;
  void OnEnable() override;

  /// All zero until it has been measured.
  const Bounds& GetBounds() const { return _bounds; }
  bool IsInBounds(Vec3 point) const;
  /// On the floor, at least `size` from either wall.
  Vec3 LimitedToMapBound(float xAxis, float size) const;

  void Initialized();
  /// A failure is logged, and leaves the box that it had.
  void DetectBounds();
  bool DetectSurface(Vec2 direction, float distance, LayerMask targetMask, RaycastHit2D& hit) const;
  /// The first whole step in that direction that has no ground below it.
  Vec3 GetEdgePoint(Vec3 startPosition, Vec3 direction) const;
  /// Without a ceiling the box is as high as it is wide.
  void CreateBounds(Vec2 leftPoint, Vec2 rightPoint, Vec2 groundPoint);
  void DebugDrawBounds() const;

  LayerMask wallLayer = 13;  // bits, and not the layer of the walls: a template sets "Wall"
  float rayCheckSideDistance = 100;
  float rayCheckGroundDistance = 5;
  bool isFlexibleTerrain = false;  // a side without a wall ends where the ground does
  bool isDrawBounds = false;
  Color color{1, 0, 0, 1};
  float duration = 50;
  FIELDS(BoundHelper, wallLayer, rayCheckSideDistance, rayCheckGroundDistance, isFlexibleTerrain, isDrawBounds, color,
         duration)

 private:
  void HandleEnterGround() { Initialized(); }

  Ref<CharacterActor> _characterActor;
  Ref<Character> _character;
  Bounds _bounds;
};
