#pragma once

#include "config/heroes/hero_upgrade_table.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/event.h"
#include "platform/core/task.h"

class ActiveSkillManager;
class Character;
class HeroPassiveSkill;

/// A hero's passive that listens to the battle by itself.
class IHeroPassive {
 public:
  virtual ~IHeroPassive() = default;
  virtual void Apply() = 0;
  virtual void Revoke() = 0;
};

/// The message that such a passive answers.
template <class Message>
class IPassiveInteract {
 public:
  virtual ~IPassiveInteract() = default;
  virtual void OnInteract(const Message& message) = 0;
};

/// Hits of the thrown weapon earn extra rage, except while a skill runs.
class IncreaseRageDealDamage : public Object, public IHeroPassive, public IPassiveInteract<AttackHit> {
 public:
  IncreaseRageDealDamage(Ref<HeroPassiveSkill> passiveSkill, HeroPassiveItem item);

  void Apply() override;
  void Revoke() override;
  void OnInteract(const AttackHit& hit) override;

 private:
  void OnActiveSkill(bool isActive);

  Ref<HeroPassiveSkill> _passiveSkill;
  HeroPassiveItem _passiveConfigItem;
  Subscriptions _subscription;
  bool _isActiveSkill = false;
};

/// The bar fills again when the enemy that the skill marked dies of the strike.
class RegenRageWhenKillEnemy : public Object, public IHeroPassive, public IPassiveInteract<OnMarkEnemy> {
 public:
  static constexpr float TIME_TO_CHECK = 0.5f;

  explicit RegenRageWhenKillEnemy(Ref<ActiveSkillManager> manager);

  void Apply() override {}
  void Revoke() override { _subscription.Dispose(); }
  void OnInteract(const OnMarkEnemy& message) override;

 private:
  Task<> TimerCheckEnemyStatus(float seconds, Ref<Character> enemy);
  void FullRegenRage();

  Subscription _subscription;
  Ref<ActiveSkillManager> _activeSkillManager;
};
