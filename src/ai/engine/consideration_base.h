#pragma once

#include <memory>

#include "ai/engine/ai_object.h"
#include "platform/math/curve.h"

/// Measures one fact about the agent, or about a candidate target, and turns it into a score: the raw value's place in
/// its range, through the response curve.
class ConsiderationBase : public AIObject {
 public:
  /// The consideration itself unless it is `instantiatePerAgent`.
  std::shared_ptr<ConsiderationBase> Clone();
  /// At every spawn. Throws for an empty range.
  void Initialize(Brain& owner);
  void UpdateRange(float min, float max);
  float GetScore(const Ref<Component>& target);
  float Score() const { return score; }

  virtual void OnInitialized() {}
  /// The target is the brain, unless it has `NeedTarget`.
  virtual float GetValue(const Ref<Component>& target) = 0;

  /// One that is shared sees the parts of whichever agent initialised it last.
  bool instantiatePerAgent = true;
  bool NeedTarget = false;
  float minRange = 0;
  float maxRange = 1;
  Curve ResponseCurve = Curve::EaseInOut();
  FIELDS(ConsiderationBase, instantiatePerAgent, NeedTarget, minRange, maxRange, ResponseCurve)

  Ref<BlackBoard> blackBoard;
  Ref<Brain> brain;
  Ref<CharacterActor> characterActor;
  bool IsInitialized = false;

 private:
  float score = 0;
};
