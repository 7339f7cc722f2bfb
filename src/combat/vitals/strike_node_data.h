#pragma once

#include "foundation/datalab/data_entity.h"

/// A spot on a body that takes more or less from a hit.
class StrikeNodeData : public DataEntity {
 public:
  /// The plain spot, which is all that any agent has.
  static const StrikeNodeData& Default();

  float DamageMultiplier = 1;
  FIELDS(StrikeNodeData, DamageMultiplier)
};
