/*
 * Runs buffs that last a set time by switching a record on the caster on and off again. Activate
 * starts ActivateSkill without waiting for it, then sleeps for GetDuration, so the auras and the
 * timer run side by side. DeactivateSkill follows on both the normal and the failing path, while
 * the finish message goes out on the normal one alone. The skills share no state but the record,
 * which each looks up again on its caster.
 */
#include "combat/skills/buff_skills.h"

#include "combat/actors/hero.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/skills/active_skill_abilities.h"
#include "combat/skills/active_skill_manager.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"
#include "platform/draw/particle_system.h"

REGISTER_TYPE(Hero5Skill)
REGISTER_TYPE(Hero7Skill)
REGISTER_COMPONENT(SkillAura)

namespace {

/// It goes with the hero from room to room.
Task<Rental> ShowAura(std::string key, Ref<IAgent> hero, Vec3 position = Vec3(0)) {
  co_return Rental(co_await FXWrapper::ShowFX(key, position, hero->MyTransform(), true));
}

}  // namespace

Task<> TimedBuffSkill::Activate(Ref<IAgent> originator, Ref<IAgent>, CancelToken cancellation) {
  const Ref<AgentVitals> vitals = originator->Vitals();
  try {
    // Bound to the caster's death, so the auras can end while the timer below still counts.
    ActivateSkill(originator, vitals->DeadCancellationTokenRef()).Forget();
    co_await Delay(GetDuration(originator), cancellation | vitals->DestroyToken());
  } catch (...) {
    // A cancelled buff must be switched off too; the rethrow skips the finish message.
    DeactivateSkill(originator);
    throw;
  }
  DeactivateSkill(originator);
  Bus::Publish(OnFinishActiveSkill{originator});
}

// Activate will call DeactivateSkill once more when its time is up, so that method has to bear a
// second call.
void TimedBuffSkill::ResetStateSkill(const Ref<IAgent>& originator) {
  DeactivateSkill(originator);
  DespawnEffect();
}

Task<> Hero5Skill::ActivateSkill(Ref<IAgent> originator, CancelToken cancellation) {
  Hero5ActiveSkill& record = RecordOf<Hero5ActiveSkill>(originator, [this](Hero5ActiveSkill& fresh) {
    fresh.Duration = duration;
    fresh.LowHealthThreshold = lowHealthThreshold;
  });
  record.Activate();
  const float bonus = LevelBonus(originator) + PassiveBonus(originator);
  // Assigned, not added to the old value, so repeated casts do not pile up: 20 with a level bonus
  // of 5 and a passive bonus of 10 gives 35 each time.
  record.BonusDamage = bonusDamage + bonus;
  record.BonusDamageLowHealth = bonusDamageLowHealth + bonus;
  originator.As<Character>()->materialPropertyModifier->ApplyActiveSkill0005();

  // Each aura appears at most once per cast, since std::exchange returns false only the first
  // time. Crossing the threshold later adds the other aura and leaves the first in place.
  bool shownLow = false, shownHigh = false;
  while (originator && record.IsActivating) {
    // Equality counts as low: with a threshold of 30, exactly 30 percent health shows the lower
    // aura.
    if (record.LowHealthThreshold >= originator->Vitals()->GetHealthPercent() * Hero::Percent) {
      if (!std::exchange(shownLow, true)) _fxLowHp = co_await ShowAura("VFX_0005_Lower", originator);
    } else if (!std::exchange(shownHigh, true)) {
      _fxHighHp = co_await ShowAura("VFX_0005_Higher", originator);
    }
    co_await NextFrame(cancellation);
  }
}

void Hero5Skill::DeactivateSkill(const Ref<IAgent>& originator) {
  if (!originator) return;
  // Comes before the record lookup, so the material is restored even if no record is found.
  originator.As<Character>()->materialPropertyModifier->RemoveActiveSkill0005();
  const auto record = FindAbility<Hero5ActiveSkill>(originator);
  if (!record) return;
  record->Deactivate();
  // Back to the plain figure, without the level and passive bonuses of the cast.
  record->BonusDamage = bonusDamage;
  record->BonusDamageLowHealth = bonusDamageLowHealth;
}

void Hero5Skill::DespawnEffect() {
  PoolManager::Despawn(_fxLowHp);
  PoolManager::Despawn(_fxHighHp);
}

Task<> Hero7Skill::ActivateSkill(Ref<IAgent> originator, CancelToken cancellation) {
  Hero7ActiveSkill& record = RecordOf<Hero7ActiveSkill>(originator, [this](Hero7ActiveSkill& fresh) {
    fresh.BonusMoveSpeed = bonusMoveSpeed;
    fresh.Duration = duration;
  });
  record.Activate();
  record.BonusDamage = bonusDamage + LevelBonus(originator);
  // Sent after the record is switched on, so that listeners who read the speed again find the
  // bonus.
  Bus::Publish(OnChangeMoveSpeed{originator->Vitals()->LifeId()});
  return originator.Is<Hero>() ? SpawnFx(originator, Vec3(0), cancellation) : Task<>();
}

Task<> Hero7Skill::SpawnFx(Ref<IAgent> originator, Vec3 position, CancelToken cancellation) {
  // The local copy lets this call despawn its own aura even if a later cast has replaced _fxSkill.
  const Rental aura = _fxSkill = co_await ShowAura("VFX_0007_Hero_Buff", originator, position);
  try {
    co_await Delay(duration, cancellation | aura.Token());
  } catch (const Cancelled&) {
  }
  PoolManager::Despawn(aura);
}

void Hero7Skill::DeactivateSkill(const Ref<IAgent>& originator) {
  const auto record = FindAbility<Hero7ActiveSkill>(originator);
  if (!record) return;
  record->Deactivate();
  Bus::Publish(OnChangeMoveSpeed{originator->Vitals()->LifeId()});
  record->BonusDamage = bonusDamage;
}

void Hero7Skill::DespawnEffect() { PoolManager::Despawn(_fxSkill); }

void SkillAura::OnFrame() {
  const Ref<ActiveSkillManager> manager = GetComponentInParent<ActiveSkillManager>();
  const Ref<ParticleSystem> look = GetComponent<ParticleSystem>();
  // The IsPlaying test keeps Stop from being called again on every later frame.
  if (manager && !manager->IsActiveSkill && look->IsPlaying()) look->Stop();
}
