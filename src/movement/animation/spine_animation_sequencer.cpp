/*
 * Sets the first clip of a list on track 0 after a delay and queues the others behind it;
 * disabling the component during the delay cancels the run.
 */
#include "movement/animation/spine_animation_sequencer.h"

#include "platform/animation/figure_holder.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(SpineAnimationSequencer)

void SpineAnimationSequencer::OnEnable() {
  State = GetComponent<FigureHolder>();
  RunAnimation().Forget();
}

Task<> SpineAnimationSequencer::RunAnimation() {
  co_await Delay(delayStart, DisableToken());
  Figure& figure = State->figure;
  figure.ClearTracks();
  for (const SpineAnimationTracker& step : Tracker) {
    // Compared by address, so a later step with equal values is still queued.
    if (&step == &Tracker.front()) {
      figure.SetAnimation(0, step.animation, step.loop);
    } else {
      figure.AddAnimation(0, step.animation, step.loop, step.delay);
    }
  }
}
