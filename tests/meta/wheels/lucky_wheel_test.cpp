/*
 * Checks where the prize reel stops, how a skip behaves and how often the end is reported. The
 * first fixture opens the wheel's popup during a running battle and plays it with scripts. The
 * second puts a bare JackpotSlotController into a window and starts it directly, so that exact
 * scroll positions and callbacks can be compared.
 */
#include "app/start_game.h"
#include "combat/actors/hero.h"
#include "meta/wheels/blessing_reel.h"
#include "meta/wheels/jackpot_slot_controller.h"
#include "meta/wheels/wheel_cells.h"
#include "platform/core/clock.h"
#include "platform/playtest/showing.h"
#include "support/playtest_test.h"
#include "support/window_test.h"
#include "ui/battle/current_battle.h"

namespace {

// Fills the wheel with six coin prizes, 1 to 6, so the last entry is recognised by its x6.
// Closings are counted rather than flagged, because a second call would be a failure too.
class LuckyWheelTest : public PlaytestTest {
 protected:
  LuckyWheelTest() {
    Start(StartGame, {.scene = "QuickBattle"});
    Play("wait-for Pause \n wait 2");
    for (int prize = 1; prize <= 6; ++prize) {
      wheel.Datas.push_back(std::make_shared<RuntimeResourceLuckyWheelItem>(MakeItem(ItemType::Coin, prize), 1));
    }
    wheel.OnClosed = [this] { ++closings; };
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLuckyWheel", {wheel}).Forget();
    Play("wait-for PopupLuckyWheel \n wait 0.5");
  }

  // Turns the scroll position into a cell index by rounding, so with cells of 200 a position of
  // 610 gives 3.05 and thus cell 3. It returns the entry itself, which tests compare by pointer
  // and not by value.
  static LuckyWheelItemPtr InTheMiddle() {
    const auto reel = ScreenNavigator::GetPopupLast()->GetComponentInChildren<JackpotSlotController>();
    const int index = static_cast<int>(std::lround(reel->_scroller->ScrollPosition() / reel->_cellSize));
    return reel->_scroller->GetCellViewAtDataIndex(index).As<UIBaseLuckyWheelItem>()->data;
  }
  // Really walks the hero if he can move, so each call may leave him in another place.
  bool HeroMoves() {
    const float from = CurrentBattle::GetHero()->GetTransform().Position().x;
    Play("hold d 0.3");
    return CurrentBattle::GetHero()->GetTransform().Position().x != from;
  }

  PopupLuckyWheelData wheel;
  int closings = 0;
};

TEST_F(LuckyWheelTest, SpinsOntoTheLastEntryWhileTheHeroStandsStill) {
  EXPECT_FALSE(HeroMoves());
  // The back at the start must not close the wheel, or there would be no Spin to tap. The wheel
  // stays up for a moment after landing, so the count is still 0 here and becomes 1 two seconds
  // later.
  Play("back \n wait 0.5 \n tap Spin \n wait 0.5 \n expect Hint \n wait 4 \n expect Prize \"x6\"");
  EXPECT_EQ(InTheMiddle(), wheel.Datas.back());
  EXPECT_TRUE(Showing::Find("Hint").empty()) << "there is nothing left to skip";
  EXPECT_EQ(closings, 0);
  Play("wait 2");
  EXPECT_EQ(closings, 1);
  EXPECT_TRUE(HeroMoves());
}

TEST_F(LuckyWheelTest, ASkipClosesOnlyTheWheelAndOnlyOnce) {
  Play("tap Spin \n wait 0.3 \n tap SkipSpin \n wait 0.1 \n tap SkipSpin");
  EXPECT_EQ(InTheMiddle(), wheel.Datas.back());
  // Another popup opens on top before the skipped wheel has closed. The delayed close must take
  // away the wheel and not whatever is topmost, and must not run again when the other popup goes.
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupInAppReview").Forget();
  Play("wait 2 \n expect PopupInAppReview");
  EXPECT_EQ(closings, 1);
  Play("tap Later \n wait 1");
  EXPECT_EQ(closings, 1);
  EXPECT_FALSE(ScreenNavigator::GetPopupLast());
}

class ReelTest : public WindowTest {
 protected:
  ReelTest() {
    AddTemplate("PopupJackpot",
                R"({"style": "window", "PopupJackpot": {}, "children": {"Reel": {"base": "BlessingReel"}}})");
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupJackpot").Forget();
    Settle();
    reel = Part("PopupJackpot", "Strip")->GetComponent<JackpotSlotController>();
    reel->_cellSize = 200;
    std::vector<LuckyWheelItemPtr> entries;
    // Eight entries with only two different ids: the landing has to go by index, since ids repeat.
    for (int id = 0; id < 8; ++id) entries.push_back(std::make_shared<ValkyrieLuckyWheelItem>(id % 2));
    reel->SetUp(entries);
    for (JackpotPhase& phase : reel->_phases) phase.onEndHere.Subscribe([&] { ends += phase.label; });
    // Stops scaled time. The spins below still finish, so the reel must not depend on it.
    Clock::SetTimeScale(0);
  }

  Ref<JackpotSlotController> reel;
  std::string ends;
};

TEST_F(ReelTest, LandsOnTheNextCopyBeyondTheNearestCell) {
  // Copies of entry 7 lie at cells 7, 15, 23 and so on. From 3050 the nearest cell is 15, already
  // a copy, so the reel goes on to 23 x 200 = 4600. From 2900, halfway between 14 and 15, it
  // counts as 14 and stops at 15 x 200 = 3000.
  for (const auto& [from, to] : {std::pair(3050, 4600), {2900, 3000}}) {
    reel->_scroller->SetScrollPosition(from);
    Await(reel->StartJackpot(7, -1, {}));
    EXPECT_EQ(reel->_scroller->ScrollPosition(), to);
  }
  EXPECT_EQ(ends, "");
}

TEST_F(ReelTest, OnlyASpinThatRunsOutCallsBack) {
  std::string calls;
  // Starting a spin while another runs drops the first one's callback, and a skip drops its own.
  // Only the awaited spin reports.
  reel->StartJackpot(1, 1, [&] { calls += "replaced"; }).Forget();
  Await(reel->StartJackpot(2, 2, [&] { calls += "landed"; }));
  reel->StartJackpot(7, 99, [&] { calls += "skipped"; }).Forget();
  reel->Skip();
  Run(4);
  EXPECT_EQ(calls, "landed");
  EXPECT_EQ(ends, "EpicLegendary");
  // A skip still puts the reel on its target: 6200 / 200 = 31 = 3 x 8 + 7, a copy of entry 7. The
  // four seconds before this give a late callback time to show up.
  EXPECT_EQ(reel->_scroller->ScrollPosition(), 6200);
}

}  // namespace
