#pragma once

#include "config/enums/game_mode.h"
#include "gameplay/battle/box_drops.h"

/// The boxes of a weekly dungeon, played or swept. Equipment and hero shards come only once in each pair of
/// difficulties, and equipment is what the player has chosen.
class DungeonBoxDrops : public BoxDrops {
 public:
  DungeonBoxDrops(int eventId, WorldDifficultyType difficulty) : eventId(eventId), difficulty(difficulty) {}
  void OnPaid(const ItemList& rewards) override;

 private:
  bool CanDropSpecial() const override;
  ItemPtr DrawFrom(const GachaBoxConfig& box, const Ref<Hero>& hero) override;

  int eventId;
  WorldDifficultyType difficulty;
  bool hasDroppedSpecial = false;  // in this run
};
