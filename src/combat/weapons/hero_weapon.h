#pragma once

#include "combat/weapons/hero_attack_states.h"
#include "platform/scene/component.h"

class Character;
class Hero;

/// A hero's weapon that is not swung. It hears each step of both combos start and end.
class HeroWeapon : public Component, protected HeroAttackStates {
 public:
  /// Empty when the wielder is no hero.
  Ref<Hero> GetHero() const;

  void OnBind() override;
  void OnStart() override;

 protected:
  virtual void OnGroundAttackStarted(int atkHit) = 0;
  virtual void OnGroundAttackEnded(int atkHit) {}
  virtual void OnAirAttackStarted(int atkHit) = 0;
  virtual void OnAirAttackEnded(int atkHit) {}
  virtual void OnHeroReviced() = 0;

  Ref<Character> _agent;
  Ref<CharacterActor> _actor;
};
