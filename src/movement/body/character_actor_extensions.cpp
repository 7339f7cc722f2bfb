/*
 * Awaits a span of a character's own time, and writes animator parameters only where they exist.
 * The delay without a token forwards to the one with a token, which adds up the actor's delta time
 * frame by frame. Both setters go through the same check, so a missing actor, animator or
 * parameter, or an empty name, makes them do nothing.
 */
#include "movement/body/character_actor_extensions.h"

#include "movement/body/character_actor.h"
#include "platform/animation/animator.h"
#include "platform/core/wait.h"

namespace CharacterActorDelayExtensions {

Task<> Delay(Ref<CharacterActor> characterActor, float delayInSeconds) {
  return Delay(std::move(characterActor), delayInSeconds, CancelToken());
}

Task<> Delay(Ref<CharacterActor> characterActor, float delayInSeconds, CancelToken cancellation) {
  const CancelToken stop =
      characterActor ? cancellation | characterActor->DestroyToken() : CancelToken::AlreadyCancelled();
  for (float elapsed = 0; elapsed < delayInSeconds && !cancellation.IsCancelled();) {
    // Must come before the actor is used: without one, the token is already cancelled and this
    // throws.
    stop.ThrowIfCancelled();
    // Counted before waiting, so 0.05 s at 0.02 s a frame takes three waits.
    elapsed += characterActor->DeltaTime();
    co_await NextFrame(stop);
  }
}

}  // namespace CharacterActorDelayExtensions

namespace CharacterActorExtensions {

bool HasAnimation(const Ref<Animator>& animator, std::string_view animationName) {
  return animator && animator->HasClip(animationName);
}

bool HasParameter(const Ref<Animator>& animator, std::string_view parameterName) {
  return animator && animator->HasParameter(parameterName);
}

bool IsValidAnimation(const Ref<CharacterActor>& actor, std::string_view paramName) {
  return !paramName.empty() && actor && HasParameter(actor->GetAnimator(), paramName);
}

void SetAnimationParam(const Ref<CharacterActor>& actor, std::string_view paramName, bool isPlay) {
  if (IsValidAnimation(actor, paramName)) actor->GetAnimator()->SetBool(paramName, isPlay);
}

void SetAnimationParam(const Ref<CharacterActor>& actor, std::string_view paramName) {
  if (IsValidAnimation(actor, paramName)) actor->GetAnimator()->SetTrigger(paramName);
}

}  // namespace CharacterActorExtensions
