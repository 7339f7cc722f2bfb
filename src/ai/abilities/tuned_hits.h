#pragma once

#include "ai/abilities/skill_bases.h"
#include "combat/actors/character.h"
#include "combat/weapons/melee_weapon.h"

// Hits whose strength is a fraction over the enemy's attack, from its tuning record.

/// Lands a plain weapon hit of `factor` times the source's attack, at the target's feet.
void StrikeWith(float factor, const Ref<IAgent>& source, const Ref<IAgent>& target);

/// The enemy's own hit boxes hurt by `factor` times its attack from here on.
void ArmOwnHitBoxes(const Character& enemy, float factor);

/// Logs it when a part of a kit has no tuning record.
bool IsTuned(const Component& part, const void* config);

/// A hit box that hurts the hero each time he enters it.
template <class Config, float Config::* kBonus>
class TunedContact : public BaseEnemyDamageOnTouch {
 public:
  void HandleOnTouchPlayer(Ref<IAgent> player) override {
    if (player && IsTuned(*this, config.get())) StrikeWith(1 + *config.*kBonus, agent, player);
  }

 protected:
  const Config* Tuning() const { return config.get(); }

 private:
  std::shared_ptr<const Config> config;
  FIELDS(TunedContact, config)
};

/// A melee weapon that hits by its record's `meleeDamage`, and tells no passive of it.
template <class Config>
class TunedMelee : public MeleeWeapon {
 protected:
  void HandleOnTouch(Collider2D& other) override {
    const Ref<Character> hero = HeroOf(other);
    if (hero && IsTuned(*this, config.get())) StrikeWith(1 + config->meleeDamage, agent, hero);
  }

 private:
  std::shared_ptr<const Config> config;
  FIELDS(TunedMelee, config)
};
