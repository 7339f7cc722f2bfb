/*
 * Adds gallery pictures of the events hub, its tabs and the popups that open from them. The
 * entries share AddTab, which unlocks the features, fills the records with some past play, opens
 * the hub at a tab and then runs the entry's own script. That script taps its way to a popup and
 * waits for it, so it has to come after the hub is up.
 */
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/survival/survival_mode_controller.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "server/title/server_manager.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/menu_gallery.h"

namespace {

/// The hub of a player who has been there before.
void AddTab(Gallery& gallery, std::string name, int tab, std::string script = "") {
  // Tab and script are captured by value, because the picture is taken after AddTab has returned.
  AddInMenu(gallery, std::move(name), [tab, script](Playtest& playtest) {
    playtest.RunScript("open-features");
    PlayerData& player = PlayerData::Manager();
    player.GoldMineRoammingData->worldIdCanplay = 2;
    // Checked before the progress below is written, so that a reset made here cannot wipe it.
    player.EventRoammingData->CheckAndResetWeeklyEvent(ServerManager::Instance()->WeeklyEvent.GetSeason());
    WeeklyEventUserData& dungeon = player.EventRoammingData->GetWeeklyEvent(1);
    dungeon.GetRoomId(0).value = 6;
    dungeon.CountPlay = 1;
    dungeon.GetDifficulty(WorldDifficultyType::Easy).IsDropedSpecialItem = true;
    player.EventSurvivalRoammingData->UserData.IsClaimedBesScoreRewards = true;
    GameData::Instance()->SurvivalMode->AddRecord({TimeManager::Instance().Now(), 95, 88'700});
    // Cleared after the record is added, so that the hub opens with the flag off whatever adding
    // did to it.
    GameData::Instance()->SurvivalMode->IsNewUpdateRecords = false;
    // The task is not awaited here; the script's wait for ScreenEvent takes its place.
    PopupUtility::GoTo(GotoType::Event, tab).Forget();
    // The entry's steps are appended to the wait. With an empty script, the picture shows the tab
    // itself.
    playtest.RunScript("wait-for ScreenEvent \n wait 2 \n " + script);
  });
}

}  // namespace

// Tab 0 holds the dungeons, 1 the mine and 2 the survival mode; a popup's entry needs the tab that
// its button is on.
GALLERY(EventsHub) {
  AddTab(gallery, "ScreenEvent_dungeons", 0);
  AddTab(gallery, "ScreenEvent_difficulty", 0, "tap CurrentDifficultyItem \n wait 1");
  AddTab(gallery, "PopupWeeklyEventItemSelect", 0,
         "tap ButtonSelectRewardPopup \n wait-for PopupWeeklyEventItemSelect \n wait 1");
  AddTab(gallery, "ScreenWeeklyCalendar", 0, "tap ButtonCalendar \n wait-for ScreenWeeklyCalendar \n wait 2");
  AddTab(gallery, "ScreenEvent_mine", 1);
  AddTab(gallery, "ScreenEvent_survival", 2);
  AddTab(gallery, "PopupHighscoreReward", 2, "tap HighscoreRewardButton \n wait-for PopupHighscoreReward \n wait 1");
  AddTab(gallery, "PopupEventGoldMineX2", 1, "tap ButtonEventGoldMineX2 \n wait-for PopupEventGoldMineX2 \n wait 1");
}
