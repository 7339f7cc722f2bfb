/*
 * Holds two passives that feed the rage bar on their own by listening to battle messages. Both
 * subscribe to their message in the constructor and let go in Revoke. One adds a share of the
 * weapon's rage for each thrown hit, the other watches a marked enemy for a short time and fills
 * the bar if it dies.
 */
#include "combat/skills/rage_passives.h"

#include "combat/actors/hero.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/skills/hero_passive_skill.h"
#include "config/setup/game_setup.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"

IncreaseRageDealDamage::IncreaseRageDealDamage(Ref<HeroPassiveSkill> passiveSkill, HeroPassiveItem item)
    : _passiveSkill(std::move(passiveSkill)), _passiveConfigItem(std::move(item)) {
  _subscription += Bus::Subscribe<AttackHit>(this, &IncreaseRageDealDamage::OnInteract);
}

void IncreaseRageDealDamage::Apply() {
  // Joins the hit subscription from the constructor, so that Revoke clears both at once.
  _subscription +=
      _passiveSkill->activeSkillManager->OnActiveSkill.Subscribe(this, &IncreaseRageDealDamage::OnActiveSkill);
  _isActiveSkill = false;
}

void IncreaseRageDealDamage::Revoke() { _subscription.Clear(); }

void IncreaseRageDealDamage::OnActiveSkill(bool isActive) {
  _isActiveSkill = isActive;
  if (GameSetup::Instance()->IsTest) Debug::Log(fmt::format("Is active skill: {0}", isActive));
}

void IncreaseRageDealDamage::OnInteract(const AttackHit& hit) {
  ActiveSkillManager& manager = *_passiveSkill->activeSkillManager;
  if (!hit.isThrown || !manager.hero->IsMySelf(hit.source) || _isActiveSkill) return;
  const float share = _passiveConfigItem.value_y / Hero::Percent;
  // The cast drops the fraction: 25 percent of 10 gives 2, and a share below 1 gives nothing.
  manager.BuffRage(static_cast<int>(share * static_cast<float>(manager.WeaponRageAddend())), this);
}

RegenRageWhenKillEnemy::RegenRageWhenKillEnemy(Ref<ActiveSkillManager> manager)
    : _subscription(Bus::Subscribe<OnMarkEnemy>(this, &RegenRageWhenKillEnemy::OnInteract)),
      _activeSkillManager(std::move(manager)) {}

void RegenRageWhenKillEnemy::OnInteract(const OnMarkEnemy& message) {
  if (!_activeSkillManager || !_activeSkillManager->hero->IsMySelf(message.source)) return;
  TimerCheckEnemyStatus(TIME_TO_CHECK, message.EnemyMarked.As<Character>()).Forget();
}

Task<> RegenRageWhenKillEnemy::TimerCheckEnemyStatus(float seconds, Ref<Character> enemy) {
  // The first check comes at once and the last may fall past the limit: with frames of 0.2 seconds
  // it looks at 0.2, 0.4 and 0.6.
  for (float elapsed = 0; elapsed < seconds; co_await NextFrame()) {
    elapsed += Clock::DeltaTime();
    // An enemy that no longer exists counts as killed.
    if (!enemy || enemy->vitals->IsDead) co_return FullRegenRage();
  }
}

void RegenRageWhenKillEnemy::FullRegenRage() {
  // Tested again, as the manager may have gone during the wait.
  if (_activeSkillManager) _activeSkillManager->BuffRagePercent(Hero::Percent, this);
}
