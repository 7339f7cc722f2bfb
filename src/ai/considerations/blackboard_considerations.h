#pragma once

#include "ai/engine/consideration_base.h"
#include "foundation/datalab/preset_ids.h"

/// Reads one key. A missing target, board or key gives 0.
class BlackboardKeyConsideration : public ConsiderationBase {
 public:
  SerializableId keyName;
  FIELDS(BlackboardKeyConsideration, keyName)

 protected:
  /// On the target's own object; without `NeedTarget` that is the agent's.
  static Ref<BlackBoard> BoardOf(const Ref<Component>& target);
};

/// A flag on the agent's own board. A missing one counts as false.
class BlackboardBoolConsideration : public BlackboardKeyConsideration {
 public:
  float GetValue(const Ref<Component>& target) override;

  bool invert = false;
  FIELDS(BlackboardBoolConsideration, invert)
};

/// A number on the target's board.
class BlackboardFloatConsideration : public BlackboardKeyConsideration {
 public:
  float GetValue(const Ref<Component>& target) override;

  bool inverse = false;  // mirrors it within the range
  FIELDS(BlackboardFloatConsideration, inverse)
};

/// A fresh draw from 0 to 1 at every decision.
class ProbabilityConsideration : public BlackboardFloatConsideration {
 public:
  float GetValue(const Ref<Component>& target) override;

  float probability = 0.5f;  // has no effect: shape the odds with the response curve
  FIELDS(ProbabilityConsideration, probability)
};
