/*
 * Starts a passive after a short delay in which it can still be called off, and returns its object
 * to the pool at the end.
 */
#include "combat/passives/gameplay_passive.h"

#include "combat/actors/character.h"
#include "combat/passives/passive_source_handler.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(DuraionableGameplayPassive)
REGISTER_COMPONENT(BasePassivePlacement)

namespace {

constexpr float kStartDelay = 0.1f;

}  // namespace

Task<> BaseGameplayPassive::Initialize(Ref<CharacterActor> actor) {
  SetOwner(actor);
  OnInitialize();
  // The wait ends early if the object goes back to its pool or the actor is destroyed.
  waiting = CancelSource::Linked({RentalToken(), actor->DestroyToken()});
  co_await Delay(kStartDelay, waiting->Token());
  // An empty `waiting` tells `CancelStart` that it came too late; `OnRemoved` then does the
  // cleaning up.
  waiting.reset();
  co_await OnApplyPassive();
}

void BaseGameplayPassive::CancelStart() {
  if (!waiting || waiting->IsCancelled()) return;
  waiting->Cancel();
  PoolManager::Despawn(Owner());
}

void BaseGameplayPassive::OnRemoved() { PoolManager::Despawn(Owner()); }

void DuraionableGameplayPassive::OnUpdate() {
  duration -= Clock::DeltaTime();
  // `Dettach` leads to `OnRemoved`, which despawns this object, so nothing should follow it here.
  if (duration < 0) Agent->HandlerPassive().Dettach(this);
}

void BasePassivePlacement::Place(Transform& transform, const CharacterActor& actor) const {
  if (position == EPlacementPassive::Head) transform.SetPosition(actor.TopCenter());
  if (position == EPlacementPassive::Center) transform.SetPosition(actor.Center());
  if (position == EPlacementPassive::Bot) transform.SetPosition(actor.BottomCenter());
}
