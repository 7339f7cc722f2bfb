#pragma once

#include <vector>

#include "combat/boons/boon.h"
#include "foundation/pools/request_result.h"
#include "platform/core/ref.h"

class IAgent;

/// Draws the boons of a round.
namespace ArenaBoonGenerator {

/// What the hero could be given now, from a fresh pool without the excluded ids.
RequestResult<BoonList> Generate(const Ref<IAgent>& agent, const std::vector<int>& excludes);
/// One of them, by the arena's weights.
RequestResult<BoonPtr> PickBoonByWeight(const BoonList& boonAvailables);
/// Throws for a type that has no weight.
double GetBoonWeight(const BoonPtr& boon);

}  // namespace ArenaBoonGenerator
