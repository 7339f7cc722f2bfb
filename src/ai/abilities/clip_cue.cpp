/*
 * Ties game code to the named events of a character's animation clips, either by a lasting
 * reaction or by a wait for a number of them.
 */
#include "ai/abilities/clip_cue.h"

#include "combat/actors/character.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/wait.h"

Subscription OnClipEvent(const Character& character, std::string event, std::function<void()> reaction) {
  return character.skeletonAnimation->figure.event.Subscribe(
      [event = std::move(event), reaction = std::move(reaction)](TrackEntry&, const AnimationEvent& raised) {
        if (raised.name == event) reaction();
      });
}

Task<> WaitForClip(Ref<Character> character, ClipCue cue, CancelToken token) {
  int heard = 0;
  // Lives as long as this wait, so the reaction, which refers to locals here, is dropped on
  // cancellation too.
  Subscriptions listening;
  listening += OnClipEvent(*character, cue.event, [&] {
    const int before = heard++;
    if (cue.onEvent) cue.onEvent(before);
  });
  // A count of 0 is met at once, without any event.
  co_await WaitUntil([&] { return heard >= cue.count; }, token);
  if (cue.delay > 0) co_await Delay(cue.delay, token);
}
