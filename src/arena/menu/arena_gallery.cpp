/*
 * Registers gallery entries for the arena screen and its popups. Each entry opens the arena, adds
 * sample fights to the player's record and then runs its own script to reach the view it is named
 * after.
 */
#include "arena/season/arena_mode_controller.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "meta/game_data/game_data.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/menu_gallery.h"

namespace {

constexpr int kTab = 3;

/// A few fights with the bots of the player's tier.
void AddFights() {
  // The mode and the user record must exist by now, because both are dereferenced at once.
  const ArenaModeController& arena = *GameData::Instance()->ArenaMode;
  ArenaUserServerData& record = *arena.UserServerData();
  for (int fight = 0; const ArenaBotModels& bot : arena.CreateBotList(RankTier::Silver)) {
    // Of fights 0 to 5, the player defends in 1 and 4 and attacks in the rest. Only fight 2 has a
    // false result, and the Elo change falls from 30 to 15 in steps of 3.
    const bool hasDefended = fight % 3 == 1;
    record.AddMatch({.Attacker = hasDefended ? bot.BotId : record.UID,
                     .Defender = hasDefended ? record.UID : bot.BotId,
                     .BattleResult = fight % 4 != 2,
                     .EloChange = 30 - 3 * fight,
                     .AttackerBot = hasDefended,
                     .DefenseBot = !hasDefended,
                     .AttackerHeroID = fight,
                     .DefenderHeroID = fight});
    // Stops at six fights, or sooner if the bots run out.
    if (++fight == 6) break;
  }
}

/// The arena of a player who knows it.
void AddInArena(Gallery& gallery, std::string name, std::string script) {
  AddInMenu(gallery, std::move(name), [script](Playtest& playtest) {
    playtest.RunScript("open-features \n skip-tutorials");
    PopupUtility::GoTo(GotoType::Event, kTab).Forget();
    playtest.RunScript("wait-for ScreenEvent \n autoplay 3");
    // The fights go in before the entry's script, so a popup that it opens can already list them.
    AddFights();
    playtest.RunScript(script);
  });
}

}  // namespace

GALLERY(Arena) {
  AddInArena(gallery, "ScreenEvent_arena", "");
  AddInArena(gallery, "PopupChallenge_drawn", "tap Play \n wait-for PopupChallenge \n wait 1");
  AddInArena(gallery, "PopupArenaRecords", "tap Record \n wait-for PopupArenaRecords \n wait 1");
  AddInArena(gallery, "PopupArenaShop", "tap Shop \n wait-for PopupArenaShop \n wait 1");
  AddInArena(gallery, "PopupArenaRankingReward", "tap RankReward \n wait-for PopupArenaRankingReward \n wait 1");
  AddInArena(gallery, "PopupArenaRule", "tap Rule \n wait-for PopupArenaRule \n wait 1");
}
