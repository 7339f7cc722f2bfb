#pragma once

#include "platform/core/task.h"
#include "platform/data/enum.h"

/// `Basic` orbs come from a rune, the others from the spirit boons.
ENUM(OrbType, Fire, Ice, Lightning, Poison, Basic)

/// What the boons ask of a hero's orb controller. Their handlers are put on its object too.
class ISpiritOrbs {
 public:
  virtual ~ISpiritOrbs() = default;

  /// Adds so many orbs of the type.
  virtual void Initialize(OrbType orbType, int count) = 0;
  /// One more orb of each type that has fewer than `AddDosage52Ability` allows.
  virtual Task<> SpawnAdditionalOrbs() = 0;
};
