/*
 * Computes attack bonuses that depend on the hero's current state: two from health, worked out at
 * each call, and one from a count of recent hits that the damage event keeps up.
 */
#include "combat/boons/general_abilities.h"

#include "combat/vitals/agent_vitals.h"
#include "platform/core/wait.h"

// LowHealthThreshold works as a factor, not as a limit: with 0.5 and 70 of 100 health, 0.5 * 0.3 *
// 100 gives 15.
float StrongerOnLowHealthAbility::GetCurrentBonusDamage() const {
  const AgentVitals& vitals = *_recipient->Vitals();
  return LowHealthThreshold * ((vitals.GetHealthMax() - vitals.Health) / vitals.GetHealthMax()) * 100;
}

float StrongerOnHighHealthAbility::GetCurrentBonusDamage() const {
  // Without a division, so that exactly the threshold counts.
  const AgentVitals& vitals = *_recipient->Vitals();
  // With a threshold of 80 and a maximum of 250, health 200 gives 20000 on both sides and
  // qualifies.
  return vitals.Health * 100.0 >= static_cast<double>(_threshold) * vitals.GetHealthMax() ? _bonusDamage : 0;
}

DealIncreaseDamageOnHeroHitAbility::DealIncreaseDamageOnHeroHitAbility(const Ref<IAgent>& recipient,
                                                                       int numberMaxHitDamage, float dealDamage,
                                                                       float duration)
    : NumberMaxHitDamage(numberMaxHitDamage), DealDamage(dealDamage), Duration(duration) {
  recipient->Vitals()->OnTakeDamaged.Subscribe(this, &DealIncreaseDamageOnHeroHitAbility::OnTakeDamage);
}

void DealIncreaseDamageOnHeroHitAbility::OnTakeDamage() {
  ++numberTakeDamage;
  DurationReset().Forget();
}

Task<> DealIncreaseDamageOnHeroHitAbility::DurationReset() {
  // Each hit renews the token, so only the last wait reaches the reset: with a Duration of 3, hits
  // at 0, 2 and 4 seconds count to three and clear at 7.
  co_await Delay(Duration, _cancellationTokenSource.Renew());
  numberTakeDamage = 0;
}
