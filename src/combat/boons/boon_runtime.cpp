/*
 * Builds a hero's hold on a boon from the boon or its id; later calls look the boon up by id.
 */
#include "combat/boons/boon_runtime.h"

// Members initialise in declaration order, so boonId reads the key before boonPreset moves the
// pointer away.
BoonRuntime::BoonRuntime(Ref<IAgent> origin, BoonPtr boon, BoonIncomeSource incomeSource)
    : boonId(boon->DbKey()), originator(std::move(origin)), boonPreset(std::move(boon)), incomeSource(incomeSource) {}

BoonRuntime::BoonRuntime(Ref<IAgent> origin, int boonId, BoonIncomeSource incomeSource)
    : boonId(boonId),
      originator(std::move(origin)),
      boonPreset(DataLab::Get<Boon>(boonId)),
      incomeSource(incomeSource) {}

void BoonRuntime::AddToTarget(const Ref<IAgent>& recipient) const { DataLab::Require<Boon>(boonId)->Add(recipient); }

BoonTypeTag BoonRuntime::GetBoonType() const { return DataLab::Require<Boon>(boonId)->boonTypeTag; }
