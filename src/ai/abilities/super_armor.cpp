/*
 * Switches an enemy's armour by writing to its damage processor and its material. The knock-back
 * is read once, in the constructor, so this must be made before anything else sets those values to
 * zero, and changes made to them later are overwritten when the armour comes off.
 */
#include "ai/abilities/super_armor.h"

#include "combat/actors/base_enemy.h"
#include "combat/damage/enemy_damage_event_processor.h"
#include "combat/effects/material_property_modifier.h"

SuperArmor::SuperArmor(Ref<BaseEnemy> wearer)
    : wearer(wearer),
      _knockBackForce(wearer->damageEventProcessor->KnockBackForce),
      _knockBackDuration(wearer->damageEventProcessor->KnockBackDuration) {}

void SuperArmor::Activate(bool on) const {
  EnemyDamageEventProcessor& processor = *wearer->damageEventProcessor;
  processor.IgnoreGetHurt = on;
  processor.KnockBackForce = on ? 0 : _knockBackForce;
  processor.KnockBackDuration = on ? 0 : _knockBackDuration;
  MaterialPropertyModifier& look = *wearer->materialPropertyModifier;
  on ? look.ApplySuperArmorFx() : look.RemoveSuperArmorFx();
}
