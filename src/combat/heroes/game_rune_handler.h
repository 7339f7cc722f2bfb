#pragma once

#include <memory>
#include <vector>

#include "config/enums/item_types.h"

class IAgentAttributes;
class RuneState;
struct RuneData;

/// Puts a set of runes into a hero's stats: the player's, or an arena opponent's.
class GameRuneHandler {
 public:
  using Runes = std::vector<std::shared_ptr<RuneState>>;

  void SetRuneRuntimes(Runes runes) { runeRuntimes = std::move(runes); }
  /// Takes those that the player has equipped.
  void InitRunes();
  /// It detaches nothing, so give it a fresh set.
  void InitAttribute(IAgentAttributes& HeroAttribute) const;

  Runes runeRuntimes;
};

/// A rune without an owner.
struct RuneRuntime {
  int _id = 0;
  const RuneData* _runeData = nullptr;
  ItemRarity _rarity = ItemRarity::Common;
};

/// The place for bonuses that come from neither runes nor artifacts. There are none.
class GameAttributeHandler {};
