/*
 * Edits the player's records so that the next run uses the given hero and world, then hands the
 * hero to the scene's controller as well.
 */
#include "bots/commands/menu_command.h"
#include "combat/heroes/hero_controller.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/hero_record.h"
#include "platform/scene/scenes.h"

MENU_COMMAND(Choose, "choose HERO WORLD", "unlocks and selects a hero and a world for the next run") {
  const auto hero = words.Whole();
  const auto world = words.Whole();
  PlayerData& player = PlayerData::Manager();
  player.HeroRoammingData->GetHeroUserData(hero).UnlockHero();
  player.HeroRoammingData->HeroSelected = hero;
  // The maximum keeps progress: choosing world 2 with 5 unlocked leaves 5 unlocked.
  player.CampaignRoammingData->WorldUnlock = std::max(player.CampaignRoammingData->WorldUnlock, world);
  player.CampaignRoammingData->WorldSelected = world;
  Scenes::FindComponent<HeroController>()->SetData(hero);
}
