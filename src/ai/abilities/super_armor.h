#pragma once

#include "platform/core/ref.h"

class BaseEnemy;

/// Armour under which an enemy neither flinches nor is pushed. Taking it off gives back the knock-back that the enemy
/// had when this was made.
class SuperArmor {
 public:
  explicit SuperArmor(Ref<BaseEnemy> wearer);
  void Activate(bool on) const;

 private:
  Ref<BaseEnemy> wearer;
  float _knockBackForce;
  float _knockBackDuration;
};
