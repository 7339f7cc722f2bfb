#pragma once

#include "combat/boons/orbs/orb_base.h"

class SpiritBoon;

/// The orb of a spirit boon. It hits with its element and brings that element's status, or chain lightning.
class ElementalOrb : public OrbBase {
  void DoDamage(Character& enemy) override;
  void DoBoon45(Character& enemy, const SnowStorm45Ability& ability, std::optional<float> decreaseDamage) override;
  void OnDamage(Character& target, const Ref<IAgent>& previous) override;
  std::optional<float> GetCooldown() const override;

  /// Null, with an error, when the database lacks it.
  std::shared_ptr<const SpiritBoon> GetBoon() const;
  /// What follows a hit. A shield does not stop lightning.
  void Inflict(Character& target, bool isShielded);
};

// They differ only in their `OrbType`'s row of the table in elemental_orb.cpp.
class FireOrb : public ElementalOrb {};
class IceOrb : public ElementalOrb {};
class LightningOrb : public ElementalOrb {};
class PoisonOrb : public ElementalOrb {};
