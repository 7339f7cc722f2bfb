#pragma once

#include <optional>

#include "combat/boons/orbs/orb_type.h"
#include "combat/vitals/damage.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class Character;
class Collider2D;
class ElectricGuides59Ability;
class OrbBase;
class OrbPlaceholder;
class SnowStorm45Ability;
struct BoonSelected;

/// On the bus when an orb has taken its place. Runes tune it then.
struct OrbCreated {
  Ref<OrbBase> orb;
};

/// A spirit orb. It strikes the first foe that it touches and can hurt, and then cools down, hidden. With Electric
/// Guides it hunts, and with the duo of cold and lightning it bounces on from enemy to enemy.
class OrbBase : public Component {
 public:
  /// How near counts as having arrived.
  static constexpr float TOLERANCE = 0.5f;

  virtual void Initialize(Ref<Character> owner, Ref<OrbPlaceholder> orbPlaceholder, ::OrbType orbType);
  /// Starts hunting if the owner holds Electric Guides.
  void CheckBoon59(Ref<Character> owner);
  Ref<Character> GetOwner() const { return _owner; }
  virtual void SetActive(bool isActive) { Owner().SetActive(isActive); }
  void Activate() { SetActive(true); }
  /// Goes back to its place, hidden.
  void Deactivate();

  void OnCreate() override;
  void OnPhysicsStep() override;

  ::OrbType OrbType = ::OrbType::Fire;
  float delayBetweenBounces = 0.2f;

 protected:
  /// The strike. It ends with `Rest` or `OrbBounce`.
  virtual void DoDamage(Character& enemy) = 0;
  /// Snow Storm's explosion, which replaces a hit. A bounce gives its falling share of the attack.
  virtual void DoBoon45(Character& enemy, const SnowStorm45Ability& ability, std::optional<float> decreaseDamage) = 0;
  /// After a bounce's hit. `previous` is where the orb came from.
  virtual void OnDamage(Character& target, const Ref<IAgent>& previous) {}
  /// Seconds. Empty, with an error, when they cannot be had.
  virtual std::optional<float> GetCooldown() const = 0;

  /// A hit for `percent` of the owner's attack, raised by its bonus to spirits.
  Damage ContactHit(Character& enemy, DamageType element, SourceDamage sourceDamage, float percent) const;
  void DealDamage(Character& enemy, const Damage& damage);
  /// Goes home and cools down.
  void Rest();
  /// The owner must hold the duo's record. However the chain ends, the orb rests.
  Task<> OrbBounce(DamageType damageType, float damagePercentage, int lifeIdIgnore);

  Ref<Character> _owner;

 private:
  Task<> HandleAsync(BoonSelected boonSelected, CancelToken cancellationToken);
  void HandleOnTouch(Collider2D& other);
  /// Strikes, unless that would be in vain.
  void Meet(Character& foe);
  /// One physics step's flight. True once it has arrived.
  bool StepTowards(Vec2 point, float speed);
  Task<> Bounce(DamageType damageType, float share, std::vector<int> struckLives, CancelToken token);

  Ref<OrbPlaceholder> _orbPlaceholder;  // empty until it is initialised
  bool _isBouncing = false;
  bool _isTriggered = false;
  std::shared_ptr<ElectricGuides59Ability> _electricGuides59Ability;
  Ref<Character> _target;  // that it hunts
};
