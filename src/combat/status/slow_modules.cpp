/*
 * Both modules here change the bearer at the start of a run, wait until the run's token is
 * cancelled, and undo the change only when no other run of the same kind is live on that bearer.
 * The count of live runs sits with the bearer's statuses, so stacks and separate statuses share
 * it. The pace module also starts a second task that deals hits until the same token is cancelled.
 */
#include "combat/status/slow_modules.h"

#include "combat/actors/character.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/status/status_manager.h"
#include "movement/body/character_actor.h"
#include "platform/animation/animator.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_TYPE(SlowDownForAWhile)
REGISTER_TYPE(SlowVFXModule)

namespace {

/// Lasts as long as the run, and tells whether it was the last of its kind on a bearer that still exists.
Task<bool> EndsAsLast(std::type_index kind, Ref<Character> bearer, CancelToken token) {
  ++StatusesOf(*bearer).liveRuns[kind];
  co_await WaitUntil([token] { return token.IsCancelled(); });
  // The bearer can be gone after the wait, so it is tested before its count is touched. Of two
  // runs, the first to end leaves 1 and gets false, the second leaves 0 and gets true.
  co_return bearer && --StatusesOf(*bearer).liveRuns[kind] == 0;
}

void SetPace(Character& character, float body, float skeleton) {
  character.characterActor->timeScale = std::max(body, 0.0f);
  if (const Ref<Animator> animator = character.characterActor->GetAnimator()) animator->speed = std::max(body, 0.0f);
  character.skeletonAnimation->figure.timeScale = std::max(skeleton, 0.0f);
}

}  // namespace

Task<> SlowDownForAWhile::EnableModule(ModuleRun run) {
  const Ref<Character> character = run.agent.As<Character>();
  if (!character) co_return;
  const float slow = run.statusEffect->data->baseValue * 0.01f;
  const float extra = run.source ? run.source->Attributes()->GetModifiedValue(AttributeType::FreezeAffectPercent) : 0;
  // A `baseValue` of 30 and a modifier of 20 give the body 0.5 and the skeleton 0.7. SetPace holds
  // the result at 0 when the sum passes 100.
  SetPace(*character, 1 - (slow + extra / 100), 1 - slow);
  ApplyDamageOverTime(run).Forget();
  if (co_await EndsAsLast(typeid(SlowDownForAWhile), character, run.token)) SetPace(*character, 1, 1);
}

Task<> SlowDownForAWhile::ApplyDamageOverTime(ModuleRun run) {
  const auto frostBite = FindAbility<FrostBite40Ability>(run.source);
  while (frostBite && run.source && !run.token.IsCancelled()) {
    if (run.statusEffect->durationCounter.Value() >= frostBite->IntervalDuration) {
      run.statusEffect->ResetCounter();
      Damage bite = BoonHit(run.source, run.agent, DamageType::Cold, frostBite->Damage);
      bite.ImpactPosition = run.agent->MidPosition();
      run.agent->Vitals()->Damage(bite);
      FXWrapper::ShowFXFrostBite40(run.agent);
    }
    run.statusEffect->UpdateCounter(Clock::DeltaTime());
    co_await NextFrame(run.token);
  }
}

Task<> SlowVFXModule::EnableModule(ModuleRun run) {
  const Ref<Character> character = run.agent.As<Character>();
  if (!character) co_return;
  const Ref<MaterialPropertyModifier> looks = character->materialPropertyModifier;
  const auto removeSlow = [looks] {
    if (looks) looks->RemoveSlow();
  };
  looks->ApplySlow();
  // Death takes the tint off at once, however many runs are still counted.
  const CancelRegistration atDeath = character->vitals->DeadCancellationTokenRef().OnCancel(removeSlow);
  if (co_await EndsAsLast(typeid(SlowVFXModule), character, run.token)) removeSlow();
}
