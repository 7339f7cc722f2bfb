/*
 * Gives the wearer's attacks extra effects: explosions, stronger weapon perks, double hits,
 * bleeding and marks. Two passives react to attack callbacks whatever weapon is carried. The
 * others go through WeaponKindPassive, which looks up one weapon type on initialising and calls
 * ApplyToWeapon only when it was found. From there a passive either subscribes to the weapon's
 * events or, through WeaponPerkPassive, waits briefly and adds its values to the weapon's perk.
 * The numbers come from GetValue by string key, read at the moment they are needed.
 */
#include <fmt/format.h>

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_hits.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/gear/base_equipment_passive.h"
#include "combat/gear/hit_mark_damage_taken_modifier.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/status/character_status_applier.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/dual_dagger.h"
#include "combat/weapons/heavy.h"
#include "combat/weapons/katana.h"
#include "combat/weapons/knuckle.h"
#include "combat/weapons/shuriken.h"
#include "combat/weapons/spear.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "movement/animation/combo_animation_handlers.h"
#include "movement/body/character_actor.h"
#include "movement/states/attack.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

/// A touch of the weapon may set off an explosion ahead of the wearer.
class EquipmentPassive40000 : public BaseEquipmentAttackPassive {
  void OnAttackSuccessEnemy(const Ref<IAgent>& targetAgent) override {
    const Ref<Character> touched = targetAgent.As<Character>();
    // One roll decides for the whole explosion, however many foes it then catches.
    if (!IsFoe(touched) || !MathUtils::RandomRate(GetValue("chance_explode"))) return;
    const Vec3 at = explosionTrans->Position();
    const Vec3 origin = touched->characterActor->Center();
    FXWrapper::ShowFX("VFX_EquipmentPassive40000", at).Forget();
    // The touched foe gets no special treatment: it is struck only if it stands within the radius
    // like the others.
    for (const Ref<Character>& caught : CharactersAround(at, radiusDamage, Agent.As<Hero>()->TargetLayerMask)) {
      if (IsFoe(caught) && caught->CanTakeDamageWithShield(origin)) Strike(caught, GetValue("damage_explode"));
    }
  }

  static bool IsFoe(const Ref<Character>& other) { return other.Is<BaseEnemy>() || other.Is<Hero>(); }

  float radiusDamage = 0;
  Ref<Transform> explosionTrans;
  FIELDS(EquipmentPassive40000, radiusDamage, explosionTrans)
};
REGISTER_COMPONENT(EquipmentPassive40000)

/// A passive for one kind of weapon. With any other it says so, and does nothing.
template <class Weapon>
class WeaponKindPassive : public BaseEquipmentPassive {
 protected:
  virtual Task<> ApplyToWeapon() = 0;

  void ReportWrongWeapon() const {
    Debug::LogWarning(fmt::format("Passive {} does nothing: its wearer carries another kind of weapon", ID()));
  }

  Ref<Weapon> weapon;

 private:
  // Stays null when the actor carries no weapon of this kind, which is what OnApplyPassive tests.
  void OnInitialize() override { weapon = characterActor->GetComponentInChildren<Weapon>(); }

  Task<> OnApplyPassive() override {
    // The base is applied before the weapon is checked, so with the wrong weapon only
    // ApplyToWeapon is skipped.
    co_await BaseEquipmentPassive::OnApplyPassive();
    if (!weapon) co_return ReportWrongWeapon();
    co_await ApplyToWeapon();
  }
};

/// Adds its values to a weapon's perk, and switches the perk on.
template <class Weapon, class Runtime>
class WeaponPerkPassive : public WeaponKindPassive<Weapon> {
 protected:
  virtual void Raise(Runtime& perk) = 0;

 private:
  static constexpr float kWeaponStartTime = 0.1f;

  Task<> ApplyToWeapon() override {
    // The perk is read only after this wait. The token ends the wait if the passive is destroyed
    // first, so Raise does not run on one that is gone.
    co_await Delay(kWeaponStartTime, this->DestroyToken());
    // The cast gives null for a missing perk as well as for one of another type, and both end in
    // the same warning.
    const auto perk = std::dynamic_pointer_cast<Runtime>(this->weapon->PerkRuntime());
    if (!perk) co_return this->ReportWrongWeapon();
    Raise(*perk);
  }
};

/// The daggers' hits stack damage and speed.
class EquipmentPassive40001 : public WeaponPerkPassive<HeroDualDaggerMeleeWeapon, PerkDualDaggerRuntime> {
  void Raise(PerkDualDaggerRuntime& perk) override {
    // The values are added to what the perk already holds, so running this twice would count them
    // twice. They go in before ActivePerk, so the perk is switched on with the raised numbers in
    // place.
    perk.bonusAttack += GetValue("damage_bonus");
    perk.bonusMoveSpeed += GetValue("move_speed_bonus");
    perk.duration += GetValue("duration");
    perk.maxStack += GetWhole("max_stack");
    weapon->ActivePerk();
  }
};
REGISTER_COMPONENT(EquipmentPassive40001)

/// The great sword strikes a crowd twice.
class EquipmentPassive40002 : public WeaponPerkPassive<HeroHeavyMeleeWeapon, PerkHeavyRuntime> {
  void Raise(PerkHeavyRuntime& perk) override {
    perk.bonusAttack += GetValue("bonus_attack");
    weapon->ActivePerk();
  }
};
REGISTER_COMPONENT(EquipmentPassive40002)

/// The katana's third cut is more often critical.
class EquipmentPassive40003 : public WeaponPerkPassive<HeroKatanaMeleeWeapon, PerkKatanaRuntime> {
  void Raise(PerkKatanaRuntime& perk) override {
    perk.critChanceBonus += GetValue("cirt_chance_bonus");
    weapon->ActivePerk();
  }
};
REGISTER_COMPONENT(EquipmentPassive40003)

/// The spear's point hits harder.
class EquipmentPassive40004 : public WeaponPerkPassive<HeroSpearMeleeWeapon, PerkSpearRuntime> {
  void Raise(PerkSpearRuntime& perk) override {
    perk.spearTipBonusDamage += GetValue("damage_bonus");
    weapon->ActiveSpearTip(true);
  }
};
REGISTER_COMPONENT(EquipmentPassive40004)

/// The last blow of the gauntlets' combo lands twice.
class EquipmentPassive40005 : public WeaponKindPassive<HeroKnuckleMeleeWeapon> {
  Task<> ApplyToWeapon() override {
    hooks += weapon->OnBeforeHit.Subscribe(this, &EquipmentPassive40005::OnBeforeHitEnemy);
    weapon->groundAttack->OnAnAttackStarted.Subscribe(this, &EquipmentPassive40005::HandleOnAttackStarted);
    weapon->airAttack->OnAnAttackStarted.Subscribe(this, &EquipmentPassive40005::HandleOnAttackStarted);
    return {};
  }

  void HandleOnAttackStarted(int attack) {
    // Tied to the start of the attack, so the effect shows even when the last blow then hits
    // nobody.
    if (weapon->IsLastAttack(attack)) {
      FXWrapper::ShowFX("VFX_EquipmentPassive40005", Vec3(0), Agent->MyTransform()).Forget();
    }
  }

  void OnBeforeHitEnemy(Damage& damage, int indexAttack) {
    // One timer serves all targets, so when a last blow hits three enemies at the same moment,
    // only the first takes the extra hit. After an extra hit at 10.0, a blow at 10.3 gets none and
    // one at 10.5 does. Blows that are turned away here leave the timer as it was.
    if (!weapon->IsLastAttack(indexAttack) || !damage.Target || Clock::Time() - lastTimeAttack < delay) return;
    lastTimeAttack = Clock::Time();
    // The second hit repeats the first one's value, element, source and critical settings. Only
    // the last argument differs: a damage_bonus of 50 passes 0.5.
    const Damage extra(damage.Value, damage.Element, damage.Source, damage.Target, damage.SourceDamage, damage.CanCirt,
                       damage.CritChance, damage.IsDodge, damage.IsDOT, GetValue("damage_bonus") / 100);
    damage.Target->Vitals()->TakeDamage(extra);
    Debug::Log(
        fmt::format("EquipmentPassive40005 Take Damage with attack passive knuckle: damage origin: {} damage extra: {}",
                    damage.Value, extra.Value));
  }

  float delay = 0.5f;  // the least time between two extra hits
  double lastTimeAttack = 0;
  FIELDS(EquipmentPassive40005, delay)
};
REGISTER_COMPONENT(EquipmentPassive40005)

/// An enemy bleeds once a recall of the shurikens has cut it often enough.
class EquipmentPassive40006 : public WeaponKindPassive<HeroShurikenWeapon> {
  static constexpr std::string_view DamageBonus = "damage_bonus";

  Task<> ApplyToWeapon() override {
    hooks += weapon->OnApplyPerk.Subscribe(this, &EquipmentPassive40006::OnApplyPerk);
    return {};
  }

  void OnApplyPerk(const Ref<Character>& target, const Damage& damageInfor) {
    if (!target || target->vitals->IsDead) return;
    // The same target can be cut often enough more than once. Removing the handler first keeps it
    // subscribed a single time per target.
    target->vitals->OnKilled.Unsubscribe(this, &EquipmentPassive40006::HandleTargetKilled);
    target->vitals->OnKilled.Subscribe(this, &EquipmentPassive40006::HandleTargetKilled);
    // The weapon raises its event only when it has a perk.
    const PerkThrowingRuntime& perk = *weapon->PerkRuntime();
    target->statusApplier->ApplyBleedStatusEffect(Agent, CalculateBleedDamage(damageInfor), perk.bleedIntervalTime,
                                                  perk.bleedDuration);
  }

  Damage CalculateBleedDamage(const Damage& damage) const {
    // The bleed is a share of the wearer's attack, not of the cut that caused it: attack 200 with
    // a bonus of 30 gives 60. The cut lends only its source, target, critical chance and dodge
    // flag.
    Damage bleed(Agent->attributes->GetAttack() * GetValue(DamageBonus) / 100, DamageType::Kinetic, damage.Source,
                 damage.Target, SourceDamageType::StatusEffect);
    bleed.CritChance = damage.CritChance;
    bleed.IsDodge = damage.IsDodge;
    bleed.IsDOT = true;
    return bleed;
  }

  void HandleTargetKilled(const Damage& damageInfor) {
    const Ref<Character> killed = damageInfor.Target.As<Character>();
    // The handler gets no target of its own, so it has to find the dead character through the
    // killing damage.
    if (!killed) return Debug::LogWarning("Not found enemy to remove bleed effects");
    killed->statusApplier->RemoveBleedStatusEffect();
  }
};
REGISTER_COMPONENT(EquipmentPassive40006)

/// A variant attack, such as the cannon's perfect shot, marks whoever it touches for the next blow.
class EquipmentPassive40007 : public BaseEquipmentAttackPassive {
  void OnAttackStarted(int) override {
    // Decided once when the attack starts and kept until it ends, so that each touch in between
    // follows the same answer. Either handler will do, since the attack may be on the ground or in
    // the air.
    isApplyMark = groundAttack->animationHandler->IsUsedVariant() || airAttack->animationHandler->IsUsedVariant();
  }
  void OnAttackEnded(int) override { isApplyMark = false; }
  void OnAttackSuccessEnemy(const Ref<IAgent>& targetAgent) override {
    ApplyMark(targetAgent.As<Character>()).Forget();
  }

  Task<> ApplyMark(Ref<Character> target) {
    // The flag is read before the spawn is awaited, so a mark already on its way still lands when
    // the attack ends meanwhile.
    if (!isApplyMark || !target || target->vitals->IsDead || !target->CanTakeDamageWithShield(Agent->Agent()))
      co_return;
    // The target can die or go back to its pool while the mark loads. Either one cancels the
    // spawn.
    const CancelToken life = target->vitals->DeadCancellationTokenRef() | target->RentalToken();
    const Ref<SceneObject> object =
        co_await PoolManager::Spawn(hitmarkCannonPrefab, {.parent = target->MyTransform(), .token = life});
    const Ref<HitMarkDamageTakenModifier> mark = object->GetComponent<HitMarkDamageTakenModifier>();
    mark->Key = "HitMarkCannon";
    // Duration and scale are set before Attach, so the mark does not reach the target without
    // them.
    mark->SetDuration(GetValue("duration"));
    mark->SetDamageScale(GetValue("damage"));
    co_await target->HandlerPassive().Attach(mark);
  }

  AssetRef hitmarkCannonPrefab;
  bool isApplyMark = false;
  FIELDS(EquipmentPassive40007, hitmarkCannonPrefab)
};
REGISTER_COMPONENT(EquipmentPassive40007)
