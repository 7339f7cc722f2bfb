/*
 * Turns single blackboard entries, or a random draw, into values for a decision.
 */
#include "ai/considerations/blackboard_considerations.h"

#include "ai/engine/black_board.h"
#include "platform/math/random.h"

REGISTER_TYPE(BlackboardBoolConsideration)
REGISTER_TYPE(BlackboardFloatConsideration)
REGISTER_TYPE(ProbabilityConsideration)

Ref<BlackBoard> BlackboardKeyConsideration::BoardOf(const Ref<Component>& target) {
  return target ? target->GetComponent<BlackBoard>() : nullptr;
}

float BlackboardBoolConsideration::GetValue(const Ref<Component>&) {
  // The comparison flips the flag when `invert` is set, so a missing board or key then gives 1.
  return (blackBoard && blackBoard->HasBool(keyName) && blackBoard->GetBool(keyName)) != invert;
}

float BlackboardFloatConsideration::GetValue(const Ref<Component>& target) {
  const Ref<BlackBoard> board = BoardOf(target);
  if (!board || !board->HasFloat(keyName)) return 0;
  const float value = board->GetFloat(keyName);
  // In a range of 2 to 10, a value of 3 becomes 10 - 3 + 2 = 9.
  return inverse ? maxRange - value + minRange : value;
}

float ProbabilityConsideration::GetValue(const Ref<Component>&) { return Random::Value(); }
