#include "combat/actors/lifetime_actor.h"

#include "platform/core/wait.h"

REGISTER_COMPONENT(LifetimeActor)

LifetimeActor& LifetimeActor::SetCallbackBeforeEnd(std::function<Task<>()> taskEnd) {
  beforeEnd = std::move(taskEnd);
  return *this;
}

LifetimeActor& LifetimeActor::SetLifetime(float seconds) {
  time = seconds;
  LifetimeAction().Forget();
  return *this;
}

Task<> LifetimeActor::LifetimeAction() {
  // One that is cleared away with its room never dies, and must not take its countdown into its next life.
  const CancelToken life = vitals->DeadCancellationTokenRef() | RentalToken();
  co_await Delay(time, life);
  if (beforeEnd) co_await beforeEnd().WithCancellation(life);
  ForceDie();
}
