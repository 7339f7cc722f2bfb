/*
 * Picks the affixes of worn items that are in force, and starts one passive object for each.
 * SelectAffixes filters by rarity, Create loads a template, puts it under the wearer and attaches
 * it, and CreateAll runs those tasks together. Gear and runes share this path through templates,
 * and differ in that runes are first cut down to one of each kind.
 */
#include "combat/gear/passive_factory.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <set>

#include "combat/passives/equipment_passive.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/runes/base_rune_passive.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "movement/body/character_actor.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"

namespace {

std::vector<RarityAffixPreset> SelectAffixes(const AffixedItem& item, ItemRarity rarity) {
  std::vector<RarityAffixPreset> chosen;
  // IsReplaced gets the full list and the item's rarity, so an affix is weighed against all the
  // others, whichever were chosen so far.
  for (const RarityAffixPreset& affix : item.RarityAffixes() | std::views::reverse) {
    if (affix.rarity > rarity || !affix.PassivePresetClone()) continue;
    if (!IsReplaced(affix, item.RarityAffixes(), rarity)) chosen.push_back(affix);
  }
  return chosen;
}

// The arguments are taken by value because the coroutine outlives the caller's loop variables, to
// which references would dangle after the first wait.
template <class Passive, class Item>
Task<Ref<Passive>> Create(Ref<IPassiveSourceHandler> handler, RarityAffixPreset affix, std::shared_ptr<Item> item,
                          Ref<Scope> resolver) {
  const std::string key = affix.PassivePresetClone()->prefab_path;
  const Ref<CharacterActor> actor = handler->Actor();
  co_await Assets::Fetch(key).WithCancellation(actor->DestroyToken());
  // The wearer may have been destroyed during the fetch, and its transform is needed next.
  if (!actor) throw Cancelled();

  const Ref<SceneObject> object = Instantiate(key, {.parent = actor->GetTransform(), .scope = resolver.Get()});
  const Ref<Passive> passive = object->GetComponent<Passive>();
  if (!passive) co_return nullptr;
  // Comes before Attach, so that the passive has its item and values by the time it starts.
  passive->Load(std::move(item), affix);
  co_await handler->Attach(passive);
  co_return passive;
}

template <class Passive, class Item>
Task<> CreateAll(const Ref<IPassiveSourceHandler>& handler, const std::vector<std::shared_ptr<Item>>& worn,
                 const Ref<Scope>& resolver) {
  std::vector<Task<>> tasks;
  for (const std::shared_ptr<Item>& item : worn) {
    for (const RarityAffixPreset& affix : SelectAffixes(*item, item->rarity)) {
      tasks.push_back(Create<Passive>(handler, affix, item, resolver));
    }
  }
  return WhenAll(tasks);
}

}  // namespace

namespace PassiveFactory {

std::vector<RarityAffixPreset> GetHighestPassive(const ItemState& state) { return SelectAffixes(state, state.rarity); }

std::vector<RarityAffixPreset> GetHighestPassiveRune(const RuneState& state) {
  return SelectAffixes(state, state.rarity);
}

Task<Ref<IEquipmentPassive>> CreatePassive(Ref<IPassiveSourceHandler> handler, RarityAffixPreset passive,
                                           std::shared_ptr<ItemState> state, Ref<Scope> resolver) {
  return Create<IEquipmentPassive>(handler, std::move(passive), std::move(state), resolver);
}

Task<Ref<IRunePassive>> CreateRunePassive(Ref<IPassiveSourceHandler> handler, RarityAffixPreset passive,
                                          std::shared_ptr<RuneState> runeData, Ref<Scope> resolver) {
  return Create<IRunePassive>(handler, std::move(passive), std::move(runeData), resolver);
}

Task<> CreatePassives(Ref<IPassiveSourceHandler> handler, std::vector<std::shared_ptr<ItemState>> items,
                      Ref<Scope> resolver) {
  return CreateAll<IEquipmentPassive>(handler, items, resolver);
}

Task<> CreatePassives(Ref<IPassiveSourceHandler> handler, std::vector<std::shared_ptr<RuneState>> runes,
                      Ref<Scope> resolver) {
  // With the rarest first, the set below keeps the first rune of each DbKey: of two with key 7 and
  // rarities 1 and 3, the 3 stays. Equal rarities keep their worn order. The vector is a copy, so
  // the caller's list is untouched.
  std::ranges::stable_sort(runes, std::greater(), &RuneState::rarity);
  std::set<int> kinds;
  std::erase_if(runes, [&](const auto& rune) { return !kinds.insert(rune->DbKey).second; });
  // Runs after the duplicates are gone, so that just the runes that will work are prepared.
  for (const auto& rune : runes) rune->InitCache();
  return CreateAll<IRunePassive>(handler, runes, resolver);
}

}  // namespace PassiveFactory
