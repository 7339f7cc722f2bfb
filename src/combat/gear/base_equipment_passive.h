#pragma once

#include "combat/gear/affix_passive.h"
#include "combat/passives/equipment_passive.h"
#include "combat/weapons/hero_attack_states.h"

class Collider2D;
class DamageOnTouch;
struct ComboAttack;

/// The passive of a piece of gear, on the root of a template of its own. An `OnApplyPassive` awaits this one's first.
class BaseEquipmentPassive : public AffixPassive, public IEquipmentPassive {
 public:
  void Load(std::shared_ptr<ItemState> item, const RarityAffixPreset& preset) override;
  void OverwriteStack() override { ++Stack; }
  void OnBind() override;

 protected:
  BaseEquipmentPassive() = default;

  Task<> OnApplyPassive() override;
  /// For following one passive while it is tuned. As it is, it drops the line.
  virtual void Log(const std::string& log) const {}

  std::shared_ptr<ItemState> itemState;
};

/// A weapon's passive that follows the wearer's combos and hears what its hit boxes touch.
class BaseEquipmentAttackPassive : public BaseEquipmentPassive, protected HeroAttackStates {
 public:
  int CurrentAttackCount() const;

 protected:
  void OnInitialize() override;
  Task<> OnApplyPassive() override;

  virtual void OnComboAtk(const ComboAttack& attack) {}
  virtual void OnAttackStarted(int index) {}
  virtual void OnAttackEnded(int index) {}
  virtual void HandleOnTouch(Collider2D& collider);
  /// With any agent but the wearer, friend or foe, dead or alive.
  virtual void OnAttackSuccessEnemy(const Ref<IAgent>& targetAgent) {}

  std::vector<Ref<DamageOnTouch>> damageOnTouch;
};
