/*
 * Counts the hero's hits as stacks that raise damage and speed. Each AttackHit from this hero goes
 * to IncreaseAttackHit, which adds at most one stack per short delay and restarts the timer that
 * drops them all. SetStacks stores the result and announces it, and CalculatorDamage applies it to
 * later hits.
 */
#include "combat/weapons/dual_dagger.h"

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(HeroDualDaggerMeleeWeapon)

namespace {

constexpr float kStackDelay = 0.1f;

}  // namespace

void HeroDualDaggerMeleeWeapon::OnStart() {
  HeroMeleeWeapon::OnStart();
  Bus::Subscribe<AttackHit>(this, [this](const AttackHit& hit) {
    if (agent->IsMySelf(hit.source)) IncreaseAttackHit().Forget();
  });
  _perkData = std::make_shared<PerkDualDaggerRuntime>();
}

void HeroDualDaggerMeleeWeapon::OnDisable() {
  _coutHit = 0;
  _bonusAttack = 0;
  // Disabling may cut the delay in IncreaseAttackHit short, and the gate must not stay shut after
  // that.
  _canIncreaseAttackHit = true;
}

Task<> HeroDualDaggerMeleeWeapon::IncreaseAttackHit() {
  if (!_canIncreaseAttackHit || !IsPerkActive() || !IsActiveAndEnabled()) co_return;
  // Hits that land during the delay are dropped, so one swing through several enemies within that
  // time adds a single stack.
  _canIncreaseAttackHit = false;
  co_await Delay(kStackDelay, DisableToken());
  _canIncreaseAttackHit = true;
  // Renewing the token replaces the running timer. This happens at the maximum too, so further
  // hits keep a full set of stacks alive.
  CallAfter(_perkData->duration, _tokenSourceResetComboAttack.Renew() | DestroyToken(), [this] { SetStacks(0); });
  SetStacks(std::min(_coutHit + 1, _perkData->maxStack));
}

void HeroDualDaggerMeleeWeapon::SetStacks(int stacks) {
  _coutHit = stacks;
  // With Hero::Percent at 100, a bonusAttack of 5 and 4 stacks give 0.2, which CalculatorDamage
  // turns into a factor of 1.2. The fields are set before the messages go out, so listeners that
  // ask back get the new values.
  _bonusAttack = _perkData->bonusAttack * static_cast<float>(stacks) / Hero::Percent;
  Bus::Publish(OnChangeStackDualDagger{agent->vitals->LifeId(), stacks});
  Bus::Publish(OnChangeMoveSpeed{agent->vitals->LifeId()});
}

// Despite the name this is the bonus to move speed, in the perk's own unit and not divided by
// Hero::Percent.
float HeroDualDaggerMeleeWeapon::GetBonusAttackWeapon() const {
  return IsPerkActive() ? _perkData->bonusMoveSpeed * static_cast<float>(std::min(_coutHit, _perkData->maxStack)) : 0;
}

Damage HeroDualDaggerMeleeWeapon::CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType,
                                                   int indexAttack, float bonusDamage) {
  if (IsPerkActive()) bonusDamage *= _bonusAttack + 1;
  return HeroMeleeWeapon::CalculatorDamage(damage, targetAgent, weaponType, indexAttack, bonusDamage);
}
