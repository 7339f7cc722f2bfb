#pragma once

#include <memory>
#include <vector>

#include "platform/core/ref.h"
#include "platform/core/task.h"

class Hero;
class IAgentAttributes;
class ItemState;

/// How a hero comes into a fight, a run's as well as the arena's.
namespace HeroOutfit {

/// Makes him this hero as he began, in a fight that no run has led to.
void AsHeBegan(Hero& hero, int heroId);
/// Makes him who his `HeroDataConfiguration` says, with these stats and at full health.
void PutOn(Hero& hero, const IAgentAttributes& stats);
/// The boons that his gear brings come a moment later.
Task<> AddPerkBoons(Ref<Hero> hero, std::vector<std::shared_ptr<ItemState>> worn, CancelToken token,
                    bool withoutHealing = false);

}  // namespace HeroOutfit
