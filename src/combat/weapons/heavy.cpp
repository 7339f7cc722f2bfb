/*
 * Collects every living foe touched and, after a short wait, deals each entry a second hit if the
 * perk is active and there is more than one entry. The usual melee hit still runs for each touch.
 * The follow-up goes straight to the target's vitals, so it bypasses the hooks and boons of the
 * normal hit.
 */
#include "combat/weapons/heavy.h"

#include "combat/actors/hero.h"
#include "combat/vitals/living_foe.h"
#include "platform/core/wait.h"
#include "platform/physics/collider_2d.h"

REGISTER_COMPONENT(HeroHeavyMeleeWeapon)

namespace {

constexpr float kSplashDelay = 0.05f;
constexpr float kForgetDelay = 0.1f;

}  // namespace

void HeroHeavyMeleeWeapon::OnCreate() {
  HeroMeleeWeapon::OnCreate();
  _perkData = std::make_shared<PerkHeavyRuntime>();
}

void HeroHeavyMeleeWeapon::HandleOnTouch(Collider2D& other) {
  const Ref<IAgent> target = other.GetComponent<IAgent>();
  if (!IsLivingFoe(target, agent)) return;
  enemies.push_back(target);
  SplashSoon(_tokenSource.Renew() | DestroyToken()).Forget();
  HeroMeleeWeapon::HandleOnTouch(other);
}

Task<> HeroHeavyMeleeWeapon::SplashSoon(CancelToken token) {
  co_await Delay(kSplashDelay, token);
  if (IsPerkActive() && enemies.size() > 1) Splash();
  co_await Delay(kForgetDelay, token);
  enemies.clear();
}

void HeroHeavyMeleeWeapon::Splash() {
  const int index = CurrentIndex();
  const WeaponType weaponType = hits.EquippedType(WeaponType::Heavy);
  // For a step factor of 1.5 and a bonusAttack of half Hero::Percent, this gives 0.75.
  const float factor = HeroHitPath::Factor(weaponType, IsGround(), index) * _perkData->bonusAttack / Hero::Percent;
  // Loops over a copy, so a change to enemies during the damage cannot invalidate the iteration.
  for (const Ref<IAgent>& enemy : std::vector(enemies)) {
    if (!enemy) continue;
    enemy->Vitals()->TakeDamage(CalculatorDamage(agent->attributes->GetAttack(), enemy, weaponType, index, factor));
  }
}
