/*
 * Raises attack, locks health, wards off damage or adds a barrier for as long as a map modifier
 * works on an actor. Setup happens in `OnApplyPassive`, which the base class runs after its start
 * delay, and the numbers come from the modifier's row through `GetValue`. An `OnRemoved` here
 * undoes its own work first and calls the base last, since the base returns the object to its
 * pool.
 */
#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_hits.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/map_mods/base_map_mod.h"
#include "combat/status/status_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "gameplay/health_bars/health_bars.h"
#include "platform/core/clock.h"

/// Is carried like any other modifier, and changes nothing.
class ActorAutoLearnExp : public BaseMapModBuffPassive {};
REGISTER_COMPONENT(ActorAutoLearnExp)

/// Attack rises step by step for as long as the room lasts.
class ActorDamageIncreaseByTime : public BaseMapModBuffPassive {
  Task<> OnApplyPassive() override {
    // The object is pooled, so a modifier kept from an earlier use would bring its raised value
    // along. The new one starts at 0 and is kept in a field for `OnUpdate` to raise.
    lastTimeIncrease = Clock::Time();
    modifier = MakeModifier(AttributeType::Attack, MathOperation::AddPercent, 0, this);
    Agent->attributes->AttachModifier(modifier);
    return {};
  }

  void OnUpdate() override {
    // With `time` 10 and `damage` 5, attack stands at +5% after the first update past 10 seconds
    // and at +10% after the next such wait. The count restarts from now, so a long frame adds one
    // step and no more.
    if (Clock::Time() - lastTimeIncrease <= GetValue("time")) return;
    lastTimeIncrease = Clock::Time();
    modifier->SetValue(modifier->Value() + GetValue("damage"));
  }

  void OnRemoved() override {
    Agent->attributes->DetachModifierFromSource(this);
    BaseMapModBuffPassive::OnRemoved();
  }

  double lastTimeIncrease = 0;
  ModifierPtr modifier;
};
REGISTER_COMPONENT(ActorDamageIncreaseByTime)

/// Nothing changes the actor's health, so it needs no health bar.
class ImmuneMapModPassive : public BaseMapModBuffPassive {
  Task<> OnApplyPassive() override {
    if (Agent->Owner().name.find(enemyNotReceivePassive) == std::string::npos) SetImmune(true);
    return {};
  }

  void OnRemoved() override {
    SetImmune(false);
    BaseMapModBuffPassive::OnRemoved();
  }

  void SetImmune(bool isImmune) const {
    Agent->vitals->IsLockHealth = isImmune;
    // The bar is inactive while the actor is immune, so the search must include inactive objects
    // or removal could not show it again.
    if (const auto bar = Agent->GetComponentInChildren<BaseHealthBar>(Inactive::Include)) {
      bar->Owner().SetActive(!isImmune);
    }
  }

  std::string enemyNotReceivePassive;  // exempts those whose name contains it, so an empty one exempts all
  FIELDS(ImmuneMapModPassive, enemyNotReceivePassive)
};
REGISTER_COMPONENT(ImmuneMapModPassive)

/// A ward that stops all damage and statuses until weapons or skills have struck it often enough.
class ShieldBlockPassive : public BaseMapModBuffPassive {
  void OnLoadSuccess() override {
    // A pooled ward may come back with its old count.
    currentBlock = 0;
    numberBlock = static_cast<int>(GetValue("block"));
  }

  Task<> OnApplyPassive() override {
    Agent->vitals->OnCalculateTakeDamage.Subscribe(this, &ShieldBlockPassive::OnCalculateTakeDamage);
    SetShielded(true);
    return {};
  }

  void OnRemoved() override {
    Agent->vitals->OnCalculateTakeDamage.UnsubscribeAll(this);
    SetShielded(false);
    BaseMapModBuffPassive::OnRemoved();
  }

  // With `block` 2, the first blow counts 1; the second counts 2, is still stopped, and drops the
  // ward; the third goes through. Damage from other sources is stopped too, but uses up nothing.
  void OnCalculateTakeDamage(float& damageCalculate, Damage& damage) {
    const bool isBlow = damage.SourceDamage.IsWeaponOrSkill();
    if (currentBlock < numberBlock) {
      damageCalculate = damage.Value = 0;
      damage.BlockDamage = true;
      if (isBlow) {
        ++currentBlock;
        FXWrapper::ShowFX(fxShieldBroken, Agent->MidPosition()).Forget();
      }
    }
    if (isBlow && currentBlock >= numberBlock) SetShielded(false);
  }

  void SetShielded(bool on) {
    // A repeated call changes nothing, so removing a ward that has already broken does not unlock
    // statuses or strip the material a second time.
    if (std::exchange(isShielded, on) == on) return;
    fxAura->SetActive(on);
    StatusesOf(*Agent).LockStatus = on;
    if (on) {
      Agent->materialPropertyModifier->ApplyInvincible();
    } else {
      Agent->materialPropertyModifier->RemoveInvincible();
    }
  }

  AssetRef fxShieldBroken;
  Ref<SceneObject> fxAura;
  FIELDS(ShieldBlockPassive, fxShieldBroken, fxAura)

  int numberBlock = 0;
  int currentBlock = 0;
  bool isShielded = false;
};
REGISTER_COMPONENT(ShieldBlockPassive)

/// A barrier that is spent before health, and may keep the actor on its feet meanwhile. It outlasts the modifier.
class VirtualHealthPassive : public BaseMapModBuffPassive {
  Task<> OnApplyPassive() override {
    AgentVitals& vitals = *Agent->vitals;
    // An `hp_percent` of 30 on 200 maximum health gives a barrier of 60.
    const float barrier = GetValue("hp_percent") * vitals.GetHealthMax() / 100;
    vitals.MaxVirtualHealth = barrier;
    vitals.AddVirtualHealth(barrier);
    vitals.OnVirtualHealthChanged.Subscribe(this, &VirtualHealthPassive::OnChangedVirtualHp);
    vitals.OnHealthChanged.Subscribe(this, &VirtualHealthPassive::OnChangedVirtualHp);
    // The barrier was filled before the handlers were subscribed, so the first state is set here
    // by hand.
    Agent->SetCanKnockBack(canStun);
    return {};
  }

  void OnRemoved() override {
    Agent->vitals->OnVirtualHealthChanged.UnsubscribeAll(this);
    Agent->vitals->OnHealthChanged.UnsubscribeAll(this);
    BaseMapModBuffPassive::OnRemoved();
  }

  // With `canStun` false, knockback returns once the barrier is down to 0; with it true, the
  // barrier makes no difference.
  void OnChangedVirtualHp() { Agent->SetCanKnockBack(canStun || Agent->vitals->VirtualHealth <= 0); }

  bool canStun = false;
  FIELDS(VirtualHealthPassive, canStun)
};
REGISTER_COMPONENT(VirtualHealthPassive)
