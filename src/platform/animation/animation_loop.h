#pragma once

#include <functional>
#include <vector>

#include "platform/core/event.h"

class Component;

/// Advances the enabled animators and then the figures, so that a clip starts in the frame in which it is chosen.
class AnimationLoop : public Object {
 public:
  enum class Turn { AnimatorsInPhysics, Animators, Figures };

  AnimationLoop();

  /// Until the component is next disabled. An exception ends only that call.
  static void Join(Turn turn, Component& component, std::function<void()> update);

 private:
  std::array<Event<>, 3> turns;
};
