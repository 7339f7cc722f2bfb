#pragma once

#include <functional>

#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/math/curve.h"
#include "platform/math/vector.h"

class CharacterActor;

/// A dash or a jump along a set way, through whatever is in it.
struct CurveMove {
  Vec3 end{0};
  float duration = 0;                // on the game's clock, not the actor's
  Curve progress = Curve::Linear();  // by the share of the time; held between 0 and 1
  /// The first frame shows the curve's start and the last falls a frame short of its end, instead of the reverse.
  bool startsAtRest = false;
  /// How far above the straight way it is, by the progress. See `Arc`.
  std::function<float(float)> height;
  /// Moves the body once a physics step, so that it stops at walls, instead of placing it once a frame.
  bool inPhysicsSteps = false;
  /// Each 60th of a second covers the progress's share of the way that is left, which slows it down towards the end.
  bool ofRemainingWay = false;
  /// Asked after each frame, with the share of the time; true ends the move there.
  std::function<bool(float)> endsEarly;
};

/// The height of a throw that rises half of `lift` above the middle of its straight way.
std::function<float(float)> Arc(float lift);

/// The height of a jump by a curve over its time, which is at 0 on the floor of the start and at 1 one and a half times
/// `heightFromEnd` above it. A climb adds half of itself.
std::function<float(float)> JumpHeight(float climb, float heightFromEnd, Curve curve);

/// Moves the body from where it is now. Cancellation, or the end of its rental, leaves it where it is and ends the task
/// cancelled.
Task<> MoveAlongCurve(Ref<CharacterActor> actor, CurveMove move, CancelToken token);

/// A chase that lags behind.
struct SmoothFollow {
  std::function<Vec3()> goal;  // asked in each frame
  float duration = 0;
  float speed = 0;        // at most
  float inertiaTime = 0;  // how far behind it is, about
  bool alongX = false;    // it keeps its height
  /// Before each step. What it waits does not count towards the duration; false ends the chase.
  std::function<Task<bool>()> beforeStep;
};

Task<> FollowSmoothly(Ref<CharacterActor> actor, SmoothFollow chase, CancelToken token);
