/*
 * Armor that acts on the wearer's incoming damage or on progress through the rooms. The last
 * breaths and the shield hook OnCalculateTakeDamage, whose handlers rewrite the damage through a
 * reference, while the room counter turns NextMap messages into a damage bonus. Start-up awaits
 * the base's OnApplyPassive, then creates the modifiers, then subscribes, so that a handler finds
 * what it writes to. ReInitialize puts the last breaths and the shield back to their starting
 * state. In a campaign a last breath also records itself in the run's progress, where a later
 * start finds that it is spent.
 */
#include <fmt/format.h>

#include <algorithm>

#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/gear/base_equipment_passive.h"
#include "combat/gear/switched_bonus.h"
#include "combat/passives/health_bar_last_breath.h"
#include "combat/vitals/agent_vitals.h"
#include "config/campaign/room_records.h"
#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "gameplay/health_bars/health_bars.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"

/// The wearer survives one killing blow and is immune for a while: once in a battle, and once in a campaign run.
class LastBreathPassive : public BaseEquipmentPassive {
 public:
  void Inject(Scope& scope) override { battleData = scope.TryResolve<BattleData>(); }

  // EndLook is called here as well, because a countdown that is cut short may not reach its own
  // call.
  void ReInitialize() override {
    isActived = isExpired = false;
    countdown.Cancel();
    EndLook();
  }

 private:
  /// Gives what the killing blow takes instead.
  virtual float Survive() = 0;

  void OnLoadSuccess() override {
    HideBar();
    // Kept from the template's layout, since LastBreathHealth later overwrites the bar's position.
    barOffset = healthBarLastBreath->GetTransform().LocalPosition();
  }

  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    hooks += Agent->vitals->OnCalculateTakeDamage.Subscribe(this, &LastBreathPassive::OnCalculateTakeDamage);
    hooks += Agent->vitals->OnKilled.Subscribe(this, &LastBreathPassive::HideBar);
    // Outside a campaign there is no record to look up, and the passive starts unspent. In one,
    // the absence of this ID from the list means the same.
    if (!IsCampaign()) co_return;
    const auto& spent = battleData->GameProgress->ActivatedPassives;
    const auto found = std::ranges::find(spent, ID(), &PassiveSkillProgress::PassiveId);
    isExpired = found != spent.end() && found->Activated;
  }

  // It goes from ready to active at the first killing blow, and to expired when the countdown
  // ends. While it is active, hits on the wearer are cut to 0. A blow equal to the health already
  // kills: at 30 health, 30 damage triggers it, while 29 passes unchanged.
  void OnCalculateTakeDamage(float& damageCalculate, Damage& damage) {
    if (isExpired || !IsWearer(damage.Target)) return;
    if (isActived) {
      damageCalculate = 0;
    } else if (damageCalculate >= Agent->vitals->GetHealth()) {
      isActived = true;
      // At once, since the countdown may outlast the room, and a run is resumed as it was at its last exit.
      if (IsCampaign()) battleData->GameProgress->ActivatedPassives.push_back({.PassiveId = ID(), .Activated = true});
      Agent->materialPropertyModifier->ApplyLastBreath();
      LastBreathHealth(GetValue("duration")).Forget();
      damageCalculate = Survive();
    }
  }

  Task<> LastBreathHealth(float duration) {
    // Either ReInitialize, through the countdown, or the end of this object cancels the wait.
    const CancelToken token = countdown.Renew() | DestroyToken();
    const Ref<BaseHealthBar> healthBar = Agent->GetComponentInChildren<BaseHealthBar>(Inactive::Include);
    // A wearer without a health bar gets the bar at the offset from its own origin.
    const Vec3 above = healthBar ? healthBar->GetTransform().LocalPosition() : Vec3(0);
    healthBarLastBreath->GetTransform().SetLocalPosition(above + barOffset);
    healthBarLastBreath->Owner().SetActive(true);
    // With a duration of 4, the bar stands at 1 - 1 / 4 = 0.75 after one second. A duration of 0
    // skips the loop, and so the division, and expires at once.
    for (float progress = 0; progress < duration; progress += Clock::DeltaTime()) {
      healthBarLastBreath->UpdateProgress(1 - progress / duration);
      co_await NextFrame(token);
    }
    EndLook();
    isExpired = true;
  }

  void EndLook() {
    healthBarLastBreath->UpdateProgress(0);
    HideBar();
    Agent->materialPropertyModifier->RemoveLastBreath();
  }

  void HideBar() { healthBarLastBreath->Owner().SetActive(false); }
  bool IsCampaign() const { return battleData && battleData->gameMode == GameMode::Campaign; }

  Ref<HealthBarLastBreath> healthBarLastBreath;
  FIELDS(LastBreathPassive, healthBarLastBreath)

  Ref<BattleData> battleData;
  Vec3 barOffset{0};  // from the wearer's health bar
  bool isActived = false;
  bool isExpired = false;
  CancelSource countdown;
};

/// A last breath that leaves 1 health.
class EquipmentPassive41010 : public LastBreathPassive {
  // The blow is shrunk and the health left alone: at 30 health, a blow of 80 becomes one of 29.
  float Survive() override { return Agent->vitals->GetHealth() - 1; }
};
REGISTER_COMPONENT(EquipmentPassive41010)

/// A last breath that heals.
class EquipmentPassive41011 : public LastBreathPassive {
  // The heal starts from 1, not from the health before the blow: with a maximum of 200 and a value
  // of 30, 60 is added to that 1. Returning 0 keeps the blow from taking any of it back.
  float Survive() override {
    Agent->vitals->SetHealth(1);
    Agent->vitals->AddHealth(Agent->vitals->GetHealthMax() * GetValue("health") / 100);
    return 0;
  }
};
REGISTER_COMPONENT(EquipmentPassive41011)

/// Damage grows with each room that was fought through, from the second on.
class EquipmentPassive41012 : public BaseEquipmentPassive {
 public:
  void Inject(Scope& scope) override { battleData = scope.TryResolve<BattleData>(); }

 private:
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    // Needed before the replay below, whose handler writes to it.
    dmgMod = AddBonus(AttributeType::DamageBoonAffixPercent);
    Bus::Subscribe<NextMap>(this, &EquipmentPassive41012::OnNextMap);
    if (!battleData || !battleData->RunFromSaved) co_return;
    // The resumed hero has taken the exits to these rooms, and each told the type of the room behind it.
    for (int room = 1; room <= battleData->RoomId; ++room) {
      OnNextMap({battleData->GetCampaignData(battleData->WorldId, room)->roomType});
    }
  }

  void OnNextMap(const NextMap& message) {
    if (Agent->vitals->IsDead) return;  // the exit refuses him
    if (message.lastRoom == RoomType::Angel || message.lastRoom == RoomType::Start) return;
    // The first room that counts does no more than clear this flag. With 5 damage a stack and at
    // most 3 stacks, the rooms after it bring the bonus to 5, 10 and 15, where it stays.
    if (std::exchange(isFirstMap, false)) return;
    currentStack = std::min(currentStack + 1, GetWhole("max_stack"));
    dmgMod->SetValue(GetValue("damage") * static_cast<float>(currentStack));
    Log(fmt::format("Damage Increase: {} - stack: {}", dmgMod->Value(), currentStack));
  }

  Ref<BattleData> battleData;
  ModifierPtr dmgMod;
  int currentStack = 0;
  bool isFirstMap = true;
};
REGISTER_COMPONENT(EquipmentPassive41012)

/// A shield takes the first hit of each room, and its breaking makes the wearer stronger and faster for a while.
class EquipmentPassive41023 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    damageBonus.Bind(AddBonus(AttributeType::DamageBoonAffixPercent), GetValue("damage_increase"));
    speedBonus.Bind(AddBonus(AttributeType::MovementSpeed), GetValue("move_speed_bonus"));
    hooks += Agent->vitals->OnCalculateTakeDamage.Subscribe(this, &EquipmentPassive41023::OnCalculateTakeDamage);
    Bus::Subscribe<NextMap>(this, &EquipmentPassive41023::ResetShield);
    // Comes after both Bind calls, since it switches both bonuses off.
    ResetShield();
  }

  void ReInitialize() override { ResetShield(); }

  void OnRemoved() override {
    BaseEquipmentPassive::OnRemoved();
    // The countdown is not among the hooks that the base takes back, so it is stopped separately.
    damageBonus.StopCountdown();
  }

  void ResetShield() {
    damageBonus.SwitchOff();
    speedBonus.SwitchOff();
    m_IsActiveShield = true;
    m_ShieldEffect.Show("VFX_Equipment41023_Shield", GetTransform());
  }

  void OnCalculateTakeDamage(float& damageCalculate, Damage& damage) {
    // A value that the rarity lacks reads as 0, and the hit then passes without breaking the
    // shield.
    if (!m_IsActiveShield || GetWhole("number_block") < 1) return;
    // The Damage itself is cleared too, so that whoever reads it after this handler also finds 0.
    damageCalculate = damage.Value = 0;
    BrokeShield();
  }

  void BrokeShield() {
    m_IsActiveShield = false;
    m_ShieldEffect.Hide();
    FXWrapper::ShowFX("VFX_Equipment41023_ShieldBroken", GetTransform().Position()).Forget();
    FXWrapper::ShowFX("VFX_Equipment41023_StrongUp", Vec3(0), GetTransform()).Forget();
    speedBonus.SwitchOn();
    // One countdown serves both bonuses: the speed has none of its own, and ends in this callback.
    damageBonus.SwitchOnFor(GetValue("duration"), *this, [this] {
      speedBonus.SwitchOff();
      FXWrapper::ShowFX("VFX_Equipment41023_StrongDown", Vec3(0), GetTransform()).Forget();
    });
  }

  SwitchedBonus damageBonus;
  SwitchedBonus speedBonus;
  HeldEffect m_ShieldEffect;
  bool m_IsActiveShield = false;
};
REGISTER_COMPONENT(EquipmentPassive41023)
