#pragma once

#include <vector>

#include "ai/abilities/action_director.h"
#include "platform/math/curve.h"
#include "platform/physics/layer_mask.h"

struct DashLinearParam {
  float Duration = 0;
  float Distance = 0;
  Curve AccelerationCurve = Curve::Linear();
  FIELDS(DashLinearParam, Duration, Distance, AccelerationCurve)
};

/// A forward dash that stops short of walls. Each run takes the next of its phases, and a cancelled one starts over.
class Enemy1203Dash : public BaseActionSO {
 public:
  bool KeepsState() const override { return true; }
  void Initialized() override { Reset(); }
  /// Throws if it has no phases.
  Task<> Execute(Ref<CharacterActor> actor, CancelToken token) override;
  void Cancel() override { Reset(); }
  void Reset() { phaseCount = 0; }
  Vec3 CalculateEndPoint(const CharacterActor& actor) const;

  std::vector<DashLinearParam> phases;
  LayerMask wallLayer;
  float rayDistance = 500;
  FIELDS(Enemy1203Dash, Named("DashLinearParam", phases), wallLayer, rayDistance)

 private:
  size_t phaseCount = 0;
};
