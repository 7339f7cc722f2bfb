#pragma once

#include "combat/boons/boon.h"
#include "domain/messages/boon_messages.h"
#include "foundation/datalab/data_lab.h"

/// A hero's hold on one boon for the run.
class BoonRuntime {
 public:
  BoonRuntime() = default;
  BoonRuntime(Ref<IAgent> origin, BoonPtr boon, BoonIncomeSource incomeSource);
  /// It has no `boonPreset` when the id is no boon's, and then everything below throws.
  BoonRuntime(Ref<IAgent> origin, int boonId, BoonIncomeSource incomeSource);

  /// One pick: the boon acts, and its level rises. Throws unless it is a T.
  template <class T = Boon>
  void ApplyToTarget(const Ref<IAgent>& recipient) {
    DataLab::Require<T>(boonId)->Activate(originator, recipient);
    ++activationCount;
  }
  void AddToTarget(const Ref<IAgent>& recipient) const;
  BoonTypeTag GetBoonType() const;

  int boonId = 0;
  Ref<IAgent> originator;
  BoonPtr boonPreset;
  int activationCount = 0;  // its level
  int passiveCount = 0;     // how much of it gear and perks gave, and will give again
  BoonIncomeSource incomeSource{};
  FIELDS(BoonRuntime, boonId, activationCount)
};

using BoonRuntimePtr = std::shared_ptr<BoonRuntime>;
