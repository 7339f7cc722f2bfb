/*
 * Binds a weapon to its wielder and passes the start and end of ground and air attacks, and the
 * wielder's revival, to the derived class. OnBind must come before OnStart, which needs the agent.
 */
#include "combat/weapons/hero_weapon.h"

#include "combat/actors/hero.h"
#include "movement/body/character_actor.h"
#include "movement/states/attack.h"

Ref<Hero> HeroWeapon::GetHero() const { return _agent.As<Hero>(); }

void HeroWeapon::OnBind() {
  _agent = GetComponentInParent<Character>();
  _actor = GetComponentInParent<CharacterActor>();
  if (_actor) FindIn(*_actor);
}

void HeroWeapon::OnStart() {
  // Without an actor FindIn is not run and both states stay empty.
  if (groundAttack) {
    groundAttack->OnAnAttackStarted.Subscribe(this, &HeroWeapon::OnGroundAttackStarted);
    groundAttack->OnAnAttackEnded.Subscribe(this, &HeroWeapon::OnGroundAttackEnded);
  }
  if (airAttack) {
    airAttack->OnAnAttackStarted.Subscribe(this, &HeroWeapon::OnAirAttackStarted);
    airAttack->OnAnAttackEnded.Subscribe(this, &HeroWeapon::OnAirAttackEnded);
  }
  _agent->vitals->OnRevived.Subscribe(this, &HeroWeapon::OnHeroReviced);
}
