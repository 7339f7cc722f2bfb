#pragma once

#include <limits>

#include "ai/engine/black_board.h"

/// An authored change to one key of a blackboard. Only numbers and 3D vectors can be added to.
struct BlackBoardChange {
  void ApplyToBlackboard(BlackBoard& blackBoard) const;

  KeyDefinition key;
  bool addInsteadOfSet = true;
  bool multiplyByDeltaTimeForAdds = true;  // floats and vectors only
  Vec3 vectorValue{0};
  int intValue = 0;
  int minIntValue = std::numeric_limits<int>::min();
  int maxIntValue = std::numeric_limits<int>::max();
  float floatValue = 0;
  float minFloatValue = std::numeric_limits<float>::lowest();
  float maxFloatValue = std::numeric_limits<float>::max();
  bool boolValue = false;
  std::string stringValue;
  Ref<SceneObject> gameObjectValue;
  Ref<Object> engineObjectValue;
  std::any objectValue;
  FIELDS(BlackBoardChange, key, addInsteadOfSet, multiplyByDeltaTimeForAdds, vectorValue, intValue, minIntValue,
         maxIntValue, floatValue, minFloatValue, maxFloatValue, boolValue, stringValue, gameObjectValue,
         engineObjectValue)
};

/// Applies a change once, at intervals or all the time. Its owner updates it every frame.
struct BlackBoardChangeer {
  NESTED_ENUM(ChangeType, None, Once, RepeatWithDelay, EveryFrame)

  void Update(BlackBoard& blackBoard);
  void Reset() { executionCount = 0; }

  ChangeType changeType = ChangeType::None;
  float delayInSeconds = 0;
  BlackBoardChange change;
  int maxExecutionCount = 0;  // of repeats; 0 for no limit
  FIELDS(BlackBoardChangeer, changeType, delayInSeconds, change, maxExecutionCount)

  int executionCount = 0;
  double lastExecution = 0;

 private:
  bool IsDue() const;
};
