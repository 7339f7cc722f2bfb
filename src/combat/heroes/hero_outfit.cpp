/*
 * Prepares a hero for a fight, either with his starting attributes or with stats summed elsewhere,
 * and later announces the boons of his gear. AddPerkBoons() is a separate task that waits first,
 * so it needs a hero who is already set up.
 */
#include "combat/heroes/hero_outfit.h"

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/skills/hero_passive_skill.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/weapon_perks.h"
#include "config/heroes/hero_collection.h"
#include "domain/items/item_state.h"
#include "domain/messages/boon_messages.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"

namespace {
constexpr float kPerkDelay = 2;
}

void HeroOutfit::AsHeBegan(Hero& hero, int heroId) {
  hero.GetHeroDataConfiguration().HeroId = heroId;
  hero.SetSkin(fmt::format("hero_{}", heroId));
  hero.Initialize();
  hero.attributes->Initialize();
  hero.vitals->Initialize();
}

void HeroOutfit::PutOn(Hero& hero, const IAgentAttributes& stats) {
  hero.Initialize();
  // The stats go in before the vitals are initialized, since full health is measured by the new
  // maximum.
  hero.attributes->SetData(stats);
  hero.passiveSkill->SetData(hero.vitals, hero.attributes);
  hero.vitals->Initialize();
  hero.SetSkin(ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(hero.GetHeroDataConfiguration().HeroId).skin);
}

// The hero and the list are taken by value, because the task outlives the call that starts it.
Task<> HeroOutfit::AddPerkBoons(Ref<Hero> hero, std::vector<std::shared_ptr<ItemState>> worn, CancelToken token,
                                bool withoutHealing) {
  co_await Delay(kPerkDelay, token);
  // An earlier lock is remembered, so that this task does not lift one that it did not set.
  const bool wasLocked = hero->vitals->IsLockHealth;
  hero->vitals->IsLockHealth = wasLocked || withoutHealing;
  for (const auto& item : worn) {
    for (const auto& perk : item->Definition().perks) {
      const auto boon = std::dynamic_pointer_cast<const PerkBoon>(perk.Get());
      if (boon) Bus::PublishAsync(BoonPerk{.BoonId = boon->boonId, .TeamId = hero->vitals->TeamId()}).Forget();
    }
  }
  hero->vitals->IsLockHealth = wasLocked;
}
