/*
 * Gloves that strengthen chosen hits. One edits the Damage of a blow before it is dealt, and so
 * has nothing to undo. The others switch a melee bonus on ahead of a hit, after a dash or a run of
 * combo hits, and switch it off when the Damage message tells that the wearer's weapon has struck.
 */
#include "combat/actors/hero.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/gear/base_equipment_passive.h"
#include "combat/gear/switched_bonus.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/messages/combat_messages.h"
#include "movement/states/dash.h"
#include "platform/core/bus.h"

/// Critical hits hurt a weakened target more.
class EquipmentPassive42018 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    hooks += Agent->vitals->OnBeforeDealDamageOther.Subscribe(this, &EquipmentPassive42018::OnBeforeDealDamageEnemy);
  }

  void OnBeforeDealDamageEnemy(Damage& damageInfo) {
    // The health is a fraction and the threshold a percentage: a value of 30 becomes 0.3, so a
    // target at a quarter of its health qualifies and one at half does not.
    if (damageInfo.Target->Vitals()->GetHealthPercent() <= GetValue("hp_thresold") / 100) {
      damageInfo.BonusCritDamage += GetValue("damage_crit");
    }
  }
};
REGISTER_COMPONENT(EquipmentPassive42018)

/// The first weapon hit after a dash is stronger.
class EquipmentPassive42019 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    bonus.Bind(AddBonus(AttributeType::MeleeDamageBonusPercent), GetValue("damage"));
    hooks += Agent.As<Hero>()->dash->OnDashEnd.Subscribe(this, &EquipmentPassive42019::OnDashEnd);
    Bus::Subscribe<Damage>(this, &EquipmentPassive42019::OnAfterAttack);
  }

  void OnDashEnd() {
    Log("Apply damage melee increase");
    bonus.SwitchOn();
  }

  void OnAfterAttack(const Damage& hit) {
    // Hits by others, or by something other than the wearer's weapon, leave the bonus waiting.
    if (IsOwnWeaponHit(hit)) bonus.SwitchOff();
  }

  SwitchedBonus bonus;
};
REGISTER_COMPONENT(EquipmentPassive42019)

/// Every so many hits of a combo charge the next one.
class EquipmentPassive42024 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    charge.Bind(AddBonus(AttributeType::MeleeDamageBonusPercent), GetValue("damage_increase"));
    charge.SetAura("VFX_EquipmentPassive42024", GetTransform());
    Bus::Subscribe<Damage>(this, &EquipmentPassive42024::OnDamage);
    Bus::Subscribe<ComboEvent>(this, &EquipmentPassive42024::OnCombo);
  }

  void ReInitialize() override { currentHit = 0; }

  void OnCombo(const ComboEvent& event) {
    if (!IsWearer(event.source)) return;
    if (event.combo == 0) return ResetHit();
    // The count is kept apart from event.combo and restarts at each charge: with a number_hit of
    // 4, the 4th and the 8th hit of an unbroken combo charge. A number_hit of 0 is never met, as
    // the count is at least 1 here.
    if (++currentHit != GetWhole("number_hit")) return;
    currentHit = 0;
    charge.SwitchOn();
  }

  void OnDamage(const Damage& hit) {
    if (!charge.IsOn() || !IsOwnWeaponHit(hit)) return;
    charge.SwitchOff();
    FXWrapper::ShowFX("VFX_EquipmentPassive42024_impact", hit.Target->MidPosition()).Forget();
  }

  // A broken combo loses the unspent charge as well as the count.
  void ResetHit() {
    currentHit = 0;
    charge.SwitchOff();
  }

  SwitchedBonus charge;
  int currentHit = 0;
};
REGISTER_COMPONENT(EquipmentPassive42024)
