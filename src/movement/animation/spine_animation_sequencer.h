#pragma once

#include <string>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class FigureHolder;

/// One clip of a sequence.
struct SpineAnimationTracker {
  float delay = 0;  // as for Figure::AddAnimation; the first step's is not used
  std::string animation;
  bool loop = false;
  FIELDS(SpineAnimationTracker, delay, animation, loop)
};

/// Each time it is enabled it waits, and then has the figure beside it play a fixed run of clips.
class SpineAnimationSequencer : public Component {
 public:
  Task<> RunAnimation();

  void OnEnable() override;

  Ref<FigureHolder> State;
  float delayStart = 0;
  std::vector<SpineAnimationTracker> Tracker;
  FIELDS(SpineAnimationSequencer, delayStart, Tracker)
};
