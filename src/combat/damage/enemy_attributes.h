#pragma once

#include "combat/attributes/agent_attributes.h"

class UnitManager;

/// An enemy's stats. It hits harder when the hero has signed the demon's contract.
class EnemyAttributes : public AgentAttributes {
 public:
  void Inject(Scope& scope) override;

  float GetAttackBoonBonus() const override;
  float GetDamageByCampaign() const { return GetAttack(); }

 private:
  Ref<UnitManager> unitManager;
};
