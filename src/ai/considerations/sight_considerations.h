#pragma once

// What an enemy sees along the level of its body.

#include "ai/engine/consideration_base.h"
#include "platform/physics/layer_mask.h"

class Collider2D;
struct RaycastHit2D;

ENUM(DetectMethods, Ray, WideRay)
ENUM(DetectionDirections, Front, Back, Both)

/// Looks to one side or both for something on `TargetLayer`.
class SideCastConsideration : public ConsiderationBase {
 public:
  DetectMethods DetectMethod = DetectMethods::Ray;
  DetectionDirections DetectionDirection = DetectionDirections::Front;
  float RayWidth = 1;  // the height of a wide ray
  Vec3 DetectionOriginOffset{0};
  LayerMask TargetLayer;
  LayerMask ObstaclesLayer;
  FIELDS(SideCastConsideration, DetectMethod, DetectionDirection, RayWidth, DetectionOriginOffset, TargetLayer,
         ObstaclesLayer)

 protected:
  /// From `_raycastOrigin`. When both sides hit, the right one counts.
  RaycastHit2D CastSides(float reach) const;
  /// Whether an obstacle on the way to the point is nearer than `_distanceToTarget`.
  bool IsHidden(Vec2 point) const;

  Vec2 _raycastOrigin{0};
  float _distanceToTarget = 0;
};

/// Grades how well the target's distance lies within a band.
class AIInRangeConsideration : public SideCastConsideration {
 public:
  /// Where in the band the value is 1. `Mid` falls to a half at both ends, the others to 0 at the far one.
  NESTED_ENUM(ResultType, NearMin, NearMax, Mid)

  float GetValue(const Ref<Component>& target) override { return DetectTarget(target); }
  virtual float DetectTarget(const Ref<Component>& target);

  bool ignoreYAxis = false;
  bool inverse = false;  // of the grade only
  float MaxDetectionDistance = 10;
  float MinDetectionDistance = 0;
  bool CheckOutOfRange = false;  // 1 outside the band and 0 within it
  ResultType resultType = ResultType::Mid;
  FIELDS(AIInRangeConsideration, ignoreYAxis, inverse, MaxDetectionDistance, MinDetectionDistance, CheckOutOfRange,
         resultType)

 protected:
  Vec2 hitPoint{0};
};

/// 1 when the target is in line and not hidden.
class AIDecisionDetectTargetLineConsideration : public SideCastConsideration {
 public:
  float GetValue(const Ref<Component>&) override { return DetectTarget(); }
  virtual float DetectTarget();

  float DetectionDistance = 10;
  FIELDS(AIDecisionDetectTargetLineConsideration, DetectionDistance)
};

/// 1 when no obstacle lies between the enemy and the candidate target.
class AILineOfSightConsideration : public ConsiderationBase {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>& target) override { return CheckLineOfSight(target); }
  virtual float CheckLineOfSight(const Ref<Component>& target);

  bool ignoreYAxis = false;
  bool inverse = false;
  DetectMethods DetectMethod = DetectMethods::Ray;
  float RayWidth = 1;
  LayerMask obstacleLayerMask;
  Vec3 lineOfSightOffset{0};
  FIELDS(AILineOfSightConsideration, ignoreYAxis, inverse, DetectMethod, RayWidth, obstacleLayerMask, lineOfSightOffset)

  Vec2 DirectionToTarget{0};
  Vec3 RaycastOrigin{0};
  Ref<Collider2D> Collider;
};
