/*
 * Drives the focus ring with keys, gamepad and stick, and checks which control it rests on and
 * which presses count as clicks. Show puts windows over the fixture's own, Press feeds a key and
 * lets four frames pass, and Focused gives the name under the ring. The order of steps in a test
 * matters as much as the keys: the first key often just brings the ring, and a press soon after a
 * window has changed may be ignored. The calls to Run set those pauses, so changing one can change
 * what a test proves.
 */
#include "platform/ui/key_focus.h"

#include "platform/core/global.h"
#include "platform/draw/renderer.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/slider.h"
#include "platform/ui/toggle.h"
#include "ui_test.h"

namespace {

class KeyFocusTest : public UiTest {
 protected:
  // Hidden stands before the Veil and is covered by it, while Left, Big and Right come after it
  // and can be reached. Held stays inactive until a test needs it.
  KeyFocusTest() {
    Show(R"({
      "Hidden": {"style": "button.gold", "at": [0, 300]},
      "Veil": {"style": "veil"},
      "Left": {"style": "button.gold small", "at": [-500, 0]},
      "Big": {"style": "button.gold large"},
      "Right": {"style": "button.gold small", "at": [500, 0]},
      "Held": {"style": "button.gold small", "active": false, "at": [0, -300], "FirstChoice": {"isHeld": true}}})");
  }

  /// Or lets a window cover the fight.
  void Fight(bool isOn = true) {
    // Jump is built when the canvas has none yet, so a test can switch the fight on and off as
    // often as it likes.
    if (!canvas->GetTransform().FindDescendant("Jump")) {
      Show(R"({"Jump": {"at": [-800, -400], "size": 100, "OnScreenButton": {}}})");
    }
    Named("Jump").SetActive(isOn);
  }
  // Press and release are fed together, before a frame has passed. A test that needs a key held
  // down has to use InputFeed itself.
  void Press(Control control) {
    InputFeed::Press(control);
    InputFeed::Release(control);
    Step(4);
  }
  // An empty string means that the ring is nowhere.
  std::string Focused() {
    const auto focused = Global<KeyFocus>().Focused();
    return focused ? focused->Owner().name : "";
  }
};

TEST_F(KeyFocusTest, MovesAmongWhatAFingerCouldReachAndTapsIt) {
  int clicks = 0;
  Get<Button>("Right").onClick.Subscribe([&] { ++clicks; });
  // The first key brings the ring to Big without moving on from there. The second finds nothing
  // above it, because Hidden lies under the veil.
  Press(Control::DpadLeft);
  Press(Control::UpArrow);
  EXPECT_EQ(Focused(), "Big");
  Press(Control::RightArrow);
  Press(Control::Enter);
  Press(Control::ButtonSouth);
  EXPECT_EQ(clicks, 2);
  // A finger on the screen takes the ring away.
  Tap("Left");
  EXPECT_EQ(Focused(), "");
}

TEST_F(KeyFocusTest, AStickThatIsFlippedOverLeadsBack) {
  Press(Control::RightArrow);
  // The stick goes from full right to full left without resting in the middle, and that must still
  // count as a new step.
  for (const auto& [tilt, name] : {std::pair{1, "Right"}, {-1, "Big"}}) {
    InputFeed::SetStick(Stick::Left, Vec2(tilt, 0));
    Step(4);
    EXPECT_EQ(Focused(), name);
  }
}

TEST_F(KeyFocusTest, NoNeighbourCoversTheRing) {
  // Key ends 50 units right of its center and Next begins at 55, so a ring around Key has to reach
  // into Next, which stands later in the window.
  Show(R"({"Key": {"size": 100, "box": {"fill": "#000000"}, "Button": {}, "FirstChoice": {}},
           "Next": {"at": [105, 0], "size": 100, "box": {"fill": "#000000"}}})");
  Press(Control::DpadLeft);
  ASSERT_EQ(Focused(), "Key");
  Run(0.5f);
  // With the center at x = 960, pixel 1021 is 61 to the right, inside Next, which is black. White
  // there means the ring is drawn above it. The mask leaves out the top byte.
  EXPECT_EQ(Global<Renderer>().Capture().At(1021, 540) & 0xffffff, 0xffffff);
}

TEST_F(KeyFocusTest, HoldsAControlDownForAsLongAsTheKeyIs) {
  Named("Big").SetActive(false);
  Named("Held").SetActive(true);
  int clicks = 0;
  Get<Button>("Held").onClick.Subscribe([&] { ++clicks; });
  Press(Control::DownArrow);
  Press(Control::DownArrow);
  ASSERT_EQ(Focused(), "Held");
  // Held asks to be held, so the key stays down for a whole second. The click comes with the
  // release, just as it would for a finger.
  InputFeed::Press(Control::Space);
  Run(1);
  EXPECT_EQ(clicks, 0);
  InputFeed::Release(Control::Space);
  Step(4);
  EXPECT_EQ(clicks, 1);
  Press(Control::Space);
  EXPECT_EQ(clicks, 2);
}

TEST_F(KeyFocusTest, StandsBackWhileTheKeysSteerTheHero) {
  Fight();
  // While the fight is on, an arrow steers and brings no ring.
  Press(Control::RightArrow);
  EXPECT_EQ(Focused(), "");
  Fight(false);
  int clicks = 0;
  Get<Button>("Big").onClick.Subscribe([&] { ++clicks; });
  // These come straight after the fight and bring no click. After a pause of half a second the
  // next one brings the ring, still without a click.
  for (int i = 0; i < 10; ++i) Press(Control::Enter);
  Run(0.5f);
  Press(Control::Enter);
  EXPECT_EQ(Focused(), "Big") << "nothing here is harmless, so a press only brings the ring";
  EXPECT_EQ(clicks, 0);
  // A steps to the left like the arrow. Left is the outermost button, so no further press can lead
  // past it.
  Press(Control::A);
  Press(Control::A);
  EXPECT_EQ(Focused(), "Left");
}

TEST_F(KeyFocusTest, OverAFightAnyHandIsHeardAfterASecondWhateverItDidBefore) {
  Fight();
  const Vec2 attack = CenterOf("Jump");
  const auto pressKey = [this](Control key) { return [=, this] { Press(key); }; };
  const std::function<void()> rest = [] {};
  // Each pair holds what the player does in the fight and what he then does to the window. Some
  // change from key to finger, and the last has not pressed anything before.
  const std::pair<std::function<void()>, std::function<void()>> hands[] = {
      {pressKey(Control::Space), pressKey(Control::Enter)},
      {pressKey(Control::ButtonSouth), pressKey(Control::ButtonSouth)},
      {[&] { Tap(attack); }, [this] { Tap("Go"); }},
      {pressKey(Control::Space), [this] { Tap("Go"); }},
      {rest, [this] { Tap("Go"); }}};
  for (const auto& [fight, press] : hands) {
    for (const bool steers : {false, true}) {
      Fight();
      // D stays down while the window opens, as if the hero were still running. It is let go at
      // the end of the round, before the next one begins.
      if (steers) InputFeed::Press(Control::D);
      for (int i = 0; i < 3; ++i) {
        fight();
        Run(0.2f);
      }
      Fight(false);
      Show(R"({"Over": {"style": "veil"}, "Go": {"style": "button.gold", "FirstChoice": {}}})");
      int clicks = 0;
      Get<Button>("Go").onClick.Subscribe([&] { ++clicks; });
      // Repeats an action every 0.15 s for the given time and returns all clicks since the window
      // came, not just its own.
      const auto pressFor = [&](double seconds, const std::function<void()>& act) {
        for (const double end = Clock::UnscaledTime() + seconds; Clock::UnscaledTime() < end; Run(0.15f)) act();
        return clicks;
      };
      const int hand = static_cast<int>(&press - &hands[0].second);
      // Half a second of the old fighting presses must do nothing, and within 0.7 s more the new
      // ones must get through. The exact moment, and how many of them count, is left open.
      EXPECT_EQ(pressFor(0.5, fight), 0) << hand << steers;
      EXPECT_GT(pressFor(0.7, press), 0) << hand << steers;
      InputFeed::ReleaseAll();
      UiTree::Parent(Named("Go"))->DestroyNow();
      Step(4);
    }
  }
}

TEST_F(KeyFocusTest, AStepAsAWindowComesOverAFightBringsTheRingButMovesNone) {
  // Steps to the left in the fight and again 0.3 s after the window has come, then reports the
  // ring. The argument is JSON placed behind the style of Free; the doubled braces are those fmt
  // prints as single ones.
  const auto ringAfterStep = [this](const char* free) {
    Fight();
    Press(Control::A);
    Fight(false);
    Show(fmt::format(R"({{"Over": {{"style": "veil"}}, "Free": {{"style": "button"{}}},
                         "Price": {{"style": "button", "at": [-400, 0]}}}})",
                     free));
    Run(0.3f);
    Press(Control::A);
    Run(0.5f);
    const std::string focused = Focused();
    UiTree::Parent(Named("Free"))->DestroyNow();
    return focused;
  };
  // With no first choice the direction decides, and Price lies to the left.
  EXPECT_EQ(ringAfterStep(""), "Price");
  // The same step to the left now brings the ring to the first choice and does not carry it on to
  // Price.
  EXPECT_EQ(ringAfterStep(R"(, "FirstChoice": {})"), "Free");
  EXPECT_EQ(ringAfterStep(R"(, "FirstChoice": {"isPaid": true})"), "") << "he has not asked for what costs";
}

TEST_F(KeyFocusTest, NothingTakesThePressThatWasForAWindowWhichHasJustClosed) {
  int clicks = 0;
  Get<Button>("Big").onClick.Subscribe([&] { ++clicks; });
  Press(Control::LeftArrow);
  Show(R"({"Over": {"style": "veil"}, "Help": {"style": "button.gold large", "FirstChoice": {}}})");
  Run(1);
  ASSERT_EQ(Focused(), "Help");
  Input::ControlsUpdated().Subscribe([this] {
    if (Input::WasPressed(Control::Escape)) UiTree::Parent(Named("Over"))->SetActive(false);
  });
  // Escape is fed without a step, so it reaches the game together with Enter. The window closes in
  // that moment, and the Enter meant for Help must not fall through to Big, where the ring was
  // before.
  InputFeed::Press(Control::Escape);
  Press(Control::Enter);
  EXPECT_EQ(clicks, 0);
}

TEST_F(KeyFocusTest, KeysPressedWhileAWindowOpensWaitForIt) {
  // Brings the ring, so that the keys below act on the windows at once.
  Press(Control::UpArrow);
  for (const bool opensAtOnce : {true, false}) {
    Press(Control::Enter);
    Show(R"({"Page": {"style": "veil", "CanvasGroup": {}, "children": {
             "Resume": {"style": "button", "FirstChoice": {}}, "Settings": {"style": "button", "at": [-400, 0]}}}})");
    int clicks = 0;
    Get<Button>("Settings").onClick.Subscribe([&] { ++clicks; });
    // In the second round the page is not ready yet, like a window still on its way in.
    Get<CanvasGroup>("Page").interactable = opensAtOnce;
    // The step to Settings and the press are made before that page is ready. They are kept and
    // carried out once it is interactable, and the extra Enter must not turn into a second click.
    Press(Control::LeftArrow);
    Press(Control::Enter);
    if (!opensAtOnce) Press(Control::Enter);
    Get<CanvasGroup>("Page").interactable = true;
    Step(4);
    EXPECT_EQ(clicks, 1) << opensAtOnce;
    UiTree::Parent(Named("Page"))->DestroyNow();
    Run(1);
  }
}

TEST_F(KeyFocusTest, TheJumpThatFollowsThePauseDoesNotEndIt) {
  Fight();
  // A jump, the pause, and one more jump from a thumb that had not stopped.
  for (const Control key : {Control::Space, Control::Escape, Control::Space}) Press(key);
  Show(R"({"Over": {"style": "veil"}, "Resume": {"style": "button.gold", "FirstChoice": {}}})");
  int clicks = 0;
  Get<Button>("Resume").onClick.Subscribe([&] { ++clicks; });
  Run(0.2f);
  // About 0.2 s after the window came this is still taken for a jump. The next one, more than half
  // a second in, is meant for Resume.
  Press(Control::Space);
  EXPECT_EQ(clicks, 0);
  Run(0.3f);
  Press(Control::Space);
  EXPECT_EQ(clicks, 1) << "he has seen the pause by now";
}

TEST_F(KeyFocusTest, GivesAWindowThatComesByItselfAMomentAndThenReturnsToItsPlace) {
  Press(Control::RightArrow);
  // The first arrow brought the ring to Big; this one moves it on.
  Press(Control::RightArrow);
  ASSERT_EQ(Focused(), "Right");
  Show(
      R"({"Over": {"style": "veil"}, "Price": {"style": "button.gold large"}, "Away": {"style": "button.close", "anchor": "center", "at": [0, 300]}})");
  Run(0.2f);
  // The ring comes by itself to the button that closes the window, though Price is the larger one.
  EXPECT_EQ(Focused(), "Away");
  int clicks = 0;
  Get<Button>("Away").onClick.Subscribe([&] { ++clicks; });
  // The ring is there, but the player has had too little time to see it. Half a second later the
  // same key counts.
  Press(Control::Enter);
  EXPECT_EQ(clicks, 0);
  Run(0.5f);
  Press(Control::Enter);
  EXPECT_EQ(clicks, 1);
  UiTree::Parent(Named("Over"))->SetActive(false);
  Run(0.2f);
  // The ring goes back to the button it had left, not to Big, where a new ring would begin.
  EXPECT_EQ(Focused(), "Right");
}

TEST_F(KeyFocusTest, AGameWithinAWindowLeavesTheRingWhereItWas) {
  Show(R"({"Page": {"style": "veil"}, "Away": {"style": "button.back", "at": [0, 300]}, "Cast": {"style": "button"},
           "Pull": {"style": "button", "FirstChoice": {}, "active": false}})");
  // Hides the one and shows the other. Both lie in the same place, so the ring must pass between
  // them and not fly to Away when its button vanishes.
  const auto swap = [this] {
    for (const char* name : {"Cast", "Pull"}) Named(name).SetActive(!Named(name).IsActiveSelf());
  };
  for (const char* name : {"Cast", "Pull"}) Get<Button>(name).onClick.Subscribe(swap);
  Run(0.5f);
  Press(Control::DownArrow);
  Press(Control::DownArrow);
  for (const char* next : {"Pull", "Cast", "Pull"}) {
    Press(Control::Enter);
    Run(0.2f);
    EXPECT_EQ(Focused(), next);
  }
}

TEST_F(KeyFocusTest, TheGamepadGoesBackPageAfterPage) {
  Show(R"({"Page": {"style": "veil"}, "Away": {"style": "button.back", "at": [0, 300]}})");
  SceneObject& page = *UiTree::Parent(Named("Page"));
  Press(Control::DpadLeft);
  Run(1);
  int backs = 0;
  // Counts frames in which Escape was pressed. ButtonEast has to arrive as Escape for this to
  // count.
  Input::ControlsUpdated().Subscribe([&] { backs += Input::WasPressed(Control::Escape); });
  Press(Control::ButtonEast);
  page.SetActive(false);
  // A short pause is enough for going back, where a press that pays would have to wait longer.
  Run(0.15f);
  Press(Control::ButtonEast);
  EXPECT_EQ(backs, 2);
}

TEST_F(KeyFocusTest, WhoeverPressesOnThroughAWindowPaysNotAtOnceInTheOneBelow) {
  int paid = 0;
  Get<Button>("Big").onClick.Subscribe([&] {
    ++paid;
    Show(R"({"Over": {"style": "veil"}, "Continue": {"style": "button.gold", "FirstChoice": {}}})");
    // Closing Continue brings Big back under a player who is still pressing Enter.
    Get<Button>("Continue").onClick.Subscribe([this] { UiTree::Parent(Named("Continue"))->DestroyNow(); });
  });
  Press(Control::LeftArrow);
  // The first of the four presses pays and a later one closes the window. Those left over fall on
  // Big again, and none of them may pay.
  for (int i = 0; i < 4; ++i) {
    Press(Control::Enter);
    Run(0.4f);
  }
  EXPECT_EQ(paid, 1);
  EXPECT_EQ(Focused(), "Big");
  // After the pause that ended the loop a single press counts as meant.
  Press(Control::Enter);
  EXPECT_EQ(paid, 2);
}

TEST_F(KeyFocusTest, TheRingLeavesWhatPaysWhereAGuideEnds) {
  KeyFocus& focus = Global<KeyFocus>();
  int paid = 0;
  Get<Button>("Big").onClick.Subscribe([&] {
    Show(
        R"({"Over": {"style": "veil"}, "Pay": {"style": "button.gold", "at": [0, 200]}, "Away": {"style": "button.close"}})");
    // Guide puts the ring on a button it would not choose itself, here one that pays.
    focus.Guide(&Get<Button>("Pay"));
    Get<Button>("Pay").onClick.Subscribe([&] {
      ++paid;
      // The guide ends in the very click that pays. The window stays open, so the ring has to find
      // another place before the next Enter could pay again.
      focus.Guide(nullptr);
    });
  });
  focus.Guide(&Get<Button>("Big"));
  Press(Control::LeftArrow);
  // The first Enter opens the window from Big, the second one pays.
  for (int i = 0; i < 2; ++i) {
    Press(Control::Enter);
    Run(1);
  }
  EXPECT_EQ(paid, 1);
  EXPECT_EQ(Focused(), "Away") << "he was led to the price, and has not chosen it";
}

TEST_F(KeyFocusTest, TheRingWaitsForTheFirstStepWhichChoosesAmongEquals) {
  // Three cards of one size and style, so that none stands out and the ring has no place to go by
  // itself.
  const std::string cards =
      R"("One": {"at": [-400, 0], "size": 300, "style": "button"}, "Two": {"size": 300, "style": "button"},
                               "Three": {"at": [400, 0], "size": 300, "style": "button"})";
  // The first key picks the card by its direction: the left one, the right one, or for up the
  // middle one.
  for (const auto& [key, name] :
       {std::pair(Control::LeftArrow, "One"), {Control::DpadUp, "Two"}, {Control::D, "Three"}}) {
    Show("{\"Over\": {\"style\": \"veil\"}, " + cards + "}");
    Run(1);
    EXPECT_EQ(Focused(), "");
    Press(key);
    EXPECT_EQ(Focused(), name);
    UiTree::Parent(Named("Over"))->DestroyNow();
  }
  Show("{\"Over\": {\"style\": \"veil\"}, " + cards + "}");
  Run(1);
  Press(Control::Enter);
  EXPECT_EQ(Focused(), "Two") << "a press only brings the ring";
  UiTree::Parent(Named("Over"))->DestroyNow();
  Show("{\"Over\": {\"style\": \"veil\"}, " + cards +
       R"(, "Battle": {"at": [0, -300], "style": "button", "FirstChoice": {"isPaid": true}}})");
  Run(1);
  // Battle is the first choice here, but it costs something, so Enter does not even bring the
  // ring. An arrow does.
  Press(Control::Enter);
  EXPECT_EQ(Focused(), "") << "where something costs, only a step does";
  Press(Control::LeftArrow);
  EXPECT_EQ(Focused(), "Battle");
}

TEST_F(KeyFocusTest, APressShowsWhatThePageIsForAndTheNextPaysOnceThePlayerHasSeenIt) {
  Show(R"({"Over": {"style": "veil"}, "Battle": {"style": "button", "FirstChoice": {"isPaid": true, "isGoal": true}},
           "Gift": {"style": "button", "at": [0, 300], "active": false, "FirstChoice": {}},
           "Dock": {"style": "tabs", "at": [0, -300], "children": {"Home": {"style": "tab"}, "Shop": {"style": "tab"}}}})");
  int paid = 0;
  Get<Button>("Battle").onClick.Subscribe([&] { ++paid; });
  Run(0.5f);
  const auto pressAndPay = [&] {
    // The first press brings the ring, the second comes about 0.7 s later and is still too early,
    // and the third pays. Battle keeps the ring throughout.
    for (const int paidByNow : {0, 0, 1}) {
      Press(Control::Enter);
      EXPECT_EQ(std::exchange(paid, 0), paidByNow);
      EXPECT_EQ(Focused(), "Battle");
      Run(0.7f);
    }
  };
  pressAndPay();
  Press(Control::DownArrow);
  ASSERT_EQ(Focused(), "Home");
  // Covers the page while the ring is on a tab of the dock, to see where it goes once this is
  // closed.
  Show(R"({"Veil2": {"style": "veil"}, "World": {"style": "button"}})");
  Run(1);
  // GoOn is called while the upper window is still open. When that closes, the ring does not
  // return to Home.
  Global<KeyFocus>().GoOn();
  UiTree::Parent(Named("World"))->DestroyNow();
  Run(1);
  EXPECT_EQ(Focused(), "") << "the ring never goes there by itself";
  // The ring is gone, so the whole sequence starts over: the presses made before do not make the
  // next one pay sooner.
  pressAndPay();
  Show(R"({"Veil2": {"style": "veil"}, "Away": {"style": "button"}})");
  Run(1);
  // Gift appears while the page is covered. It costs nothing, so the ring goes to it by itself and
  // not back to Battle.
  Named("Gift").SetActive(true);
  UiTree::Parent(Named("Away"))->DestroyNow();
  Run(1);
  EXPECT_EQ(Focused(), "Gift") << "nor back there";
}

TEST_F(KeyFocusTest, TheRingGoesOnFromWhatHasNoMoreToGive) {
  // A sign ties the first choice to a child: while Full or Dot is active, its button still has
  // something to give.
  Show(R"({"Over": {"style": "veil"}, "Back": {"style": "button.back", "at": [0, 300]},
           "Chest": {"style": "button", "FirstChoice": {"sign": "Full"}, "children": {"Full": {}}},
           "Gift": {"style": "button", "at": [600, 0], "FirstChoice": {"sign": "Dot"}, "children": {"Dot": {}}}})");
  Run(1);
  Get<Button>("Chest").onClick.Subscribe([this] {
    Show(R"({"Reward": {"style": "veil.button", "FirstChoice": {}}})");
    Get<Button>("Reward").onClick.Subscribe([this] {
      // The sign goes out before the window closes, so the ring that comes back finds Chest
      // already emptied.
      Named("Full").SetActive(false);
      UiTree::Parent(Named("Reward"))->DestroyNow();
    });
  });
  Get<Button>("Gift").onClick.Subscribe([this] { Named("Dot").SetActive(false); });
  Press(Control::Enter);
  ASSERT_EQ(Focused(), "Chest");
  // This press opens the chest and the next one closes Reward.
  Press(Control::Enter);
  Press(Control::Enter);
  Run(1);
  EXPECT_EQ(Focused(), "Gift");
  Press(Control::Enter);
  Run(1);
  // Both signs are out by now, so the button that leads back is what remains.
  EXPECT_EQ(Focused(), "Back");
}

TEST_F(KeyFocusTest, WhereEnterClosesTheWindowItStillDoesOnceThePlayerHasLookedAtAnItem) {
  // Close is the veil itself, a button over the whole screen, with Item lying on top of it.
  Show(R"({"Close": {"style": "veil.button", "FirstChoice": {}}, "Item": {"at": [500, 0], "style": "button"}})");
  int closings = 0;
  Get<Button>("Close").onClick.Subscribe([&] { ++closings; });
  Run(1);
  Press(Control::RightArrow);
  for (const bool opensPage : {false, true}) {
    Press(Control::RightArrow);
    ASSERT_EQ(Focused(), "Item");
    // Goes to Item, which does nothing. The window stays open, and the ring is expected back on
    // Close for the next Enter.
    Press(Control::Enter);
    EXPECT_EQ(closings, 0);
    // The second round puts a page over the window in between; coming back from it must not change
    // what Enter does.
    if (opensPage) {
      Show(R"({"Veil2": {"style": "veil"}, "Back": {"style": "button.back"}})");
      Run(1);
      UiTree::Parent(Named("Back"))->DestroyNow();
      Run(1);
    }
    Press(Control::Enter);
    EXPECT_EQ(std::exchange(closings, 0), 1) << opensPage;
  }
}

TEST_F(KeyFocusTest, ASecondPressDoesNotCloseWhatTheFirstHasOpened) {
  Get<Button>("Big").onClick.Subscribe(
      [this] { Show(R"({"Over": {"style": "veil"}, "Away": {"style": "button.close"}})"); });
  int closed = 0;
  Press(Control::LeftArrow);
  // The first press opens the window and the other three come too soon after it. The ring waits on
  // Away all the while.
  for (int i = 0; i < 4; ++i) {
    Press(Control::Enter);
    Run(0.1f);
  }
  ASSERT_EQ(Focused(), "Away");
  Get<Button>("Away").onClick.Subscribe([&] { ++closed; });
  // This still belongs to the same run of quick presses. It counts after a pause of 0.6 s.
  Press(Control::Enter);
  EXPECT_EQ(closed, 0);
  Run(0.6f);
  Press(Control::Enter);
  EXPECT_EQ(closed, 1);
}

TEST_F(KeyFocusTest, AHeldArrowTurnsNoSliderAndTheRingReturnsFromAListThatDroppedDown) {
  Show(R"({"Over": {"style": "veil"}, "Start": {"style": "button", "at": [500, 0], "FirstChoice": {}},
           "Volume": {"style": "slider", "Slider": {"value": 1}},
           "Pick": {"style": "dropdown", "at": [0, -200], "Dropdown": {"options": ["Fire", "Cold"]}}})");
  Press(Control::LeftArrow);
  // Held for two seconds, the arrow moves the ring from Start to Volume and stops there. If it
  // went on, it would turn the slider down from 1.
  InputFeed::Press(Control::LeftArrow);
  Run(2);
  InputFeed::Release(Control::LeftArrow);
  EXPECT_EQ(Focused(), "Volume");
  EXPECT_EQ(Get<Slider>("Volume").Value(), 1);
  // Down to Pick, Enter to open it, down through the two options to the last, Cold, and Enter to
  // take it.
  for (const Control key :
       {Control::DownArrow, Control::Enter, Control::DownArrow, Control::DownArrow, Control::Enter}) {
    Press(key);
  }
  Run(0.2f);
  EXPECT_EQ(Get<Dropdown>("Pick").Value(), 1);
  // The list with the ring on it is gone, so the ring must come back to the control that opened
  // it.
  EXPECT_EQ(Focused(), "Pick");
  Press(Control::Enter);
  Run(0.2f);
  Press(Control::UpArrow);
  EXPECT_EQ(Focused(), "Fire");
}

TEST_F(KeyFocusTest, AStepNeitherSkipsARowNorStraysFromItsDirection) {
  Show(R"({
    "Over": {"style": "veil"},
    "Top": {"style": "button.gold small", "FirstChoice": {}, "at": [0, 300]},
    "Aside": {"style": "button.gold small", "at": [330, 100]},
    "Below": {"style": "button.gold small", "at": [0, -100]},
    "Corner": {"style": "button.gold small", "at": [700, -300]},
    "High": {"style": "button.close", "anchor": "center", "at": [-200, 460]}})");
  Press(Control::DownArrow);
  ASSERT_EQ(Focused(), "Top");
  // Aside is 200 units below Top and Below is 400, so the nearer row comes first even though it
  // lies off to the side. Nothing lies straight to the left of Below, and there the ring stays
  // instead of jumping up to High.
  for (const auto& [key, expected] : {std::pair(Control::DownArrow, "Aside"),
                                      {Control::DownArrow, "Below"},
                                      {Control::LeftArrow, "Below"},
                                      {Control::UpArrow, "Aside"},
                                      {Control::DownArrow, "Below"},
                                      {Control::DownArrow, "Corner"}}) {
    Press(key);
    EXPECT_EQ(Focused(), expected);
  }
}

TEST_F(KeyFocusTest, ThePlayersStepsLeadThroughAReelAndNeverMoveIt) {
  Show(R"({
    "Over": {"style": "veil"},
    "Reel": {"style": "scroll", "anchor": "center", "size": 300, "ScrollView": {"scrollable": false}, "content": {
      "column": 0, "children": {
        "Shown": {"size": 300, "Button": {}}, "Next": {"size": 300, "Button": {}}, "Last": {"size": 300, "Button": {}}}}},
    "Spin": {"style": "button", "at": [0, -300], "FirstChoice": {}}})");
  // The reel shows 300 units, just one item, and cannot be scrolled by the player. So the step
  // down from Shown leads out to Spin and not to Next, which is masked.
  for (const auto& [key, expected] :
       {std::pair(Control::UpArrow, "Spin"), {Control::UpArrow, "Shown"}, {Control::DownArrow, "Spin"}}) {
    Press(key);
    EXPECT_EQ(Focused(), expected);
  }
}

TEST_F(KeyFocusTest, AListThatClosesAsItScrollsLeavesNoStepBehind) {
  Show(R"({
    "Over": {"style": "veil"},
    "List": {"style": "scroll", "anchor": "center", "size": 400, "content": {"column": 0, "children": {
      "First": {"style": "button"}, "Text": {"size": 1800}}}}})");
  Press(Control::DownArrow);
  ASSERT_EQ(Focused(), "First");
  // The text below First is longer than the view, so this step scrolls the list. The window closes
  // one frame later, while that is still under way.
  InputFeed::Press(Control::DownArrow);
  InputFeed::Release(Control::DownArrow);
  Step();
  UiTree::Parent(Named("Over"))->SetActive(false);
  Show(R"({"Veil2": {"style": "veil"}, "Top": {"style": "button.gold", "FirstChoice": {}, "at": [0, 200]},
           "Bottom": {"style": "button.gold", "at": [0, -200]}})");
  Run(1);
  // A step carried over from the closed list would have led on to Bottom.
  EXPECT_EQ(Focused(), "Top");
}

TEST_F(KeyFocusTest, TheTabsThatNameTheKeysAreChangedByThem) {
  // Builds two sets of tabs, one inside a larger box, and puts TabKeys with the given settings
  // into Rail. E must therefore change Rail and leave Inner alone.
  const auto show = [this](const std::string& keys) {
    Show(R"({
      "Over": {"style": "veil"},
      "Inner": {"style": "tabs", "at": [0, 300], "children": {"A": {"style": "tab"}, "B": {"style": "tab"}}},
      "Deep": {"size": 900, "children": {"Rail": {"style": "tabs", "children": {
        "C": {"style": "tab"}, "D": {"style": "tab"}, "Keys": {"TabKeys": )" +
         keys + "}}}}}}");
  };
  show("{}");
  Press(Control::E);
  EXPECT_TRUE(Get<Toggle>("D").IsOn());
  EXPECT_FALSE(Get<Toggle>("B").IsOn());

  // Child 0 is the fixture's window and child 1 the one just tested. It has to be gone before the
  // next is built, as both use the same names.
  canvas->GetTransform().Child(1).Owner().Destroy();
  Step();
  show(R"({"movesRing": true})");
  // With movesRing the key takes the ring to D and selects nothing, so C is still on. Without it,
  // the same key switched to D at once.
  Press(Control::E);
  EXPECT_EQ(Focused(), "D");
  EXPECT_TRUE(Get<Toggle>("C").IsOn()) << "these keys only lead there";
}

}  // namespace
