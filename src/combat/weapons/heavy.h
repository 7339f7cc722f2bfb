#pragma once

#include "combat/weapons/hero_melee_weapon.h"
#include "config/equipment/weapon_perks.h"

/// The great sword. A swing that catches more than one hits them all a second time.
class HeroHeavyMeleeWeapon : public PerkMeleeWeapon<PerkHeavyRuntime> {
 public:
  void OnCreate() override;

 private:
  void HandleOnTouch(Collider2D& other) override;
  Task<> SplashSoon(CancelToken token);
  void Splash();

  std::vector<Ref<IAgent>> enemies;  // once for each touch
  CancelSource _tokenSource;
};
