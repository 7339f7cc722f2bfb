#pragma once

#include <functional>
#include <memory>

#include "combat/vitals/damage.h"
#include "config/enums/equipment_types.h"
#include "config/equipment/perk.h"
#include "platform/core/event.h"
#include "platform/core/task.h"

class BaseEquipment;
class Character;

/// What every basic attack of a hero goes through, swung or thrown: the factor of its step, the hook, the target's
/// vitals, and the boons that ride on a hit. Each weapon has one.
class HeroHitPath : public Object {
 public:
  void SetWielder(Ref<Character> character) { wielder = std::move(character); }

  /// Null when the wielder is no hero or has none.
  std::shared_ptr<BaseEquipment> Equipment() const;
  WeaponType EquippedType(WeaponType unarmed) const;
  static float Factor(WeaponType weaponType, bool isGround, int index);
  Damage MakeDamage(float attack, Ref<IAgent> target, WeaponType weaponType, float factor) const;

  /// Lands the hit, and sets off the tempest and the lightning strike that are due.
  CalculatedDamage Strike(const Damage& damage);
  /// False for a hit that comes so soon after the last counted one that both are one blow.
  bool CountBlow(float minimumGap);
  static bool IsBlocked(const Ref<IAgent>& target, const CalculatedDamage& result);
  /// A new attack may strike with lightning again.
  void BeginAttack() { hasLightningStriked = false; }

  /// While this holds, a finished chain does not yet allow the next.
  std::function<bool()> holdsLightning;

 private:
  Task<> DoTempest(Ref<IAgent> target);
  Task<> CheckAndDoLightningStrike(Ref<IAgent> firstTarget);

  Ref<Character> wielder;
  double timeTempestBoon = 0;  // no tempest before this time
  double lastTimeDealDamageSuccess = 0;
  bool hasLightningStriked = false;
};

/// New values of the definition's first perk. A missing definition or perk is logged, and gives null.
std::shared_ptr<IPerkRuntime> CreateFirstPerk(const std::shared_ptr<BaseEquipment>& equipment);
/// Also null for a perk of another kind.
template <class Runtime>
std::shared_ptr<Runtime> CreateFirstPerk(const std::shared_ptr<BaseEquipment>& equipment) {
  return std::dynamic_pointer_cast<Runtime>(CreateFirstPerk(equipment));
}
