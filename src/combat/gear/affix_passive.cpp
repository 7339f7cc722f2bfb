/*
 * Runs the shared life of a passive that comes with a piece of gear. Loading picks the preset for
 * the rarity, initializing attaches the stat bonuses to the wearer, and removal takes back the
 * bonuses and the subscriptions. The passive names itself as the source of its modifiers, which is
 * how removal finds them again.
 */
#include "combat/gear/affix_passive.h"

#include <cmath>

#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "config/equipment/rarity_affix.h"
#include "platform/core/wait.h"

namespace {

constexpr float kResumeTime = 2;

}  // namespace

Task<> AffixPassive::Initialize(Ref<CharacterActor> actor) {
  SetOwner(actor);
  OnInitialize();
  for (const PassiveStat& stat : stats) {
    const float value = GetValue(stat.value);
    // Whole stats are cut toward zero: 3.9 adds 3, and -3.9 adds -3.
    AddBonus(stat.attribute, stat.isWhole ? std::trunc(value) : value);
  }
  return OnApplyPassive();
}

void AffixPassive::OnRemoved() {
  hooks.Clear();
  if (Agent && Agent->attributes) Agent->attributes->DetachModifierFromSource(this);
}

void AffixPassive::LoadAffix(const RarityAffixPreset& preset) {
  passiveCf = preset.PassivePresetClone();
  passivePreset = passiveCf->GetRarity(preset.rarity);
  OnLoadSuccess();
}

ModifierPtr AffixPassive::AddBonus(AttributeType attribute, float value) {
  const ModifierPtr bonus = MakeModifier(attribute, MathOperation::Add, value, this);
  Agent->attributes->AttachModifier(bonus);
  return bonus;
}

void AffixPassive::FollowLevel(std::function<void(int level)> onLevel) {
  // The subscription gets a copy, because the callback is moved into the delayed call below, which
  // reports the current level once after two seconds.
  hooks += Agent->vitals->OnLevelUp.Subscribe(this, onLevel);
  CallAfter(kResumeTime, Agent->DestroyToken() | DestroyToken(),
            [this, onLevel = std::move(onLevel)] { onLevel(Agent->attributes->GetLevel()); });
}

// Both are tested first, so that two null references do not count as a match.
bool AffixPassive::IsWearer(const Ref<IAgent>& agent) const { return agent && Agent && agent.As<Character>() == Agent; }

bool AffixPassive::IsOwnWeaponHit(const Damage& hit) const {
  return hit.SourceDamage.sourceType == SourceDamageType::Weapon && IsWearer(hit.Source);
}

void AffixPassive::Strike(const Ref<IAgent>& target, float percent) const {
  // An attack of 200 at 50 percent deals 100. The source type keeps `IsOwnWeaponHit` false for
  // this damage.
  target->Vitals()->TakeDamage(Damage(Agent->attributes->GetAttack() * percent / 100, DamageType::Kinetic, Agent,
                                      target, {SourceDamageType::EquipmentPassive, ID()}));
}
