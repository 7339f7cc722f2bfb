/*
 * Shoes that reward dodges, long combos and low health. The handlers turn bonuses on and off
 * through the wearer's vitals events and bus messages, or, for the lightning field, open and close
 * a trigger area. Values are read by name from the affix's rarity, with percentages divided by 100
 * where they meet a fraction. Bonuses are bound before the subscriptions, so that a handler finds
 * its modifier.
 */
#include <fmt/format.h>

#include <map>

#include "combat/actors/character.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/lightning_bolt.h"
#include "combat/gear/base_equipment_passive.h"
#include "combat/gear/switched_bonus.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/damage_on_touch.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/physics/physics_2d.h"

/// A dodge makes the next weapon hit stronger.
class EquipmentPassive45002 : public BaseEquipmentPassive {
  /// Seconds that the bonus outlasts that hit, so that all whom the swing catches feel it.
  static constexpr float kBlowLength = 0.05f;

  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    bonus.Bind(AddBonus(AttributeType::MeleeDamageBonusPercent), GetValue("damage_increase"));
    bonus.SetAura("VFX_EquipmentPassive45002", GetTransform());
    hooks += Agent->vitals->OnDogdeSuccess.Subscribe(this, &EquipmentPassive45002::OnDodgeSuccess);
    // Not the weapon's own event: a hero in another form strikes with another weapon.
    Bus::Subscribe<Damage>(this, &EquipmentPassive45002::OnHit);
  }

  void OnDodgeSuccess() {
    // Further dodges before the hit change nothing: the strengthened hit is still owed.
    if (std::exchange(is_dodge_success, true)) return;
    // A dodge may come within the 0.05 seconds after the last strengthened hit. Without this, that
    // hit's countdown would switch off the new bonus.
    bonus.StopCountdown();
    bonus.SwitchOn();
    FXWrapper::ShowFX("VFX_EquipmentPassive45002_start", Agent->GetTransform().Position()).Forget();
  }

  void OnHit(const Damage& hit) {
    // The order of the tests matters: the flag is cleared by the wearer's own weapon hit alone,
    // and a hit by anyone else leaves it set.
    if (!IsOwnWeaponHit(hit) || !std::exchange(is_dodge_success, false)) return;
    bonus.SwitchOnFor(kBlowLength, *this);
    // The aura goes at once, though the bonus itself lasts a moment longer for the rest of the
    // swing.
    bonus.HideAura();
    FXWrapper::ShowFX("VFX_EquipmentPassive45002_end", hit.ImpactPosition).Forget();
  }

  SwitchedBonus bonus;
  bool is_dodge_success = false;
};
REGISTER_COMPONENT(EquipmentPassive45002)

/// A long combo raises a field of lightning round the wearer, which strikes whoever stands in it.
class EquipmentPassive45004 : public BaseEquipmentPassive {
  // The circle has radius 1, so the scale is the radius itself: a value of 3 reaches 3 units,
  // before any scaling by its parents.
  void OnLoadSuccess() override { damageOnTouch->GetTransform().SetLocalScale(Vec3(GetValue("radius"))); }

  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    Bus::Subscribe<ComboEvent>(this, &EquipmentPassive45004::OnCombo);
    hooks += Physics2D::TouchesOf(damageOnTouch->Owner())
                 .OnTriggerStay.Subscribe(this, &EquipmentPassive45004::OnTriggerBall);
  }

  void ReInitialize() override { ResetHit(); }

  void OnCombo(const ComboEvent& event) {
    if (!IsWearer(event.source)) return;
    if (event.combo == 0) return ResetHit();
    // Short of the number, the field stays as it is. A combo of 0 is what closes it, above.
    if (event.combo < GetWhole("number_hit")) return;
    isApplied = true;
    damageOnTouch->Owner().SetActive(true);
    m_EffectLoop.Show("VFX_EquipmentPassive45004", parentEffect, GetValue("radius"));
  }

  void OnTriggerBall(Collider2D& collider) {
    const Ref<IAgent> target = collider.GetComponent<IAgent>();
    // Corpses, bodies without an agent and those that lack the wearer's target tag are passed
    // over.
    if (!isApplied || !target || collider.Owner().tag != Agent->TargetTag || target->Vitals()->IsDead) return;
    // A target met for the first time gets an entry of 0, and so is struck at once. With an
    // interval of 0.5, a strike at 10 seconds allows the next at 10.5, however often the trigger
    // reports in between. Each target has its own time.
    double& coolsUntil = _cooldownEnemy[target->GetInstanceID()];
    if (Clock::Time() < coolsUntil) return;
    coolsUntil = Clock::Time() + GetValue("damage_interval");

    // Read before the strike, so that the bolt and the impact show where the target stood when it
    // was hit.
    const Vec3 at = target->MidPosition();
    Strike(target, GetValue("damage"));
    ShowBolt(parentEffect->Position(), at).Forget();
    FXWrapper::ShowFX("VFX_EquipmentPassive45004_Impact", at).Forget();
  }

  // Static and given copies of both points, so it needs nothing of the passive after the wait.
  static Task<> ShowBolt(Vec3 from, Vec3 to) {
    const Ref<SceneObject> bolt = co_await FXWrapper::ShowFX("VFX_EquipmentPassive45004_Lightning", Vec3(0));
    bolt->GetComponent<LightningBolt>()->SetEnds(from, to);
  }

  // The strike times are kept, so breaking a combo and building a new one does not shorten a
  // target's interval.
  void ResetHit() {
    isApplied = false;
    damageOnTouch->Owner().SetActive(false);
    m_EffectLoop.Hide();
  }

  Ref<DamageOnTouch> damageOnTouch;  // a circle of radius 1, before it is scaled
  Ref<Transform> parentEffect;
  FIELDS(EquipmentPassive45004, damageOnTouch, parentEffect)

  std::map<int, double> _cooldownEnemy;  // when each may be struck again
  HeldEffect m_EffectLoop;
  bool isApplied = false;
};
REGISTER_COMPONENT(EquipmentPassive45004)

/// More critical hits, and more still at low health.
class EquipmentPassive45005 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    // This modifier stays on throughout, and the wounded one adds to it: with values of 5 and 10,
    // the passive gives 5 at good health and 15 at low health.
    AddBonus(AttributeType::CriticalChance, GetValue("increase_crit_rate_1"));
    wounded.Bind(AddBonus(AttributeType::CriticalChance), GetValue("increase_crit_rate_2"));
    hooks += Agent->vitals->OnHealthChanged.Subscribe(this, &EquipmentPassive45005::OnHealthChanged);
  }

  // Runs at each change in either direction, so healing above the threshold takes the second bonus
  // away again. Health exactly at the threshold counts as low.
  void OnHealthChanged() {
    if (Agent->vitals->GetHealthPercent() <= GetValue("hp_thresold") / 100) {
      wounded.SwitchOn();
    } else {
      wounded.SwitchOff();
    }
  }

  SwitchedBonus wounded;
};
REGISTER_COMPONENT(EquipmentPassive45005)

/// A dodge raises damage for a while.
class EquipmentPassive45006 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    bonus.Bind(AddBonus(AttributeType::DamageBoonAffixPercent), GetValue("damage"));
    hooks += Agent->vitals->OnDogdeSuccess.Subscribe(this, &EquipmentPassive45006::OnDodgeSuccess);
  }

  void OnDodgeSuccess() {
    Log(fmt::format("Add damage attack: {}%", GetValue("damage")));
    // The callback just logs, since ending the bonus is left to SwitchedBonus.
    bonus.SwitchOnFor(GetValue("duration"), *this, [this] { Log("Reset damage attack"); });
  }

  SwitchedBonus bonus;
};
REGISTER_COMPONENT(EquipmentPassive45006)
