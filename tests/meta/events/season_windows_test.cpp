/*
 * Drives the game to the end of each season and checks which windows close with it. One table
 * pairs the screens and popups of a season with a function that tells its remaining seconds, and a
 * single loop opens them all, moves the clock over the end and looks at what is left. A rule popup
 * serves as the window that must survive. A second case covers a plain question opened over a
 * season's shop, which has to vanish too.
 */
#include "config/enums/event_types.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/quest_chest_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/dice/event_dice_controller.h"
#include "meta/fishing/event_summer_controller.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "meta/lottery/event_lottery_controller.h"
#include "meta/passes/normal_pass.h"
#include "meta/passes/season_pass.h"
#include "meta/seven_days/seven_day_controller.h"
#include "meta/star_event/event_star_controller.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "support/app_test.h"
#include "ui/framework/popup_utility.h"

namespace {

/// The windows of a season, in the order in which they are opened over each other, and how long it still lasts.
struct SeasonWindows {
  std::vector<const char*> screens;
  std::vector<const char*> popups;
  // Called only after the windows are open. The table is built once, while each row moves the
  // clock, so a number stored here would be stale for the later rows.
  std::function<int64_t()> secondsLeft;
  Args args;
};

template <class Event>
int64_t LeftOf() {
  return Global<AppScope>().scope->Resolve<Event>()->TimeRemainSeason();
}

class SeasonWindowsTest : public AppTest {
 protected:
  SeasonWindowsTest() {
    BootToMenu();
    OpenEveryFeature();
    // The seven-day trial counts from this day, so it is set before Initialize, for its two popups
    // to have a season that runs.
    Player().SevenDayRoammingData->timeStart = TimeManager::Instance().StartTimeOfDaySeconds();
    Root().Initialize(true);
  }

  static std::vector<SeasonWindows> Seasons() {
    // Shared by the row's function and its arguments, so both speak of the same season even after
    // the next one has taken its place.
    const std::shared_ptr<EventStarController> star = Root().EventStar->IsInEvent();
    return {
        {{"ScreenEventStar"},
         {"PopupOpenEventStar", "PopupEventStarTask", "PopupEventStarPack", "PopupEventStarExchangeShop"},
         [star] { return star->TimeRemain(); },
         {EventStarDataSource{star}}},
        {{}, {"PopupOpenSevenDay", "PopupSevenDay"}, SevenDayController::GetTimeRemain},
        {{},
         {"PopupOpenEventGoldMineX2", "PopupEventGoldMineX2"},
         [] { return Root().EventGoldMineX2->TimeRemainSeason(); }},
        {{"ScreenEventDice"},
         {"PopupOpenEventDice", "PopupEventDiceBundle", "PopupEventDiceChest", "PopupEventDiceExchangeShop",
          "PopupEventDiceQuest"},
         LeftOf<EventDiceController>},
        {{"ScreenEventLottery"},
         {"PopupEventLotteryBundle", "PopupEventLotteryExchangeShop", "PopupEventLotteryPass",
          "PopupEventLotteryQuest"},
         LeftOf<EventLotteryController>},
        {{"ScreenEventSummer"},
         {"PopupEventSummerAtlas", "PopupEventSummerBundle", "PopupEventSummerExchangeShop", "PopupEventSummerQuest",
          "PopupEventSummerRod"},
         LeftOf<EventSummerController>},
        {{"ScreenBattlePassNormal", "ScreenBuyBattlePassNormal"}, {}, BattlePassNormalController::GetTimeRemain},
        {{"ScreenBattlePass", "ScreenBuyBattlePass"},
         {},
         [] { return Root().BattlePass->TimeRemain(); },
         {MakeItem(ItemType::HeroShard, 1, 0)}},
    };
  }
};

TEST_F(SeasonWindowsTest, TheWindowsOfASeasonGoWithItAndLeaveThoseOfOthers) {
  for (const SeasonWindows& season : Seasons()) {
    Play("go-home \n wait 1");
    for (const char* screen : season.screens) OpenScreen(screen, season.args);
    for (const char* popup : season.popups) OpenPopup(popup, season.args);
    // Opened last, so it lies over the season's own popups, which must close from beneath it.
    OpenPopup("PopupRule", {RuleType::EventDice});

    // Stops 3 seconds short of the end to prove that nothing closes early. Apart from the waits,
    // the 4 seconds below then end up 1 second beyond it.
    Play(Format("skip-time {0} \n wait 1", season.secondsLeft() - 3));
    for (const char* popup : season.popups) Play(Format("expect {0}", popup));
    Play("skip-time 4 \n wait 2 \n expect PopupRule");
    for (const char* popup : season.popups) Play(Format("wait-gone {0} 1", popup));
    Play("back \n wait-gone PopupRule");
    for (const char* screen : season.screens)
      EXPECT_FALSE(ScreenNavigator::ContainerManager()->IsScreenOpenning(screen));
  }
}

TEST_F(SeasonWindowsTest, WhatAWindowAsksGoesWithItsSeason) {
  OpenScreen("ScreenEventDice");
  OpenPopup("PopupEventDiceExchangeShop");
  PopupUtility::ShowPopupConfirmYesNo("Exchange?", "", [] {});
  Play(Format("wait-for PopupConfirmYesNo \n skip-time {0} \n wait 3", LeftOf<EventDiceController>()));
  Play("wait-gone PopupConfirmYesNo 1");
}

}  // namespace
