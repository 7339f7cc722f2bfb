#pragma once

#include "combat/runes/base_rune_passive.h"

/// A rune that adds its "damage_bonus", in percent, to some of the wearer's hits before they are worked out.
class HitBonusRune : public BaseRunePassive {
 protected:
  /// Asked once for each hit.
  virtual bool Strengthens(const Damage& hit) = 0;
  Task<> OnApplyPassive() override;
};
