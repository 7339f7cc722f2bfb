/*
 * Writes an authored change to a blackboard and decides when it is due. `Update` asks `IsDue`,
 * records the run and then applies the change, which replaces the value or, for some kinds, adds
 * to it. The blackboard throws if it does not declare the key for that kind.
 */
#include "ai/engine/black_board_change.h"

#include "platform/core/clock.h"
#include "platform/math/scalar.h"

void BlackBoardChange::ApplyToBlackboard(BlackBoard& blackBoard) const {
  const SerializableId id = key.keyName;
  const float scale = multiplyByDeltaTimeForAdds ? Clock::DeltaTime() : 1;
  switch (key.keyType) {
    case KeyType::Vector3:
      return blackBoard.SetVector3(id, addInsteadOfSet ? blackBoard.GetVector3(id) + vectorValue * scale : vectorValue);
    case KeyType::Float: {
      // An authored 3 adds 0.06 in a frame of 0.02 seconds, or the full 3 if it is not scaled.
      const float sum = blackBoard.GetFloat(id) + floatValue * scale;
      return blackBoard.SetFloat(id, addInsteadOfSet ? Math::Clamp(sum, minFloatValue, maxFloatValue) : floatValue);
    }
    case KeyType::Int: {
      // Summed in 64 bits: 2147483647 + 1 gives 2147483648, which is clamped to the maximum
      // instead of overflowing.
      const int64_t sum = Math::Clamp(int64_t{blackBoard.GetInt(id)} + intValue, minIntValue, maxIntValue);
      return blackBoard.SetInt(id, addInsteadOfSet ? static_cast<int>(sum) : intValue);
    }
    case KeyType::Bool:
      return blackBoard.SetBool(id, boolValue);
    case KeyType::String:
      return blackBoard.SetString(id, stringValue);
    case KeyType::EngineObject:
      return blackBoard.SetEngineObject(id, engineObjectValue);
    case KeyType::GameObject:
      return blackBoard.SetGameObject(id, gameObjectValue);
    case KeyType::Object:
      return blackBoard.SetObject(id, objectValue);
    case KeyType::Vector2:
      return;
  }
}

bool BlackBoardChangeer::IsDue() const {
  if (changeType == ChangeType::Once) return executionCount == 0;
  if (changeType != ChangeType::RepeatWithDelay) return changeType == ChangeType::EveryFrame;
  // The delay counts from the last run, or from time 0 before the first.
  return Clock::Time() - lastExecution >= delayInSeconds &&
         (maxExecutionCount <= 0 || executionCount < maxExecutionCount);
}

void BlackBoardChangeer::Update(BlackBoard& blackBoard) {
  if (!IsDue()) return;
  ++executionCount;
  lastExecution = Clock::Time();
  change.ApplyToBlackboard(blackBoard);
}
