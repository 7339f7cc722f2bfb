/*
 * Reads the equipped runes from the player's record, or takes a given list, and attaches each
 * one's base attributes and affixes to a hero's stats.
 */
#include "combat/heroes/game_rune_handler.h"

#include "combat/heroes/item_bonuses.h"
#include "domain/player/player_data.h"
#include "domain/records/rune_inventory_record.h"
#include "platform/core/log.h"

void GameRuneHandler::InitRunes() { runeRuntimes = PlayerData::Manager().RuneInventoryRoammingData->GetRunesEquiped(); }

void GameRuneHandler::InitAttribute(IAgentAttributes& HeroAttribute) const {
  for (const std::shared_ptr<RuneState>& rune : runeRuntimes) {
    Guarded("adding a rune's stats", [&] {
      // Comes before the attributes and affixes of the rune are read.
      rune->InitCache();
      for (const auto& preset : rune->GetAttributeBase()) ItemBonuses::Attach(HeroAttribute, preset, rune);
      ItemBonuses::AttachAffixes(HeroAttribute, *rune, rune->rarity);
    });
  }
}
