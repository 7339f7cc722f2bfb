#pragma once

#include <memory>
#include <vector>

#include "combat/vitals/damage.h"
#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Character;
class CharacterActor;
class Collider2D;
class DamageOnTouch;
class IPerkRuntime;

/// A weapon whose hits a passive can change before they land.
class IOnBeforeHit {
 public:
  virtual ~IOnBeforeHit() = default;
  /// With the hit and its step in the combo.
  Event<Damage&, int> OnBeforeHit;
};

/// Turns what enters its hit boxes into hits. As it is, it hurts the hero by its wielder's attack. See docs/weapons.md.
class MeleeWeapon : public Component, public IOnBeforeHit {
 public:
  int ComboSuccess() const { return comboSuccess; }
  /// The values of its perk, which its passive may raise; null without one.
  virtual std::shared_ptr<IPerkRuntime> PerkRuntime() const { return nullptr; }

  void OnBind() override;
  void OnCreate() override;

  Ref<CharacterActor> characterActor;
  Ref<Character> agent;
  std::vector<Ref<DamageOnTouch>> damageOnTouch;  // all of its wielder's, unless given
  FIELDS(MeleeWeapon, characterActor, agent, damageOnTouch)

 protected:
  virtual void HandleOnTouch(Collider2D& other);

  int comboSuccess = 0;  // the hits that it has ever landed
};
