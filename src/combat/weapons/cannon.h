#pragma once

#include "combat/weapons/hero_melee_weapon.h"
#include "config/equipment/weapon_perks.h"
#include "platform/data/asset_ref.h"

class ParticleSystem;

/// A perfect shot was fired: whoever mimics that hero plays this clip too.
struct OverwriteAnimationAttack {
  int LifeId = 0;
  std::string Animation;
};

/// The hand cannon. A shot that follows the last one in the right rhythm is perfect: bigger, and far stronger.
class HeroCannonWeapon : public PerkMeleeWeapon<PerkCannonRuntime> {
 public:
  void OnStart() override;
  void OnFrame() override;

 private:
  static constexpr float kClosed = -1;

  int GetCurrentAttackIndexDamage(int index) override;
  Task<> OnBeforeAttack();
  void ShowPerfectShot();
  void UseVariants(bool variant) const;
  void EndPerfectShot();

  Ref<ParticleSystem> _effectStartCooldown;  // shows the beat between two shots
  AssetRef _assetPerfect;
  double firstAttackFrame = kClosed;  // the time of the shot from which the next is timed
  bool isPerfectShot = false;
  FIELDS(HeroCannonWeapon, Named("effectStartCooldown", _effectStartCooldown), Named("assetPerfect", _assetPerfect))
};

/// A place for tools to attach to while the cannon's timing is tuned.
class HeroCannonWeaponDebug : public Component {};
