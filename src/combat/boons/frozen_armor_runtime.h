#pragma once

#include "combat/attributes/attribute_modifier.h"
#include "combat/passives/passive.h"

class FrozenArmor46;

/// One pick of Frozen Armor: a share of maximum health that follows the hero's level. Any rise of the maximum heals.
class FrozenArmor46AbilityRuntime : public Object, public IPassive {
 public:
  explicit FrozenArmor46AbilityRuntime(Ref<const FrozenArmor46> boon) : _boon(std::move(boon)) {}

  Task<> Initialize(Ref<CharacterActor> actor) override;
  void CancelStart() override { cts.Cancel(); }
  void OnUpdate() override;
  void OnRemoved() override;
  void OverwriteStack() override { ++Stack; }

 private:
  float Bonus() const;
  void OnChangeAttr(AttributeType type);

  Ref<const FrozenArmor46> _boon;
  ModifierPtr _hpRuntimeMod;
  CancelSource cts;
};
