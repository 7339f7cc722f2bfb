#pragma once

#include "combat/vitals/agent_vitals.h"

class AgentAbilities;

/// The vitals of a hero or an enemy: hits go through the damage formula and the hooks, experience follows the run's
/// curve, and a revive charge takes the place of a death.
class CharacterVitals : public AgentVitals {
 public:
  CalculatedDamage TakeDamage(::Damage data) override;
  CalculatedDamage Damage(::Damage damageInfo) override;
  /// With a `Revive` charge it spends that and publishes an OnReviveSender, whose subscriber restores the health.
  void Die(const ::Damage& finalData) override;
  Task<> AddExperience(int value, bool silent = false) override;
  /// What that much experience comes to for this fighter.
  int WithBoonBonus(int experience) const;

  void OnBind() override;

  Ref<AgentAbilities> Abilities;
  FIELDS(CharacterVitals, Abilities)

 protected:
  float PriceTick(const ::Damage& tick) const;
  /// Ends a tick that has taken this much.
  void AnnounceTick(::Damage tick, float damage);
};

/// An enemy's vitals. Its hooks hear of a tick afterwards and cannot change it.
class EnemyVitals : public CharacterVitals {
 public:
  CalculatedDamage Damage(::Damage damageInfo) override;
};
