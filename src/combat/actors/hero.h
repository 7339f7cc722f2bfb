#pragma once

#include <cstdint>

#include "combat/actors/character.h"
#include "domain/run/hero_data_configuration.h"
#include "foundation/layers.h"

class ActiveSkillManager;
class BoonManager;
class CharacterBrain;
class CharacterDamageEventProcessor;
class CharacterStateController;
class Dash;
class FirstAidAbility;
class HeroPassiveSkill;
class OrbController;

/// The player's character, and the arena's opponents.
class Hero : public Character, public IHeroDataConfiguration {
 public:
  static constexpr float Percent = 100;

  Hero();

  /// Gets up and lives again.
  void ReInitialize() override;
  void SetReference() override;
  /// With an empty name it wears only what its weapon's rig gives every hero.
  void SetSkin(const std::string& strSkin);
  /// What the First Aid boon would heal now. The caller applies it.
  float RegenHealthBoonFirstAid(const FirstAidAbility& firstAid) const;
  /// The configuration of hero 0 without a weapon, until the battle fills it in.
  HeroDataConfiguration& GetHeroDataConfiguration() override { return heroDataConfiguration; }

  Ref<CharacterStateController> characterStateController;
  Ref<CharacterBrain> characterBrain;
  Ref<Dash> dash;
  Ref<ActiveSkillManager> activeSkillManager;
  Ref<HeroPassiveSkill> passiveSkill;
  Ref<BoonManager> boonManager;
  Ref<OrbController> orbController;
  Ref<CharacterDamageEventProcessor> damageEventProcessor;

  /// The layers that its attacks look for.
  LayerMask TargetLayerMask = Layers::EnemiesMask;
  /// The number of the other hero's layer in the arena.
  int TargetLayer = 0;
  /// Summed by the arena.
  int64_t TotalDamage = 0;

 private:
  HeroDataConfiguration heroDataConfiguration{0};

  FIELDS(Hero, characterBrain, dash, activeSkillManager, passiveSkill, boonManager, orbController, damageEventProcessor,
         Named("targetLayerMask", TargetLayerMask))
};

/// The hero who fights with his fists.
class KnuckleHero : public Hero {};
