/*
 * Registers gallery entries for the boss raid screen and its popups, filled with sample data.
 * Entries inside the raid load the player's data, add two fights, open the screen and then run a
 * script of taps. The others open a popup straight over the menu with arguments built on the spot.
 */
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/modes/boss_raid_table.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "meta/leaderboards/popup_base_reward_ranking.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

// Makes five places in falling order: place 1 has UID 7 and score 27, place 5 has UID 35 and score
// 15. Each score entry and its user share a UID, which links a name to its place.
LeaderboardData SampleBoard(GameMode mode) {
  LeaderboardData board{.GameMode = mode, .RankTier = RankTier::Gold};
  constexpr const char* kNames[] = {"Lady Ruin", "Ashwin", "Marrow", "Pip", "Old Bram"};
  for (int place = 1; const char* name : kNames) {
    LeaderboardScoreModel entry;
    entry.UID = 7 * place;
    entry.Score = 30 - 3 * place;
    entry.Rank = place;
    board.Data.push_back(entry);
    UserModels user{.UID = entry.UID, .Username = name};
    // The place moves on here, at its last use in the loop, so the entry and its user get the same
    // number.
    user.Hero.HeroId = place++;
    board.UserModelsCache.push_back(user);
  }
  return board;
}

Task<> LoadPlayer() {
  // The two loads run one after the other, so the user data is fetched only when Connect has
  // finished.
  co_await GameData::Instance()->BossRaidMode->Connect();
  co_await GameData::Instance()->Users->FetchBossRaidUserDataFromServer(false);
}

/// Over the raid's screen, as it is after a few fights.
void AddInRaid(Gallery& gallery, std::string name, std::string script) {
  AddInMenu(gallery, std::move(name), [script](Playtest& playtest) {
    const Task<> loaded = LoadPlayer();
    // Keeps the playtest running until both loads are done, because the records added next go to
    // the connected controller.
    playtest.RunUntil([&] { return loaded.IsDone(); });
    for (const int damage : {21'600, 88'700})
      GameData::Instance()->BossRaidMode->AddRecord({DateTime(2026, 1, 5), 80, damage});
    ScreenNavigator::Instance()->Open("ScreenEventBossRaid").Forget();
    playtest.WaitFor("ScreenEventBossRaid");
    // The script comes after a fixed wait, so an empty one simply shows the screen.
    playtest.RunScript("wait 1 \n " + script);
  });
}

}  // namespace

GALLERY(BossRaid) {
  AddInRaid(gallery, "ScreenEventBossRaid", "");
  AddInRaid(gallery, "PopupBossRaidLeaderboard", "tap ButtonRank \n wait-for PopupBossRaidLeaderboard \n wait 1");
  AddInRaid(gallery, "PopupLeaderboardCharacterInfo",
            "tap ButtonRank \n wait-for PopupBossRaidLeaderboard \n wait 1 \n tap Places/1 \n "
            "wait-for PopupLeaderboardCharacterInfo \n wait 1");
  // Each name serves both as the gallery entry and as the popup to open, and both boards use the
  // same five players.
  for (const auto& [board, mode] :
       {std::pair("PopupBaseLeaderboard", GameMode::BossRaid), std::pair("PopupTowerLeaderboard", GameMode::Tower)}) {
    AddOverMenu(gallery, board, board, [mode] { return Args{SampleBoard(mode)}; });
  }
  AddOverMenu(gallery, "PopupBossRaidRecords", "PopupBossRaidRecords", [] {
    BossRaidRecordUserData records;
    // Adds seven records with rising damage, from 86,500 for day 5 to 190,300 for day 11.
    for (int day = 5; day < 12; ++day) records.AddRecord({DateTime(2026, 1, day), 90, 17'300 * day});
    return Args{records};
  });
  AddOverMenu(gallery, "PopupBaseRewardRanking", "PopupBaseRewardRanking", [] {
    const auto* rewards = ConfigUtils::GetDatabase<BossRaidScriptableObject>()->GetRankSeasonRewards(RankTier::Gold);
    return Args{PopupBaseRewardRankingDataSource{
        ._database = rewards, .myRank = 42, .title = LocalizeUtils::GetRankRewardTitle(RankTier::Gold)}};
  });
}
