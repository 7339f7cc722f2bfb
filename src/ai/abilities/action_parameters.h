#pragma once

// What a boss's action hands to the component that carries out its teleport or its summons.

#include <vector>

#include "ai/abilities/param_filter.h"
#include "platform/data/fields.h"

class BoundHelper;

class IActionParam {
 public:
  virtual ~IActionParam() = default;
};

/// Only `MapCenter` and `PlayerPosition` lead anywhere but the origin.
ENUM(ETeleportOption, MapCenter, MapCorner, RandomInBound, PlayerPosition, OutOfBound)
ENUM(ESummonType, Projectile, Enemy)
ENUM(EProjectileAimType, ToTarget, ToPosition, ToDirection)

struct TeleportParameter : IActionParam {
  ETeleportOption optionTeleport = ETeleportOption::MapCenter;
  Vec2 distanceFromTarget{0};  // beside the target, and above the floor
  bool isOppositeTarget = false;
  FIELDS(TeleportParameter, optionTeleport, distanceFromTarget, isOppositeTarget)

  Vec2 TargetPosition{0};
};

struct SummonProjectile {
  EProjectileAimType AimType = EProjectileAimType::ToTarget;
  float Speed = 0;
  FIELDS(SummonProjectile, AimType, Speed)
};

struct SummonParameter {
  EProjectileAimType ProjectileAimType() const { return summonProjectile.AimType; }
  float ProjectileSpeed() const { return summonProjectile.Speed; }

  ESummonType summonType = ESummonType::Projectile;
  std::vector<Vec2> summonPosition;
  SummonProjectile summonProjectile;
  FIELDS(SummonParameter, summonType, summonPosition, summonProjectile)
};

/// Works out where a teleport ends.
class TeleportFilter : public ParamFilterBase<Vec3> {
 public:
  TeleportFilter(TeleportParameter parameter, Ref<BoundHelper> boundHelper)
      : _parameter(std::move(parameter)), _boundHelper(std::move(boundHelper)) {}

  Vec3 CalculateTeleportPosition(const TeleportParameter& parameter) const;
  Vec3 CalculateMapBoundCenter(const TeleportParameter& parameter) const;
  Vec3 CalculatePlayerPosition(const TeleportParameter& parameter) const;

 private:
  Observable<Outcome> InternalProcess(CancelToken token) override;

  TeleportParameter _parameter;
  Ref<BoundHelper> _boundHelper;
};

/// Passes a summons on as it is.
class SummonFilter : public ParamFilterBase<SummonParameter> {
 public:
  SummonFilter& SetParam(SummonParameter parameter);
  SummonParameter ProcessSummonParameter(const SummonParameter& parameter) const { return parameter; }

 private:
  Observable<Outcome> InternalProcess(CancelToken token) override;

  SummonParameter _parameter;
};
