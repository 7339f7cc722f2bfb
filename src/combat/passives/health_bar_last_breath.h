#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Character;

/// The small bar over a hero who has just cheated death, which empties while the hero is immune.
class HealthBarLastBreath : public Component {
 public:
  void UpdateProgress(float percent);
  /// Makes the character immune and pale for so many seconds, and shows this bar meanwhile.
  Task<> RunLastBreath(Ref<Character> character, float duration);

 private:
  Ref<Transform> lastbreath;  // its horizontal scale is the bar
  CancelSource running;
  FIELDS(HealthBarLastBreath, lastbreath)
};
