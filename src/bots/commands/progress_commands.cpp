// Commands that bring a new player on.

#include "app/cheats/ui_cheat.h"
#include "bots/commands/menu_command.h"
#include "config/setup/game_setup.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/app_scope.h"
#include "platform/core/bus.h"
#include "ui/framework/tutorials/feature_tutorials.h"

MENU_COMMAND(Riches, "riches", "opens all worlds, and gives the player plenty of everything") {
  UICheat::UnlockWorld(GameSetup::Instance()->WorldUnlock);
  Utils::AddRewards(UICheat::Everything(), UICheat::source, {.showPopup = false});
  // Published last, so that the menu refreshes with both the worlds and the rewards in place.
  Bus::Publish(OnRefreshMainMenu{});
}

MENU_COMMAND(SkipTutorials, "skip-tutorials", "marks the lessons of the menus as learned") {
  PlayerData::Manager().FeatureTutorialRoamingData->SkipAllTutorial();
  // The record alone does not reach a request that the service already holds, so that is reset as
  // well, after the lessons are marked.
  Global<AppScope>().scope->Resolve<IFeatureTutorialService>()->ResetRequest();
}
