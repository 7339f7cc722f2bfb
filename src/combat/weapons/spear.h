#pragma once

#include <map>

#include "combat/weapons/hero_melee_weapon.h"
#include "config/equipment/weapon_perks.h"

class SpearTipDamageOnTouch;

/// Which part of the spear has met one target in this step.
struct SpearAttackData {
  bool spearTipTriggered = false;
  bool spearShaftTriggered = false;
};

/// The spear, whose point hits harder than its shaft. In one step a target meets only one of the two.
class HeroSpearMeleeWeapon : public HeroMeleeWeapon {
 public:
  std::shared_ptr<IPerkRuntime> PerkRuntime() const override { return _perkSpear; }
  void ActiveSpearTip(bool active) { _isActiveSpearTip = active; }
  Damage CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType, int indexAttack,
                          float bonusDamage) override;

  void OnBind() override;
  void OnCreate() override;
  void OnStart() override;

 protected:
  void HandleOnTouch(Collider2D& other) override;
  virtual void HandleOnTouchSpearTip(Collider2D& other);

 private:
  void HandleOnAttackEnded() { _spearAttackData.clear(); }
  /// Null for what is no agent with that tag.
  SpearAttackData* RecordOf(Collider2D& other);

  std::vector<Ref<SpearTipDamageOnTouch>> spearTips;
  bool _isActiveSpearTip = false;
  std::shared_ptr<PerkSpearRuntime> _perkSpear;
  std::map<int, SpearAttackData> _spearAttackData;  // by life id
};
