/*
 * Gives the hero a percentage of extra maximum health that grows with level, and turns rises of
 * the maximum into current health. Initialize waits briefly, attaches one modifier and subscribes
 * to the stat. OnUpdate then recomputes that modifier, and OnRemoved ends the wait and the
 * subscription and detaches it.
 */
#include "combat/boons/frozen_armor_runtime.h"

#include "combat/actors/character.h"
#include "combat/boons/elemental_boons.h"
#include "platform/core/wait.h"

namespace {

constexpr float kStartDelay = 0.1f;

}  // namespace

Task<> FrozenArmor46AbilityRuntime::Initialize(Ref<CharacterActor> actor) {
  const CancelToken token = cts.Renew();
  SetOwner(actor);
  co_await Delay(kStartDelay, token | Agent->DestroyToken());

  _hpRuntimeMod = MakeModifier(AttributeType::HealthMax, MathOperation::AddPercent, Bonus(), this);
  Agent->attributes->AttachModifier(_hpRuntimeMod);
  // The stat's own event, because a modifier's new value does not reach the set's `OnAttributeChanged`.
  const AttributeRuntime& healthMax = Agent->attributes->GetAttributeRuntime(AttributeType::HealthMax);
  healthMax.OnChangeAttributeValue()->Subscribe(this, &FrozenArmor46AbilityRuntime::OnChangeAttr).Until(token);
}

void FrozenArmor46AbilityRuntime::OnUpdate() { _hpRuntimeMod->SetValue(Bonus()); }

void FrozenArmor46AbilityRuntime::OnRemoved() {
  // Cancelled first, so that a start still in its delay does not attach a modifier after the
  // removal.
  cts.Cancel();
  if (_hpRuntimeMod && Agent && Agent->attributes) Agent->attributes->DetachModifier(_hpRuntimeMod);
}

// The level counts from one: an increase of 5 gives 5 percent at GetLevel() 0 and 20 percent at 3.
float FrozenArmor46AbilityRuntime::Bonus() const {
  return _boon->maxHealthIncrease * static_cast<float>(Agent->attributes->GetLevel() + 1);
}

void FrozenArmor46AbilityRuntime::OnChangeAttr(AttributeType type) {
  if (type != AttributeType::HealthMax) return;
  const AttributeRuntime& healthMax = Agent->attributes->GetAttributeRuntime(type);
  // A maximum that goes from 100 to 120 adds 20 health; a fall takes nothing away here.
  if (healthMax.TotalValue > healthMax.LastValue) Agent->vitals->AddHealth(healthMax.TotalValue - healthMax.LastValue);
}
