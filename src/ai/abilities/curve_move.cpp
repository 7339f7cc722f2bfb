/*
 * Moves a character by script over a set time, either along a curve to a fixed end or in a damped
 * chase of a changing goal. Both loops join the caller's token with that of the body's rental, so
 * a body that goes back to its pool is no longer moved. A duration of 0 skips the loop, and with
 * it the division by the duration.
 */
#include "ai/abilities/curve_move.h"

#include <cmath>

#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

namespace {

constexpr float kUsualFrames = 60;  // a second

}  // namespace

std::function<float(float)> Arc(float lift) {
  // Peaks at half way: a lift of 4 gives 2 × 0.5 × 0.5 × 4 = 2.
  return [lift](float progress) { return 2 * progress * (1 - progress) * lift; };
}

std::function<float(float)> JumpHeight(float climb, float heightFromEnd, Curve curve) {
  const float rise = (climb + heightFromEnd) / 2 + heightFromEnd;
  return [climb, rise, curve = std::move(curve)](float progress) {
    // Taking off the climb cancels the slope of the straight way that MoveAlongCurve adds. With a
    // climb of 2 and a height of 4, rise is 7, so the curve's 1 lies 7 above the start.
    return Math::Clamp01(curve.Evaluate(progress)) * rise - climb * progress;
  };
}

Task<> MoveAlongCurve(Ref<CharacterActor> actor, CurveMove move, CancelToken token) {
  token = token | actor->RentalToken();
  const Vec3 start = actor->Position();
  for (float elapsed = 0; elapsed < move.duration;) {
    token.ThrowIfCancelled();
    const float step = move.inPhysicsSteps ? Clock::PhysicsStep() : Clock::DeltaTime();
    const float before = std::exchange(elapsed, elapsed + step);
    // For 0.1 seconds in steps of 0.02, the shares run from 0 to 0.8 when it starts at rest, and
    // otherwise from 0.2 to 1.
    const float time = (move.startsAtRest ? before : elapsed) / move.duration;
    const float progress = Math::Clamp01(move.progress.Evaluate(time));
    Vec3 place = move.ofRemainingWay
                     ? Math::Lerp(actor->Position(), move.end, 1 - std::pow(1 - progress, step * kUsualFrames))
                     : Math::Lerp(start, move.end, progress);
    if (move.height) place.y += move.height(progress);
    if (move.inPhysicsSteps) {
      actor->Move(place);
      const bool wasCancelled = co_await NextPhysicsStep(token).WasCancelled();
      // Stops the body after the last step or a cancellation, so that it does not drift on. The
      // actor may have gone during the wait.
      if (actor && (wasCancelled || elapsed >= move.duration)) actor->SetVelocity(Vec3(0));
    } else {
      actor->Teleport(place);
      if (move.endsEarly && move.endsEarly(time)) co_return;
      co_await NextFrame(token);
    }
  }
  // A physics step reports its cancellation instead of throwing, so one in the last step would
  // otherwise look like a normal end.
  token.ThrowIfCancelled();
}

Task<> FollowSmoothly(Ref<CharacterActor> actor, SmoothFollow chase, CancelToken token) {
  token = token | actor->RentalToken();
  Vec3 velocity(0);
  for (float elapsed = 0; elapsed < chase.duration;) {
    token.ThrowIfCancelled();
    elapsed += Clock::DeltaTime();
    if (chase.beforeStep && !co_await chase.beforeStep()) co_return;
    const Vec3 here = actor->Position();
    Vec3 goal = chase.goal();
    if (chase.alongX) goal = {goal.x, here.y, here.z};
    // The velocity is carried from frame to frame, which is what smooths the chase.
    actor->Teleport(Math::SmoothDamp(here, goal, velocity, chase.inertiaTime, chase.speed, Clock::DeltaTime()));
    co_await NextFrame(token);
  }
}
