/*
 * Earrings that raise damage or rage on kills, critical hits, levels and skill casts. Each one
 * awaits the base's OnApplyPassive, binds its bonus if it has one, and from then on is driven by
 * bus messages or level reports. The bus carries the deeds of other agents as well, so the
 * handlers first check that the wearer is the one behind a message. Bonuses are switched on and
 * off, not added up, so a repeated trigger does not stack them.
 */
#include <fmt/format.h>

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/gear/base_equipment_passive.h"
#include "combat/gear/switched_bonus.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/skills/hero_passive_skill.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/messages/combat_messages.h"
#include "foundation/math/random_utils.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"

/// A kill raises damage for a while.
class EquipmentPassive43016 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    bonus.Bind(AddBonus(AttributeType::DamageBoonAffixPercent), GetValue("damage_increase"));
    bonus.SetAura("VFX_EquipmentPassive43016", Agent->MyTransform());
    Bus::Subscribe<UnitKilled>(this, &EquipmentPassive43016::OnUnitKilled);
    Bus::Subscribe<Damage>(this, &EquipmentPassive43016::OnDealDamage);
  }

  void OnUnitKilled(const UnitKilled& message) {
    if (!IsWearer(message.killer)) return;
    // Asked before SwitchOnFor, which would make the answer yes: a further kill during the bonus
    // shows no second power-up.
    if (!bonus.IsOn()) FXWrapper::ShowFX("VFX_POWER_UP", Vec3(0), Agent->MyTransform()).Forget();
    bonus.SwitchOnFor(GetValue("effect_duration"), *this, [this] { ShowPowerDown().Forget(); });
  }

  // For show alone: the bonus already works through its modifier, and this marks the weapon hits
  // that fall within it.
  void OnDealDamage(const Damage& hit) {
    if (bonus.IsOn() && IsOwnWeaponHit(hit)) {
      FXWrapper::ShowFX("VFX_EquipmentPassive43016_impact", hit.Target->MidPosition()).Forget();
    }
  }

  Task<> ShowPowerDown() {
    const Ref<SceneObject> effect = co_await FXWrapper::ShowFX("VFX_POWER_DOWN", Vec3(0), Agent->MyTransform());
    effect->GetComponent<VFXSpriteRotator>()->SetData(characterActor);
  }

  SwitchedBonus bonus;
};
REGISTER_COMPONENT(EquipmentPassive43016)

/// A critical hit earns a share of a hit's rage on top.
class EquipmentPassive43019 : public BaseEquipmentPassive {
  /// Hits closer together than this many seconds earn it once.
  static constexpr float kBlowGap = 0.01f;

  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    Bus::Subscribe<Damage>(this, &EquipmentPassive43019::OnDamage);
    const Ref<Hero> hero = Agent.As<Hero>();
    // Read once at the start, together with the bonus of the hero's own passive skill, which
    // counts here if it is the one that raises rage from dealing damage.
    skills = hero->activeSkillManager;
    if (hero->passiveSkill && hero->passiveSkill->Passive() == HeroSkillPassiveType::IncreamentRageDealDamage) {
      heroPassiveIncrePrecent += hero->passiveSkill->GetBonusSkillActive();
    }
  }

  void OnDamage(const Damage& hit) {
    if (!IsWearer(hit.Source) || !hit.CanCirt || !hit.Target->CanTakeDamageWithShield(hit.Source)) return;
    // Nothing is earned while the skill runs. The gap is measured from the last hit that earned:
    // of hits at 0, 6 and 12 milliseconds after such a one, the first two are dropped and the
    // third earns again.
    if (!skills || skills->IsActiveSkill || Clock::Time() - lastDmgAtk <= kBlowGap) return;
    // With 20 percent more rage and a weapon addend of 10, a hit is worth 1.2 * 10 = 12. A
    // rage_increase of 50 makes that 6, a hero passive of 25 makes it 7.5, and the cast below
    // hands on 7.
    const float hitRage = (Agent->attributes->GetModifiedValue(AttributeType::RageIncreasePercent) / 100 + 1) *
                          static_cast<float>(skills->WeaponRageAddend());
    float rage = GetValue("rage_increase") * hitRage / 100;
    if (heroPassiveIncrePrecent > 0) rage *= heroPassiveIncrePrecent / 100 + 1;
    skills->BuffRage(static_cast<int>(rage), this);
    lastDmgAtk = Clock::Time();
  }

  Ref<ActiveSkillManager> skills;
  double lastDmgAtk = 0;
  float heroPassiveIncrePrecent = 0;
};
REGISTER_COMPONENT(EquipmentPassive43019)

/// The skill is stronger once the wearer has passed a level.
class EquipmentPassive43020 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    bonus.Bind(AddBonus(AttributeType::DamageSkillIncreasePercent), GetValue("damage"));
    FollowLevel([this](int level) { OnLevelUp(level); });
  }

  void OnLevelUp(int level) {
    // The wearer must be past the level, not at it: with a hero_level of 5, level 5 gives 4 < 5
    // and returns, and level 6 is the first to pass. Later reports find the bonus on and stop
    // here.
    if (level - 1 < GetWhole("hero_level") || bonus.IsOn()) return;
    bonus.SwitchOn();
    Log(fmt::format("Add dmg skill: {}", GetValue("damage")));
  }

  SwitchedBonus bonus;
};
REGISTER_COMPONENT(EquipmentPassive43020)

/// Each cast of the skill may be a stronger one.
class EquipmentPassive43025 : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    bonus.Bind(AddBonus(AttributeType::DamageSkillIncreasePercent), GetValue("damage_increase"));
    Bus::Subscribe<OnBeforeActiveSkill>(this, &EquipmentPassive43025::OnBeforeActive);
    Bus::Subscribe<OnFinishActiveSkill>(this, &EquipmentPassive43025::OnFinishSkill);
    Bus::Subscribe<Damage>(this, &EquipmentPassive43025::OnDamage);
  }

  // The roll is made before the cast, so that the bonus is in place for the damage that the skill
  // then deals.
  void OnBeforeActive(const OnBeforeActiveSkill& message) {
    if (!IsWearer(message.agent) || !MathUtils::RandomRate(GetValue("rate"))) return;
    bonus.SwitchOn();
    isNeedFxSkill = true;
  }

  void OnFinishSkill(const OnFinishActiveSkill& message) {
    // The effect flag is left alone, so a skill hit that lands after the cast has finished can
    // still show its effect.
    if (IsWearer(message.agent)) bonus.SwitchOff();
  }

  void OnDamage(const Damage& hit) {
    if (!isNeedFxSkill || hit.SourceDamage.sourceType != SourceDamageType::ActiveSkill || !IsWearer(hit.Source)) return;
    // Cleared at the first hit, so a skill that strikes several targets shows the effect on one.
    isNeedFxSkill = false;
    FXWrapper::ShowFX("VFX_EquipmentPassive43025", hit.Target->MidPosition()).Forget();
  }

  SwitchedBonus bonus;
  bool isNeedFxSkill = false;
};
REGISTER_COMPONENT(EquipmentPassive43025)
