#pragma once

#include "combat/damage/character_damage_event_processor.h"

/// The knuckle hero's reaction to a hit. He has a hurt state of his own, in which further hits pass without a sign.
class KnuckleDamageEventProcessor : public CharacterDamageEventProcessor {
 public:
  void On(const Damage& message) override;
  void ApplyKnockBack(const Damage& message) override;
};
