#pragma once

#include "platform/core/ref.h"

class AirAttack;
class Attack;
class CharacterActor;
class CharacterStateController;
class GroundAttack;

/// The two combos of a weapon's wielder.
struct HeroAttackStates {
  void FindIn(const CharacterActor& body);

  /// Empty outside both.
  Ref<Attack> Current() const;
  bool IsGround() const;
  /// 0 outside both.
  int CurrentIndex() const;

  Ref<CharacterStateController> stateController;
  Ref<GroundAttack> groundAttack;
  Ref<AirAttack> airAttack;
};
