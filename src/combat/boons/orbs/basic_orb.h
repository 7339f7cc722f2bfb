#pragma once

#include "combat/boons/orbs/orb_base.h"

/// The orb of a rune, which has no element. The rune gives it its numbers when it hears `OrbCreated`.
class BasicOrb : public OrbBase {
 public:
  /// The rune's number, which its hits carry.
  static constexpr int ID = 6;

  float DmgPercent = 0;
  float Cooldown = 0;

 private:
  void DoDamage(Character& enemy) override;
  void DoBoon45(Character& enemy, const SnowStorm45Ability& ability, std::optional<float> decreaseDamage) override;
  std::optional<float> GetCooldown() const override { return Cooldown; }
};
