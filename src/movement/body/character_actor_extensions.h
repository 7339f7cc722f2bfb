#pragma once

#include <string_view>

#include "platform/core/ref.h"
#include "platform/core/task.h"

class Animator;
class CharacterActor;

/// Waits on a character's own clock, so that one who is slowed waits longer and one who is frozen does not finish. The
/// frame in which a wait starts counts, and a wait of no time ends at once. Destroying the actor cancels it.
namespace CharacterActorDelayExtensions {

Task<> Delay(Ref<CharacterActor> characterActor, float delayInSeconds);
/// A source that is already cancelled ends it at once, as a success; one cancelled later cancels it.
Task<> Delay(Ref<CharacterActor> characterActor, float delayInSeconds, CancelToken cancellation);
inline Task<> Delay(Ref<CharacterActor> characterActor, float delayInSeconds, const CancelSource& cancellation) {
  return Delay(std::move(characterActor), delayInSeconds, cancellation.Token());
}

}  // namespace CharacterActorDelayExtensions

/// An animator's parameters, for code that cannot count on there being an animator or a parameter of that name.
namespace CharacterActorExtensions {

bool HasAnimation(const Ref<Animator>& animator, std::string_view animationName);
bool HasParameter(const Ref<Animator>& animator, std::string_view parameterName);
bool IsValidAnimation(const Ref<CharacterActor>& actor, std::string_view paramName);
/// Sets a flag.
void SetAnimationParam(const Ref<CharacterActor>& actor, std::string_view paramName, bool isPlay);
/// Sets a trigger.
void SetAnimationParam(const Ref<CharacterActor>& actor, std::string_view paramName);

}  // namespace CharacterActorExtensions
