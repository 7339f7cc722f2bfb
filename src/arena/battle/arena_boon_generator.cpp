/*
 * Finds the boons a hero may be offered and draws one by weight. Generate rebuilds the hero's pool
 * and filters it; its list is what PickBoonByWeight expects. Both report an empty choice as a
 * failure and do not throw.
 */
#include "arena/battle/arena_boon_generator.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_manager.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "platform/math/random.h"

namespace ArenaBoonGenerator {

RequestResult<BoonList> Generate(const Ref<IAgent>& agent, const std::vector<int>& excludes) {
  using Result = RequestResult<BoonList>;
  const Ref<BoonManager> boons = BoonExtensions::GetBoonManager(agent);
  if (!boons) return Result::Failure("No boon Manager !!");
  // It starts the battle's random numbers again, and every round would open like the last.
  const RandomGenerator luck = Random::Shared();
  // Has to come before the query below, which reads the pool that this sets up.
  boons->Init(ElementalTag::Normal);
  Random::Shared() = luck;
  BoonList candidates = boons->GetBoonCanRandomNormal(excludes);
  if (candidates.empty()) return Result::Failure("No boon can be generated");
  return Result::Success(std::move(candidates));
}

RequestResult<BoonPtr> PickBoonByWeight(const BoonList& boonAvailables) {
  using Result = RequestResult<BoonPtr>;
  if (boonAvailables.empty()) return Result::Failure("No boon can be pick");
  // Chances follow the weights: with two boons weighing 1 and 3, the second comes up three times
  // in four. A negative index means that none was drawn.
  const int index = Random::Shared().WeightedIndexOf(boonAvailables, GetBoonWeight);
  if (index < 0) return Result::Failure("Failed to pick boon by weight");
  return Result::Success(boonAvailables[index]);
}

double GetBoonWeight(const BoonPtr& boon) {
  return ConfigUtils::GetDatabase<ArenaPvPConfig>()->GetBoonGenWeight(static_cast<int>(boon->boonTypeTag)).weight;
}

}  // namespace ArenaBoonGenerator
