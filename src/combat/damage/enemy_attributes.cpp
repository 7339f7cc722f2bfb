#include "combat/damage/enemy_attributes.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/damage/formulas.h"
#include "combat/units/unit_manager.h"
#include "platform/core/scope.h"

REGISTER_COMPONENT(EnemyAttributes)

void EnemyAttributes::Inject(Scope& scope) { unitManager = scope.TryResolve<UnitManager>(); }

float EnemyAttributes::GetAttackBoonBonus() const {
  const float bonus = AgentAttributes::GetAttackBoonBonus();
  const Ref<IAgent> hero = unitManager ? unitManager->hero : nullptr;
  const auto contract = FindAbility<DemonContract68Ability>(hero);
  if (!contract) return bonus;
  // Of what it deals, since a raid's boss deals but a small part of its attack.
  return bonus * (1 + contract->DefenseDecrease / Formulas::PERCENT * BoonLevel(hero, BoonIds::_68DemonContract));
}
