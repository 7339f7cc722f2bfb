#pragma once

#include "combat/weapons/hero_attack_states.h"
#include "combat/weapons/hero_hit_path.h"
#include "combat/weapons/melee_weapon.h"

class Hero;

/// A hero's swung weapon: as it is, the sword. Every hit is a `ComboAttack`, and the first of each step an `AttackHit`.
class HeroMeleeWeapon : public MeleeWeapon, public HeroAttackStates {
 public:
  /// Hits closer together than this many seconds are one blow.
  static constexpr float kBlowGap = 0.04f;

  /// Empty when the wielder is no hero.
  Ref<Hero> GetHero() const;
  /// The step of the combo; 0 outside one.
  virtual int GetCurrentIndexAttack() const { return CurrentIndex(); }
  /// Whether that step ends the combo that is running.
  bool IsLastAttack(int index) const;
  virtual Damage CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType, int indexAttack,
                                  float bonusDamage);

  void OnBind() override;
  void OnStart() override;

 protected:
  void HandleOnTouch(Collider2D& other) override;
  virtual void HandleOnAttackStarted(int attack);
  /// Which of the table's factors that step deals.
  virtual int GetCurrentAttackIndexDamage(int index) { return index; }

  HeroHitPath hits;

 private:
  std::string AnimationNameOf(int attackIndex) const;

  bool hasAttackHit = false;
};

/// A weapon with a perk, whose values its passive fills in and then switches on.
template <class Runtime>
class PerkMeleeWeapon : public HeroMeleeWeapon {
 public:
  std::shared_ptr<IPerkRuntime> PerkRuntime() const override { return _perkData; }
  void ActivePerk() { _isActivePerk = true; }

 protected:
  bool IsPerkActive() const { return _isActivePerk && _perkData; }

  std::shared_ptr<Runtime> _perkData;

 private:
  bool _isActivePerk = false;
};
