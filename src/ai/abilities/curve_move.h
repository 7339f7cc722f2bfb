#pragma once

#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/math/curve.h"
#include "platform/math/vector.h"

class CharacterActor;

/// A dash in a straight line, through whatever is in the way.
struct CurveMove {
  Vec3 end{0};
  float duration = 0;                // on the game's clock, not the actor's
  Curve progress = Curve::Linear();  // by the share of the time; held between 0 and 1
  /// The first frame shows the curve's start and the last falls a frame short of its end, instead of the reverse.
  bool startsAtRest = false;
};

/// Places the body once a frame, from where it is now. Cancellation, or the end of its rental, leaves it where it is
/// and ends the task cancelled.
Task<> MoveAlongCurve(Ref<CharacterActor> actor, CurveMove move, CancelToken token);
