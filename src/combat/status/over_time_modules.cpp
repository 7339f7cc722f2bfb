/*
 * Drives the statuses that act at intervals: damage, bleeding, poison, fire and healing. A
 * module's EnableModule builds a tick and passes it to the shared Repeat loop, which runs it until
 * the token is cancelled or the source is destroyed. Ticks read the status effect as they run, so
 * strength gained by later stacks reaches a loop already under way. Poison also listens to its
 * stack count, and fire runs a second loop beside the first.
 */
#include "combat/status/over_time_modules.h"

#include "combat/actors/character.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/status/status_manager.h"
#include "platform/assets/asset_check.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_TYPE(DamageOverTimeModule)
REGISTER_TYPE(BleedDOTModule)
REGISTER_TYPE(PoisonDOTModule)
REGISTER_TYPE(FireDOTModule)
REGISTER_TYPE(HealOverTimeModule)

namespace {

void Tick(const ModuleRun& run, float value, DamageType element, float factor) {
  // The source type keeps ticks out of the elemental hit sounds, and either mark is enough to keep
  // them from sounding as a blow.
  Damage tick(value, element, run.source, run.agent, SourceDamageType::StatusEffect);
  tick.IsDOT = true;
  tick.BonusDamage = factor;
  run.agent->Vitals()->Damage(tick);
}

void TickByAttack(const ModuleRun& run, DamageType element, float factor) {
  Tick(run, run.source->Attributes()->GetAttack(), element, factor);
}

DamageType ElementOf(const StatusEffectData& status) {
  switch (status.statusIdentifier) {
    case StatusIdentifier::Stun:
    case StatusIdentifier::Heal:
      return DamageType::Kinetic;
    case StatusIdentifier::Slow:
      return DamageType::Cold;
    case StatusIdentifier::Poison:
      return DamageType::Poison;
    case StatusIdentifier::Fire:
      return DamageType::Fire;
    // Bleed ends up here as well; its own module names its element without asking this function.
    default:
      throw std::out_of_range(fmt::format("{}: a DamageOverTimeModule knows no element for the kind {}", status.title,
                                          status.statusIdentifier));
  }
}

/// What one run of a burn remembers from tick to tick: its raises stay once they have come.
struct Burn {
  void operator()(float& interval) {
    // The interval belongs to the loop, so the change already applies to the wait after this tick.
    if (const auto burningUp = FindAbility<BurningUp36Ability>(run.source)) interval = burningUp->NewIntervalTime;
    if (const auto finalFlame = FindAbility<FinalFlame34Ability>(run.source)) {
      lowHealthBonus = finalFlame->DamageIntervalTimeIncrease / 100;
      threshold = finalFlame->EnemyHealthThreshold / 100;
    }
    const float base = run.statusEffect->incrementalValue;
    const AgentVitals& vitals = *run.agent->Vitals();
    // Without the boon the threshold is 0, so only health of zero or less counts as low. With a
    // threshold of 30 percent and a maximum of 200, low begins at 60.
    const bool isLow = vitals.GetHealth() <= vitals.GetHealthMax() * threshold;
    // A base of 0.2 and an increase of 50 percent give 0.3. Computed from the base and not from
    // the last factor, so it does not grow from tick to tick.
    if (isLow) factor = base * (lowHealthBonus + 1);
    if (const auto duo = FindAbility<FireColdDuo63Ability>(run.source); duo && !hasColdBonus) {
      hasColdBonus = StatusesOf(*run.agent.As<Character>()).HasStatus(StatusIdentifier::Slow);
      if (hasColdBonus) {
        // Added once in a run, guarded by the flag: a base of 0.2 and an increase of 25 percent
        // add 0.05. The slow may end afterwards without taking the flag back.
        factor += base * duo->FireDamageIncrease / 100;
      } else if (!isLow) {
        factor = base;
      }
    }
    TickByAttack(run, DamageType::Fire, factor);
  }

  ModuleRun run;
  // Initialised from the run, which must stay declared before it.
  float factor = run.statusEffect->incrementalValue;
  float lowHealthBonus = 1;
  float threshold = 0;
  bool hasColdBonus = false;
};

}  // namespace

ASSET_CHECK(StatusElements) {
  for (const auto& status : DataLab::GetAll<StatusEffectData>()) {
    for (const ModuleContainer& container : status->modules) {
      // Finds a status whose kind has no element among the assets, before a character ever bears
      // it.
      if (std::dynamic_pointer_cast<DamageOverTimeModule>(container.module)) check.Try([&] { ElementOf(*status); });
    }
  }
}

// Run and tick are taken by value because the callers return the task at once; the coroutine keeps
// its own copies, and with them what a burn remembers between ticks.
Task<> OverTimeModule::Repeat(ModuleRun run, std::function<void(float& interval)> tick) {
  const auto instance = std::dynamic_pointer_cast<DamageOverTimeInstance>(run.moduleInstance);
  if (!instance) throw EmptyRefError(run.statusEffect->data->title + " has no DamageOverTimeInstance");
  float interval = instance->intervalSeconds;
  while (!run.token.IsCancelled() && !run.source.WasDestroyed()) {
    // The first tick comes before any wait: with an interval of 1 second and a cancellation after
    // 3.5, there are ticks at 0, 1, 2 and 3.
    tick(interval);
    co_await Delay(interval, run.token);
  }
}

Task<> DamageOverTimeModule::EnableModule(ModuleRun run) {
  const DamageType element = ElementOf(*run.statusEffect->data);
  return Repeat(run, [=](float&) { TickByAttack(run, element, run.statusEffect->incrementalValue); });
}

Task<> BleedDOTModule::EnableModule(ModuleRun run) {
  // A bleed without an instance ends quietly here, where Repeat would throw.
  if (!std::dynamic_pointer_cast<DamageOverTimeInstance>(run.moduleInstance)) return {};
  // The value is the damage itself, with a factor of 1, so the source's attack plays no part.
  return Repeat(run, [=](float&) { Tick(run, run.statusEffect->data->baseValue, DamageType::Bleed, 1); });
}

Task<> PoisonDOTModule::EnableModule(ModuleRun run) {
  run.statusEffect->stack.TakeUntil(run.token).Subscribe([source = run.source, bearer = run.agent](int stacks) {
    const auto shock = FindAbility<PoisonShock47Ability>(source);
    // Only the exact count sets it off: with a threshold of 5 the step from 4 to 5 hurts and the
    // one to 6 does not. Falling back and reaching 5 again hurts once more.
    if (!shock || stacks != shock->StackThreshold) return;
    bearer->Vitals()->Damage(BoonHit(source, bearer, DamageType::Poison, shock->Damage, BoonIds::_47PoisonShock));
    FXWrapper::ShowFXPoisonShock47(bearer);
  });
  return Repeat(run, [=](float&) { TickByAttack(run, DamageType::Poison, run.statusEffect->incrementalValue); });
}

Task<> FireDOTModule::EnableModule(ModuleRun run) { return WhenAll({RunFirstLoop(run), RunSecondLoop(run)}); }

Task<> FireDOTModule::RunFirstLoop(ModuleRun run) { return Repeat(run, Burn{run}); }

Task<> FireDOTModule::RunSecondLoop(ModuleRun run) {
  // Looked up once for the whole loop, so a boon gained during the burn counts from the next run.
  // Without it the loop ends at once and leaves the first one to run alone.
  const auto technique = FindAbility<FireTechnique39Ability>(run.source);
  while (technique && run.source && !run.token.IsCancelled()) {
    run.statusEffect->UpdateCounter(Clock::DeltaTime());
    if (run.statusEffect->durationCounter.Value() >= technique->IntervalDuration) {
      // Reset before the hit, so the next interval is counted from this frame.
      run.statusEffect->ResetCounter();
      run.agent->Vitals()->Damage(BoonHit(run.source, run.agent, DamageType::Fire, technique->Damage));
      FXWrapper::ShowFXFireTechnique39(run.agent);
    }
    co_await NextFrame(run.token);
  }
}

Task<> HealOverTimeModule::EnableModule(ModuleRun run) {
  // Fixed when the status starts: a maximum of 200 and a base value of 5 heal 10 a tick, even if
  // the maximum changes later.
  const float amount = run.agent->Vitals()->GetHealthMax() * run.statusEffect->data->baseValue * 0.01f;
  return Repeat(run, [=](float&) {
    run.agent->Vitals()->Heal(Heal(amount, run.source->Attributes(), run.agent->Attributes()), true);
  });
}
