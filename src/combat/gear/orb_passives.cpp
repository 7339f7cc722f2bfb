#include "combat/gear/base_equipment_passive.h"
#include "combat/gear/switched_bonus.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"

/// Raises elemental damage, through its template's `stats`.
class EquipmentPassive44022 : public BaseEquipmentPassive {};
REGISTER_COMPONENT(EquipmentPassive44022)

/// Raises the weapon's damage and that against bosses, through its template's `stats`.
class EquipmentPassive44024 : public BaseEquipmentPassive {};
REGISTER_COMPONENT(EquipmentPassive44024)

/// A long combo raises damage until it lapses.
class EquipmentPassive44026 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    bonus.Bind(AddBonus(AttributeType::DamageBoonAffixPercent), GetValue("damage_increase"));
    bonus.SetAura("VFX_EquipmentPassive44026", GetTransform());
    Bus::Subscribe<ComboEvent>(this, &EquipmentPassive44026::OnCombo);
  }

  void ReInitialize() override { bonus.SwitchOff(); }

  void OnCombo(const ComboEvent& event) {
    if (!IsWearer(event.source)) return;
    if (event.combo == 0) {
      bonus.SwitchOff();
    } else if (event.combo >= GetWhole("number_hit")) {
      bonus.SwitchOn();
    }
  }

  SwitchedBonus bonus;
};
REGISTER_COMPONENT(EquipmentPassive44026)
