#pragma once

#include <map>
#include <memory>
#include <typeinfo>

#include "combat/boons/ability_enum.h"
#include "platform/scene/component.h"

/// What a boon or an active skill keeps about one agent.
class IAbility {
 public:
  virtual ~IAbility() = default;
};

/// The data of the boons and skills that an agent has, one record to a slot. It is shared with whoever made it.
///
///     if (const auto mark = abilities->GetAbility<HitMarkAbility>(AbilityEnum::HitMark)) bonus += mark->BonusDamage;
class AgentAbilities : public Component {
 public:
  /// A slot that is taken keeps its record.
  void AddAbility(AbilityEnum abilityName, std::shared_ptr<IAbility> ability);
  void RemoveAbility(AbilityEnum abilityName);
  bool HasAbility(AbilityEnum abilityName) const { return Abilities.contains(abilityName); }

  /// Null for an empty slot. Throws when the slot holds something else.
  template <class T>
  std::shared_ptr<T> GetAbility(AbilityEnum abilityName) const {
    const auto found = Abilities.find(abilityName);
    if (found == Abilities.end()) return nullptr;
    auto ability = std::dynamic_pointer_cast<T>(found->second);
    if (!ability && found->second) throw std::bad_cast();
    return ability;
  }

  std::map<AbilityEnum, std::shared_ptr<IAbility>> Abilities;
};
