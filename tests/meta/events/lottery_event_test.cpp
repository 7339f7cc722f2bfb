/*
 * Exercises the lottery event: its draws and milestones, and the pass that advances by login days.
 * The fixture brings the menu to the point where the lottery counts the day, then opens its screen
 * with 12 tickets. Draws are made through the screen, while pass tests edit the season's dates or
 * the stored login time and then call CountLoginDay or CheckAndResetEvent. Several tests turn on
 * that order, since the same purchase belongs to a different season depending on when the reset
 * runs.
 */
#include "config/core/config_utils.h"
#include "config/live_events/lottery_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/season_event_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/lottery/event_lottery_controller.h"
#include "meta/passes/game_pass.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "server/title/server_manager.h"
#include "support/app_test.h"

namespace {

class LotteryEventTest : public AppTest {
 protected:
  LotteryEventTest() {
    BootToMenu();
    OpenEveryFeature();
    // The login calendar would open by itself.
    Player().DailyLoginRoammingData->timeShowPopupInMainMenu = TimeManager::Instance().EndTimeOfDaySeconds();
    // Makes the menu refresh itself, which brings up the lottery and counts the first login day.
    Bus::Publish(OnRefreshMainMenu{});
    Play("wait 1");
    EXPECT_EQ(Record().amountDailylogin, 1) << "the day counts as soon as the lottery shows in the menu";
    SetHeld(ItemType::EventLotteryCurrency, 12);
    Event().ClickButtonOpenScreenEvent().Forget();
    Play("wait-for ScreenEventLottery \n wait 1");
  }

  static EventLotteryController& Event() { return *Global<AppScope>().scope->Resolve<EventLotteryController>(); }
  static EventLotteryRoammingData& Record() { return *Player().EventLotteryRoammingData; }
  static int64_t Tickets() { return Held(ItemType::EventLotteryCurrency); }
};

TEST_F(LotteryEventTest, TenDrawsWithoutTheAnimationPayAtOnceAndOpenAMilestone) {
  Play("tap SkipAnimation \n tap Spin10 \n wait-for PopupRewardItem \n wait 2 \n back \n wait 2");
  EXPECT_EQ(Record().continuePoint, 10);
  // Checks only that the draws cost something, not the exact price.
  EXPECT_LT(Tickets(), 12);
  EXPECT_TRUE(Event().CanClaimContinous(0));
  Play("tap Continous/Click \n wait-for PopupRewardItem \n wait 2 \n back \n wait 1");
  EXPECT_FALSE(Event().CanClaimContinous(0));
  // The next one's gems have no slot of their own.
  Play("tap Continous/Process/Items/2/Reward");
  // Each reward of the second milestone must be named in the tooltip by its quantity.
  for (const BaseItemConfig& gift : ConfigUtils::GetDatabase<EventLotteryScriptableObject>()->GetContinous(1).rewards) {
    playtest->Expect("UIListItemToolTip", std::to_string(gift.GetBaseItem()->Quantity));
  }
}

TEST_F(LotteryEventTest, ADrawThatIsLeftInTheMiddleIsCompletedOnce) {
  // Leaves while the wheel is still turning; the draw must count exactly once, neither lost nor
  // repeated by the animation.
  Play("tap Spin \n wait 1 \n back \n wait 3");
  EXPECT_EQ(Record().continuePoint, 1);
}

TEST_F(LotteryEventTest, ItsPassGoesByTheDaysOfTheSeason) {
  EXPECT_EQ(Event().LotteryPass()->Exp(), 1);
  // Clearing the stored time makes the day countable again. The second call falls on the same day
  // and adds nothing, so the pass stands at 2 and not 3.
  Record().timeDailylogin = 0;
  Event().CountLoginDay();
  Event().CountLoginDay();
  EXPECT_EQ(Event().LotteryPass()->Exp(), 2);
  BaseServerData& season = *ServerManager::Instance()->eventLottery.ServerData;
  // Ends the season now and keeps the real end to put back later.
  const DateTime end = std::exchange(season.EndDate, TimeManager::Instance().Now());
  Record().timeDailylogin = 0;
  Event().CountLoginDay();
  EXPECT_EQ(Event().LotteryPass()->Exp(), 2) << "its days are over";
  season.EndDate = end;
  season.StartDate = season.StartDate.AddSeconds(1);
  Event().CheckAndResetEvent();
  // The new season starts with the current day already counted, hence 1 and not 0.
  EXPECT_EQ(Event().LotteryPass()->Exp(), 1);
}

// A pass without a noted season must take on the running one before the purchase. Otherwise the
// next day's check could treat the lane as belonging to another season and close it.
TEST_F(LotteryEventTest, ALaneStaysOpenThatIsPaidOnTheDayOfAnUpdate) {
  Event().LotteryPass()->UserData->season = 0;  // Earlier versions didn't note it.
  Event().CheckAndResetEvent();
  const auto track = Event().LotteryPass()->GetGroupController(0);
  Global<AppScope>().scope->Resolve<IAPController>()->BuyBundle(track->ProductId());
  playtest->SkipTime(TimeManager::TIME_SECONDS_OF_DAY);
  Play("wait 2");
  EXPECT_EQ(Event().LotteryPass()->Exp(), 2);
  EXPECT_TRUE(track->UserData->IsActivePremium);
}

TEST_F(LotteryEventTest, ALaneThatIsPaidAfterTheSeasonsEndIsTheNextOnes) {
  BaseServerData& season = *ServerManager::Instance()->eventLottery.ServerData;
  // Lets the season run out during the three-second wait below, so the purchase falls between two
  // seasons.
  const DateTime nextEnd = std::exchange(season.EndDate, TimeManager::Instance().Now().AddSeconds(1));
  Event().CheckAndResetEvent();
  const auto track = Event().LotteryPass()->GetGroupController(0);
  // Claims what the lane already offers, so that anything found in rewardsLeft at the end could
  // only come from the late purchase.
  track->OnClaim();
  Play("wait 3");
  Global<AppScope>().scope->Resolve<IAPController>()->BuyBundle(track->ProductId());
  season.StartDate = season.StartDate.AddSeconds(1);
  season.EndDate = nextEnd;
  ++season.SeasonId;
  Event().CheckAndResetEvent();
  // The purchase is carried into the new season and not settled as leftover rewards of the old
  // one.
  EXPECT_TRUE(track->UserData->IsActivePremium);
  EXPECT_TRUE(Player().GamePassRoamingData->rewardsLeft.empty());
}

}  // namespace
