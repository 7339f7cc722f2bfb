#pragma once

#include <memory>
#include <vector>

#include "config/equipment/rarity_affix.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"

class IEquipmentPassive;
class IPassiveSourceHandler;
class IRunePassive;
class ItemState;
class RuneState;
class Scope;

/// Turns the affixes of worn gear and runes into passives on their wearer. See docs/passives.md.
namespace PassiveFactory {

/// The affixes in force that grant a passive, last first. Of those that grant the same one, only the last counts.
std::vector<RarityAffixPreset> GetHighestPassive(const ItemState& state);
std::vector<RarityAffixPreset> GetHighestPassiveRune(const RuneState& state);

/// For one of those affixes. It ends when the passive has started, and gives nothing if the template carries none.
Task<Ref<IEquipmentPassive>> CreatePassive(Ref<IPassiveSourceHandler> handler, RarityAffixPreset passive,
                                           std::shared_ptr<ItemState> state, Ref<Scope> resolver);
Task<Ref<IRunePassive>> CreateRunePassive(Ref<IPassiveSourceHandler> handler, RarityAffixPreset passive,
                                          std::shared_ptr<RuneState> runeData, Ref<Scope> resolver);

/// All that the worn things grant, side by side.
Task<> CreatePassives(Ref<IPassiveSourceHandler> handler, std::vector<std::shared_ptr<ItemState>> items,
                      Ref<Scope> resolver);
/// Of several copies of one rune only the rarest works.
Task<> CreatePassives(Ref<IPassiveSourceHandler> handler, std::vector<std::shared_ptr<RuneState>> runes,
                      Ref<Scope> resolver);

}  // namespace PassiveFactory
