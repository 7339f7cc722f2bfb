/*
 * Earns rage from the hero's hits and spends it on casting the skill. RequestCast only queues the
 * state; its clip then raises OnSkill, which marks the cast, activates the skill, deactivates it
 * and clears the mark. `IsActiveSkill` bars a second cast in the meantime, and `_canModifyRage`
 * lets one cast empty the bar only once. A Hero9Skill instead drains the bar bit by bit, beside
 * the cast. Start must find a skill before any of the handlers is subscribed.
 */
#include "combat/skills/active_skill_manager.h"

#include <limits>

#include "combat/actors/hero.h"
#include "combat/skills/active_skill_abilities.h"
#include "combat/skills/teleport_strike_skill.h"
#include "combat/skills/transformation_skill.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/skill_rage_table.h"
#include "config/setup/game_setup.h"
#include "domain/items/item_state.h"
#include "domain/messages/combat_messages.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/logging/debug.h"
#include "movement/animation/skill_animation_handler.h"
#include "movement/states/active_skill_state.h"
#include "movement/states/character_state_controller.h"
#include "platform/core/bus.h"
#include "platform/physics/collider_2d.h"

REGISTER_COMPONENT(ActiveSkillManager)

namespace {

/// Empty until it can be read.
Ref<SkillRageConfig> Table() {
  return ConfigUtils::IsDonePreload() ? ConfigUtils::GetDatabase<SkillRageConfig>() : nullptr;
}

}  // namespace

void ActiveSkillManager::OnBind() {
  if (!hero) hero = GetComponentInParent<Hero>();
  if (!activeSkillState) activeSkillState = hero->GetComponentInChildren<ActiveSkillState>(Inactive::Include);
}

bool ActiveSkillManager::RequestCast() {
  const auto strike = std::dynamic_pointer_cast<Hero8Skill>(ActiveSkill());
  if (strike && strike->GetEnemyInRanged(*hero).empty()) {
    Hero8Skill::ShowOutRangedFx(*hero);
    return false;
  }
  // True means only that the state was queued. Rage is not looked at here, but ActivateSkill
  // checks it when the clip sets the cast off, as it may have changed by then.
  hero->characterStateController->EnqueueTransition(StateRole::ActiveSkill);
  return true;
}

Task<> ActiveSkillManager::Start() {
  // A hero that is placed in a scene can start before the tables have loaded.
  co_await WaitWhile([] { return !Table(); }, DestroyToken());
  // A hero without a skill stops here, so it neither earns rage from hits nor reacts to the clip.
  // The call also creates `activeSkill`, which the lines below and the handlers use without a null
  // check.
  if (!available || !ActiveSkill()) co_return;
  Bus::Subscribe<AttackHit>(this, &ActiveSkillManager::OnAttackHit);
  SkillAnimationHandler& animation = *activeSkillState->skillAnimationHandler;
  animation.OnSkill.Subscribe(this, &ActiveSkillManager::OnSkill);
  hero->vitals->OnRevived.Subscribe(this, &ActiveSkillManager::HandleHeroRevived);
  activeSkill->OnCancelSkill.Subscribe(this, &ActiveSkillManager::HandleCancelSkill);
  // Not awaited, so a skill that takes long to set up does not hold back the rest of the start.
  activeSkill->Initialized(hero, {}).Forget();
  _canModifyRage = true;
  ActivateSkillHitbox(false);
  // For the views that are made along with the hero.
  co_await DelayFrames(2, DestroyToken());
  PublishRage();
}

void ActiveSkillManager::OnDestroy() {
  // DrainSkill reads the field alone, so tearing down never looks up and clones a skill that was
  // not used.
  if (const auto skill = DrainSkill()) skill->Completed();
}

std::shared_ptr<ActiveSkill> ActiveSkillManager::ActiveSkill() {
  // While the table is still loading this returns null but leaves `available` set, so a later call
  // tries again. Only a failed lookup clears it, which spares the search and the warning from then
  // on.
  if (activeSkill || !available || !Table()) return activeSkill;
  const int skillId = Table()->GetSkillId(test ? heroId : hero->GetHeroDataConfiguration().HeroId);
  // An id of 0 stands for no skill, except in a test, where it is looked up like any other.
  if (const auto entity = skillId != 0 || test ? DataLab::Get<::ActiveSkill>(skillId) : nullptr) {
    activeSkill = entity->Clone();
  } else {
    available = false;
    Debug::LogWarning("Cannot find skill for hero, check SkillRageConfig");
  }
  return activeSkill;
}

int ActiveSkillManager::Rage() const {
  return static_cast<int>(hero->attributes->GetModifiedValue(AttributeType::Rage));
}

int ActiveSkillManager::RageRequired() const {
  // With no skill or no table the requirement is 0, so IsFullRage is true. That is why
  // CanActiveSkill also asks for the skill itself.
  return available && Table() ? Table()->GetRageRequired(hero->GetHeroDataConfiguration().HeroId) : 0;
}

int ActiveSkillManager::WeaponRageAddend() {
  if (_weaponRageAddend != 0) return _weaponRageAddend;
  const std::shared_ptr<ItemState>& weapon = hero->GetHeroDataConfiguration().EquippedWeapon;
  // The value for an unarmed hero is not stored, so a weapon that is equipped later is still
  // looked up. The table must have loaded, which OnAttackHit ensures by asking for the skill
  // first.
  if (!weapon) return Table()->GetAddend(static_cast<int>(WeaponType::Sword));
  return _weaponRageAddend = Table()->GetAddend(static_cast<int>(weapon->Config()->weaponType));
}

void ActiveSkillManager::AddRage(float amount) { hero->attributes->AddBase(AttributeType::Rage, amount, true); }

void ActiveSkillManager::PublishRage() const {
  Bus::Publish(HeroRageChanged{Rage(), RageRequired(), hero->vitals->LifeId()});
}

void ActiveSkillManager::OnAttackHit(const AttackHit& hit) {
  // A hit without a source counts as the hero's own.
  if (!ActiveSkill() || (hit.source && !hero->IsMySelf(hit.source))) return;
  const auto record = hero->abilities->GetAbility<HeroActiveSkillBase>(activeSkill->GetAbilityEnum());
  // A skill that keeps no record on the hero does not stop the earning, not even during its cast.
  if (record && (record->IsActivating || IsActiveSkill)) return;
  const float factor = hero->attributes->GetModifiedValue(AttributeType::RageIncreasePercent) / Hero::Percent + 1;
  // The fraction is dropped: 5 rage with a 25 percent increase is 6.25, so 6 is added. The sum may
  // pass the top of the bar until ComputeRage brings it back.
  AddRage(std::trunc(factor * static_cast<float>(WeaponRageAddend())));
  ComputeRage(Rage());
}

void ActiveSkillManager::ComputeRage(int value, std::optional<int> minValue, std::optional<int> maxValue) {
  if (minValue && maxValue && *minValue > *maxValue) {
    Debug::LogWarning(fmt::format("MinValue({0}) cannot be greater than maxValue({1})", *minValue, *maxValue));
    // Bounds given the wrong way round are swapped, not refused.
    std::swap(minValue, maxValue);
  }
  const int lowest = minValue.value_or(0);
  const int clamped = value < lowest ? lowest : std::min(value, maxValue.value_or(RageRequired()));
  // Only the difference is added: at 103 rage with 100 required, the change is -3. A value within
  // the bounds changes nothing but is still published.
  AddRage(static_cast<float>(clamped - Rage()));
  PublishRage();
}

void ActiveSkillManager::BuffRage(int rage, Ref<Object>) {
  AddRage(static_cast<float>(rage));
  PublishRage();
}

void ActiveSkillManager::BuffRagePercent(float ragePercent, Ref<Object>) {
  AddRage(std::trunc(ragePercent / Hero::Percent * static_cast<float>(RageRequired())));
  ComputeRage(Rage());
}

void ActiveSkillManager::ReduceRage(int reduceRage, std::string_view) {
  AddRage(-static_cast<float>(reduceRage));
  ComputeRage(Rage());
}

void ActiveSkillManager::ResetRage(float percent) {
  const float rage = std::floor(percent / Hero::Percent * static_cast<float>(RageRequired()));
  // Overrides the base instead of adding to it, so what was in the bar before doesn't matter. The
  // amount is rounded down: 50 percent of 25 gives 12.
  hero->attributes->OverrideBase(AttributeType::Rage, rage, true);
  ComputeRage(static_cast<int>(rage));
}

Task<> ActiveSkillManager::ReduceRagePerTime(float delayReduceTime, int rageReduce, CancelToken token) {
  // With 25 rage and steps of 10 the bar goes to 15, 5 and 0. The wait after the last step still
  // passes before the loop sees the empty bar and ends.
  while (!token.IsCancelled() && Rage() >= 1) {
    ReduceRage(rageReduce, reducepertime);
    co_await Delay(delayReduceTime, token);
  }
}

void ActiveSkillManager::RewiseLastModifyRage() {
  const float before = hero->attributes->GetLastModifiedValue(AttributeType::Rage);
  // Adds a whole bar, whatever is left in it, and relies on the limit in ComputeRage to cut off
  // the excess.
  if (before >= static_cast<float>(RageRequired())) BuffRagePercent(Hero::Percent, this);
}

Task<> ActiveSkillManager::OnSkill() {
  // The clip can raise its event again while a cast is still awaited; that one is ignored.
  if (IsActiveSkill) co_return;
  // However the cast ends, it must not block the next.
  try {
    BeforeActiveSkill();
    co_await ActivateSkill(hero, nullptr);
    // The skill may have been awaited past the end of this component. Throwing here skips both the
    // message and the deactivation.
    DestroyToken().ThrowIfCancelled();
    // Goes out before Deactivate, so listeners run while `IsActiveSkill` is still set.
    Bus::Publish(OnAfterActiveSkill{hero});
    co_await DeactivateSkill(hero);
  } catch (const Cancelled&) {
  } catch (const std::exception& error) {
    Debug::LogError(fmt::format("The active skill failed: {}", error.what()));
  }
  // Stands outside the try, so the mark is cleared after a finished, a cancelled and a failed cast
  // alike, but not on a destroyed component.
  if (IsAlive()) AfterActiveSkill();
}

void ActiveSkillManager::BeforeActiveSkill() {
  IsActiveSkill = true;
  Bus::Publish(OnBeforeActiveSkill{hero});
}

Task<> ActiveSkillManager::ActivateSkill(Ref<IAgent> originator, Ref<IAgent> recipient) {
  // Needs BeforeActiveSkill to have run: without the mark, a direct call does nothing.
  if (!ActiveSkill() || (!test && !IsFullRage()) || !IsActiveSkill) co_return;
  if (const auto skill = DrainSkill()) {
    // The same skill object serves each cast, so subscribing again without this would take rage
    // several times for one shot.
    skill->OnPerformShoot.Unsubscribe(this, &ActiveSkillManager::ReduceRage);
    skill->OnPerformShoot.Subscribe(this, &ActiveSkillManager::ReduceRage);
    // Runs beside the cast, so the bar sinks while the skill is at work.
    Drain(skill).Forget();
  } else {
    // The exchange clears the flag as it reads it, so the bar can't be emptied again until
    // AfterActiveSkill sets it. In the test setup the bar stays as it is.
    if (!GameSetup::Instance()->IsTestSkillActive && std::exchange(_canModifyRage, false)) {
      AddRage(-std::numeric_limits<float>::max());
    }
    PublishRage();
  }
  OnActiveSkill(true);
  if (activeSkill->IsSkillMelee) ActivateSkillHitbox(true);
  if (activeSkill->castSound) Audio::PlaySound(*activeSkill->castSound);
  co_await activeSkill->Activate(originator, recipient, {});
}

Task<> ActiveSkillManager::DeactivateSkill(Ref<IAgent> originator) {
  if (!test && ActiveSkill()) co_await activeSkill->Deactivate(originator, {});
}

// Also called on revival, when no cast need be running, so it has to stay harmless if repeated. It
// expects `activeSkill` to exist, which holds as its callers are subscribed only after Start has
// found one.
void ActiveSkillManager::AfterActiveSkill() {
  _canModifyRage = true;
  IsActiveSkill = false;
  if (activeSkill->IsSkillMelee) ActivateSkillHitbox(false);
  OnActiveSkill(false);
}

std::shared_ptr<Hero9Skill> ActiveSkillManager::DrainSkill() const {
  return std::dynamic_pointer_cast<Hero9Skill>(activeSkill);
}

Task<> ActiveSkillManager::Drain(std::shared_ptr<Hero9Skill> skill) {
  // Either the end of this component or the hero's death stops the drain.
  const CancelToken life = DestroyToken() | hero->vitals->DeadCancellationTokenRef();
  co_await ReduceRagePerTime(skill->rageDelayReduceTime, skill->rageReductionPerSecond, life);
  // Only a drain that ran to its end changes the form back here. After a death, HandleHeroRevived
  // does it.
  if (!life.IsCancelled()) skill->TransformToOriginalVisual();
}

void ActiveSkillManager::HandleHeroRevived() {
  // The flag tells whether the second form outlasted the death; without it there is nothing to
  // turn back.
  if (const auto skill = DrainSkill(); skill && skill->HasTransform) {
    skill->TransformToOriginalVisual();
    ReduceRage(std::numeric_limits<int>::max());
  }
  AfterActiveSkill();
}

void ActiveSkillManager::ResetStateSkill(const Ref<IAgent>& originator) {
  if (ActiveSkill()) activeSkill->ResetStateSkill(originator);
}

void ActiveSkillManager::CompleteActiveSkillHero() {
  // Ends the skill's effects without waiting for them and leaves `IsActiveSkill` alone, so a
  // running cast still clears its own mark.
  if (ActiveSkill()) activeSkill->Deactivate(hero, {}).Forget();
}

void ActiveSkillManager::ActivateSkillHitbox(bool isActivate) {
  if (activeSkillHitbox) {
    activeSkillHitbox->SetEnabled(isActivate);
  } else {
    Debug::LogWarning("ActiveSkill Hit box is null");
  }
}
