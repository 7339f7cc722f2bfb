/*
 * Plays fingers, a mouse wheel and typed text against windows built from JSON and checks what the
 * controls make of them. Show adds a window to the canvas, Named and Get find its parts by name,
 * and Tap, Down, Move, Up and Drag feed the pointer, while Run and Step let time pass. Most tests
 * count clicks in one shared counter and reset it with std::exchange between rounds. Much depends
 * on timing: a press may be refused because a window has just come, and SecondsOfDark tells
 * whether the control shows that.
 */
#include "platform/audio/audio.h"
#include "platform/core/global.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/image.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/press_guard.h"
#include "platform/ui/slider.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "ui_test.h"

namespace {

/// Writes down the pointer events that reach it.
struct PointerDiary : Component, IPressHandler, IClickHandler, IDragHandler, IDropHandler {
  // Adds "name.event " to the text, so that several objects writing into one string also show the
  // order among them.
  void Note(const char* what) { *diary += fmt::format("{}.{} ", Owner().name, what); }
  void OnPointerDown(const PointerEvent&) override { Note("down"); }
  void OnPointerUp(const PointerEvent&) override { Note("up"); }
  void OnPointerClick(const PointerEvent&) override { Note("click"); }
  void OnBeginDrag(const PointerEvent&) override { Note("begin"); }
  void OnDrag(const PointerEvent&) override { Note("drag"); }
  void OnEndDrag(const PointerEvent&) override { Note("end"); }
  void OnDrop(const PointerEvent&) override { Note("drop"); }

  // Borrowed from the test. It must be set before the first event arrives, as Note writes through
  // it without a check.
  std::string* diary = nullptr;
};

class UiControlsTest : public UiTest {
 protected:
  // All names counted this way share one counter, so a test that must tell buttons apart has to
  // read and reset it between taps.
  void CountClicks(std::string_view name) {
    Get<Button>(name).onClick.Subscribe([this] { ++clicks; });
  }

  int clicks = 0;
};

}  // namespace

TEST_F(UiControlsTest, AClickNeedsAPressAndAReleaseOnAnUncoveredLiveButton) {
  Show(R"({"Group": {"anchor": "fill", "CanvasGroup": {}, "children": {"Ok": {"style": "button", "text": "Ok"}}},
           "Decoration": {"style": "glow"}, "Veil": {"style": "veil", "active": false}})");
  CountClicks("Ok");
  const Vec2 center = CenterOf("Ok");
  // Decoration stands after the group in the window, yet the tap gets through it to the button.
  Tap(center);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(UiInspect::Obstacle(Named("Label")), nullptr);

  Down(center);
  // Released away from the button, so this press adds no click.
  Up({5, 5});
  Down(center, 0);
  Down(center, 1);
  Up(center, 0);
  Up(center, 1);
  // One click from the tap and one from the two fingers make 2. The counter is put back to 1, not
  // 0, and the final check for 1 then proves that nothing below has clicked.
  EXPECT_EQ(std::exchange(clicks, 1), 2) << "two fingers are one click";
  Down(center);
  // Ends the press from outside, with the finger still on the button; that must not count as a
  // click.
  InputFeed::ReleaseAll();
  Step(2);
  // Each switch is turned off alone and restored before the next, so each must be enough by itself
  // to stop the click.
  for (bool* flag : {&Get<Button>("Ok").interactable, &Get<CanvasGroup>("Group").interactable,
                     &Get<CanvasGroup>("Group").blocksRaycasts, &canvas->receivesInput}) {
    *flag = false;
    Tap(center);
    *flag = true;
  }
  Named("Veil").SetActive(true);
  Tap(center);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(UiInspect::Obstacle(Named("Ok")), &Named("Veil"));
  // The hits are listed from the topmost down.
  EXPECT_EQ(PointerRouter::HitTestAll(center), (std::vector{&Named("Veil"), &Named("Ok")}));
}

TEST_F(UiControlsTest, AHammeredButtonPressesNothingInAWindowThatComesUnderTheFinger) {
  Show(R"({"Open": {"style": "button"}, "Attack": {"at": [400, 0], "size": 130, "OnScreenButton": {}}})");
  const Vec2 open = CenterOf("Open"), attack = CenterOf("Attack");
  // Pay lies over Open, and GiveUp, at 430, over Attack at 400, so whichever of the two places is
  // being tapped, a new button comes under the finger.
  const auto cover = [this] {
    Show(
        R"({"Veil": {"style": "veil.button"}, "Pay": {"style": "button"}, "GiveUp": {"at": [430, 0], "style": "button"}})");
    for (const char* name : {"Pay", "GiveUp", "Veil"}) CountClicks(name);
  };
  // The parent of Pay is the root of the window, so the veil and GiveUp go with it.
  const auto uncover = [this] { UiTree::Parent(Named("Pay"))->DestroyNow(); };
  for (const Vec2& place : {open, attack}) {
    Run(1);
    Tap(place);
    cover();
    // Taps at about 0.2, 0.4, 0.6 and 0.8 s after the window came count nothing, though the
    // counter listens to all three buttons. The one after the loop, at about 1 s, is taken,
    // although the tapping has not paused.
    for (int i = 0; i < 4; ++i) {
      Run(0.2f);
      Tap(place);
    }
    EXPECT_EQ(clicks, 0);
    const auto isDark = [this](const char* name) { return Global<PressGuard>().SecondsOfDark(Get<Button>(name)) > 0; };
    EXPECT_TRUE(isDark(place == open ? "Pay" : "GiveUp")) << "what refuses looks so";
    // GiveUp is far from Open: it goes dark when the finger was hammering Attack, not when it was
    // hammering Open.
    EXPECT_EQ(isDark("GiveUp"), place == attack) << "but what answers a press elsewhere does not";
    Run(0.2f);
    Tap(place);
    EXPECT_EQ(std::exchange(clicks, 0), 1) << "by now he means it";
    uncover();
  }
  Tap(attack);
  EXPECT_TRUE(Input::WasReleased(Control::ButtonSouth)) << "the fight goes on at once";
  Run(0.2f);
  cover();
  // 100 units from the attack button the tap misses GiveUp and lands on the Veil, which answers
  // 0.2 s after the last tap where a button under the finger would still refuse.
  Tap(attack + Vec2(0, 100));
  EXPECT_EQ(clicks, 1) << "a veil only leads on";
}

TEST_F(UiControlsTest, AWindowThatComesByItselfTakesNoPressBeforeThePlayerHasSeenIt) {
  Show(R"({"Open": {"at": [-400, 0], "style": "button"}})");
  const Vec2 open = CenterOf("Open");
  // Opens a window, waits, taps Pay and tells whether that counted. The window and the count are
  // gone afterwards, so calls differ only in the wait and in what was pressed before them.
  const auto paysAfter = [&](float seconds) {
    Show(R"({"Over": {"style": "veil"}, "Pay": {"style": "button"}})");
    CountClicks("Pay");
    Run(seconds);
    Tap("Pay");
    UiTree::Parent(Named("Pay"))->DestroyNow();
    return std::exchange(clicks, 0) == 1;
  };
  // Without a fight the wait ends somewhere between 0.3 and 0.7 s.
  EXPECT_FALSE(paysAfter(0.3f));
  EXPECT_TRUE(paysAfter(0.7f));
  Tap(open);
  SceneObject& menu = *UiTree::Parent(Named("Open"));
  menu.SetActive(false);
  Show(R"({"Attack": {"at": [400, 0], "size": 130, "OnScreenButton": {}}})");
  // With an on-screen button about, 0.7 s is no longer enough; further down 1.1 s is.
  EXPECT_FALSE(paysAfter(0.7f)) << "what he has pressed led into the fight";
  menu.SetActive(true);
  EXPECT_TRUE(paysAfter(1.1f));
  Show(R"({"Prize": {"style": "veil.button"}})");
  // This tap lands on Prize, which covers the screen, and not on Open. Answering a window does not
  // count as asking for the next one.
  Tap(open + Vec2(0, 300));
  UiTree::Parent(Named("Prize"))->DestroyNow();
  EXPECT_FALSE(paysAfter(0.7f)) << "the fight goes on behind the windows that he has answered";
  Tap(open);
  // A window that follows directly on a press of Open needs no wait at all.
  EXPECT_TRUE(paysAfter(0)) << "he has asked for it";
  Show(R"({"Card": {"at": [0, 300], "style": "button"}})");
  Tap("Card");
  UiTree::Parent(Named("Card"))->DestroyNow();
  EXPECT_FALSE(paysAfter(0.7f)) << "he has chosen, and is back in the fight";
}

TEST_F(UiControlsTest, WhatRefusesAPressAnywhereLooksSo) {
  Show(R"({"Open": {"style": "button"}})");
  // The window below comes right after this tap, so its controls near the middle lie where the
  // finger has just been.
  Tap(CenterOf("Open"));
  // Under lies right where the tap was, Beside and Claimed 40 units from it, and Off 100 units
  // away, which is far enough to answer at once. The sign of Claimed is inactive, so its
  // FirstChoice does not exempt it.
  Show(R"({"Under": {"size": [400, 30], "style": "button"}, "Beside": {"size": 30, "at": [0, 40], "style": "button"},
           "Claimed": {"size": 30, "at": [0, -40], "style": "button", "FirstChoice": {"sign": "Dot"},
                       "children": {"Dot": {"active": false}}},
           "Off": {"size": 30, "at": [0, 100], "style": "button"}})");
  for (const auto& [name, isReady] :
       {std::pair{"Under", false}, {"Beside", false}, {"Claimed", false}, {"Off", true}}) {
    CountClicks(name);
    EXPECT_EQ(Global<PressGuard>().SecondsOfDark(Get<Button>(name)) == 0, isReady) << name;
    // Taps near the right end. On Under, 400 wide, that is 160 units from the middle, and it
    // refuses there too: a control is refused as a whole, not just around the old press.
    Tap(Get<RectTransform>(name).ScreenRect().PointAt(Vec2(0.9f, 0.5f)));
    EXPECT_EQ(std::exchange(clicks, 0), isReady ? 1 : 0) << name;
  }
}

TEST_F(UiControlsTest, AControlThatIsNotReadyIsDarkAndTakesNoPress) {
  // A component beside the button can hold it back through IPressDelay; what it returns is what
  // the guard reports as seconds of darkness.
  struct Delay : Component, IPressDelay {
    double SecondsUntilReady() const override { return seconds; }
    double seconds = 1;
  };
  Show(R"({"Card": {"style": "button"}})");
  CountClicks("Card");
  Delay& delay = *Named("Card").AddComponent<Delay>();
  // In the first round the delay is 1 s and the tap is lost. It is then set to 0, and the same tap
  // at once counts.
  for (const int readyClicks : {0, 1}) {
    EXPECT_EQ(Global<PressGuard>().SecondsOfDark(Get<Button>("Card")), delay.seconds);
    Tap("Card");
    EXPECT_EQ(clicks, readyClicks);
    delay.seconds = 0;
  }
}

TEST_F(UiControlsTest, AThumbThatWantsToSteerClicksNothing) {
  Show(R"({"Card": {"size": 400, "style": "button"}})");
  CountClicks("Card");
  // The card is 400 wide, so after 60 units the finger is still on it. The distance alone turns
  // the press into a drag; 20 units remain a click.
  Drag(CenterOf("Card"), {60, 0});
  EXPECT_EQ(clicks, 0);
  Drag(CenterOf("Card"), {20, 0});
  EXPECT_EQ(clicks, 1);
}

TEST_F(UiControlsTest, WhoeverTapsQuicklyGoesOnWhenAWindowHasClosed) {
  Show(R"({"Claim": {"style": "button", "FirstChoice": {}}, "Pay": {"at": [500, 0], "style": "button"},
           "Train": {"at": [-500, 0], "style": "button", "PressedInRows": {}},
           "Open": {"at": [0, -300], "style": "button", "PressedInRows": {"after": 0.5}}})");
  const auto closeWindowOf = [this](const char* name) { UiTree::Parent(Named(name))->DestroyNow(); };
  // Taps every 0.2 s and returns how many clicks the named buttons got; taps that fall on Reveal
  // are not counted.
  const auto tapQuickly = [this](Vec2 place, int times) {
    for (int i = 0; i < times; ++i) {
      Tap(place);
      Run(0.2f);
    }
    return std::exchange(clicks, 0);
  };
  for (const char* name : {"Claim", "Train", "Open", "Pay"}) {
    CountClicks(name);
    // Each click covers the screen with Reveal, and the next tap closes it again, so the button is
    // back under a finger that is still tapping.
    Get<Button>(name).onClick.Subscribe([=, this] {
      Show(R"({"Reveal": {"style": "veil.button"}})");
      Get<Button>("Reveal").onClick.Subscribe([=] { closeWindowOf("Reveal"); });
    });
  }
  // Claim and Train take every other tap, 5 of 10, the rest closing Reveal. Open asks for 0.5 s,
  // which costs it two more taps each round: it takes the 1st, 5th and 9th.
  for (const auto& [name, times] : {std::pair{"Claim", 5}, {"Train", 5}, {"Open", 3}}) {
    EXPECT_EQ(tapQuickly(CenterOf(name), 10), times) << name;
    Run(1);
  }
  // The first tap pays, the second closes Reveal, and the other three are refused.
  EXPECT_EQ(tapQuickly(CenterOf("Pay"), 5), 1) << "he pays again only on purpose";
  EXPECT_EQ(Global<PressGuard>().SecondsOfDark(Get<Button>("Pay")), 0) << "but what was there before keeps its look";
  Run(1);

  const Vec2 pay = CenterOf("Pay");
  for (int i = 0; i < 3; ++i) {
    Show(R"({"Back": {"at": [500, 0], "style": "button.back"}})");
    // The window just shown is the last child of the canvas. All three pages have a button named
    // Back, so each is bound to its own page here and not looked up by name.
    SceneObject& page = canvas->GetTransform().Child(canvas->GetTransform().ChildCount() - 1).Owner();
    page.GetComponentInChildren<Button>()->onClick.Subscribe([&page] { page.DestroyNow(); });
  }
  Run(1);
  // Each tap closes one page. None is left over for Pay, which lies beneath them in the same
  // place.
  EXPECT_EQ(tapQuickly(pay, 3), 0);
  EXPECT_FALSE(canvas->GetTransform().FindDescendant("Back")) << "three pages take three presses";
}

TEST_F(UiControlsTest, AClickIsHeardAsItsStyleSaysUnlessNothingHappens) {
  Show(R"({"Row": {"anchor": "fill", "row": 20, "children": {
           "Plain": {"style": "button"}, "Close": {"style": "button.close"}, "Switch": {"style": "switch"},
           "Mute": {"style": "button", "Button": {"sound": ""}},
           "Dead": {"style": "button", "Button": {"interactable": false}}}}})");
  for (const char* name : {"Plain", "Close", "Switch", "Mute", "Dead"}) Tap(name);
  // Five taps give three sounds, in the order of the taps: Mute and Dead add none.
  EXPECT_EQ(Audio::RecentSounds(), (std::deque<std::string>{"click", "UI_CloseButton", "UI_CheckButton"}));
}

TEST_F(UiControlsTest, FingersAreFollowedApartAndHandlersMayDestroyAnything) {
  Show(R"({"A": {"size": 200, "at": [-300, 0]}, "B": {"size": 200, "at": [300, 0]}, "Quit": {"style": "button"}})");
  std::string diary;
  for (const char* name : {"A", "B"}) Named(name).AddComponent<PointerDiary>()->diary = &diary;
  const Vec2 a = CenterOf("A"), b = CenterOf("B");
  Down(a, 0);
  Down(b, 1);
  // Finger 0 has pressed A, so A keeps getting its drag even over B.
  Move(b, 0);
  // Three units are too few for a drag, so B still gets its click.
  Up(b + Vec2(3), 1);
  Up(b, 0);
  // A has been dragged and gets no click. Its release goes out first, then the drop to what lies
  // under the finger, and the end of the drag last.
  EXPECT_EQ(diary, "A.down B.down A.begin A.drag B.up B.click A.up B.drop A.end ");

  diary.clear();
  // Quit destroys the whole window while finger 1 still holds A. The later move and release of
  // that finger must find no one to tell, so the diary stops at A.down.
  Get<Button>("Quit").onClick.Subscribe([&] { Named("Window").DestroyNow(); });
  Down(a, 1);
  Tap("Quit");
  Move(b, 1);
  Up(b, 1);
  EXPECT_EQ(diary, "A.down ");
}

TEST_F(UiControlsTest, AThumbRightBesideAnOnScreenButtonMeansTheNearest) {
  Show(R"({"Jump": {"at": [-80, 0], "size": 130, "OnScreenButton": {"control": "buttonSouth"}},
           "Attack": {"at": [80, 0], "size": 130, "OnScreenButton": {"control": "buttonWest"}},
           "Close": {"at": [80, 90], "size": 40, "style": "button"}})");
  // Reads both controls while the finger is down, then lifts it, so that no call leaves a button
  // held for the next.
  const auto heldAfter = [&](Vec2 fromAttack) {
    const Vec2 place = CenterOf("Attack") + fromAttack;
    Down(place);
    const std::pair held(Input::IsHeld(Control::ButtonSouth), Input::IsHeld(Control::ButtonWest));
    Up(place);
    return held;
  };
  // The buttons are 130 wide, so Jump ends at -15 and Attack begins at 15. This finger is at x =
  // 5, 10 units from Attack and 20 from Jump; ten units further left it is the other way round.
  EXPECT_EQ(heldAfter({-75, 0}), std::pair(false, true));
  EXPECT_EQ(heldAfter({-85, 0}), std::pair(true, false));
  EXPECT_EQ(heldAfter({0, 90}), std::pair(false, false)) << "another control";
  // 130 from the middle of Attack is 65 beyond its edge.
  EXPECT_EQ(heldAfter({130, 0}), std::pair(false, false)) << "too far";
  EXPECT_FALSE(Input::IsHeld(Control::ButtonWest));
}

TEST_F(UiControlsTest, AScrollViewTakesDragsFromItsButtonsCoastsAndSpringsBack) {
  Show(R"({"View": {"style": "scroll", "anchor": "center", "size": 400, "content": {"column": 0, "children": {
           "First": {"style": "button"}, "Gap": {"size": 1800}, "Last": {"style": "button"}}}}})");
  ScrollView& view = Get<ScrollView>("View");
  CountClicks("First");
  EXPECT_FALSE(UiInspect::IsShowing(Named("Last")));

  // The drag begins on a button, but the view takes it over and the button loses its click.
  Drag(CenterOf("First"), {0, 200});
  EXPECT_EQ(clicks, 0);
  Run(1);
  EXPECT_NEAR(view.Offset().y, 200, 25);
  EXPECT_EQ(PointerRouter::HitTest(Get<RectTransform>("First").ScreenRect().Center()), nullptr) << "it is masked";

  // The last argument makes this a quick flick. The offset was at most 225, and 100 more would
  // give 325, so anything above 370 is coasting.
  Drag(CenterOf("View"), {0, 100}, 0);
  Run(3);
  EXPECT_GT(view.Offset().y, 370);

  view.Reveal(Get<RectTransform>("Last"));
  EXPECT_FLOAT_EQ(view.NormalizedOffset().y, 1);
  // The content is at its end, at 1600. The drag pulls it more than 30 units past that, and it
  // springs back within a second.
  Drag(CenterOf("View"), {0, 150});
  EXPECT_GT(view.Offset().y, 1630);
  Run(1);
  EXPECT_FLOAT_EQ(view.Offset().y, 1600);

  // The wheel acts on what lies under the mouse, so the mouse has to be put over the view first.
  InputFeed::PointerMove(Pointer::kMouse, CenterOf("View"));
  InputFeed::Wheel({0, 100});
  Step();
  Tap("First");
  EXPECT_EQ(clicks, 1);

  // Leaves the list moving when the finger lifts. The next tap stops it and is used up by that;
  // the one after it clicks.
  Drag(CenterOf("First"), {0, 60}, 0);
  Tap("First");
  EXPECT_EQ(clicks, 1) << "this only stopped the list";
  Tap("First");
  EXPECT_EQ(clicks, 2);
}

TEST_F(UiControlsTest, TheWheelMovesThePageWhereARowInItCannotGoOn) {
  Show(R"({"Page": {"style": "scroll", "anchor": "center", "size": 400, "content": {"column": 0, "children": {
           "Row": {"style": "scroll.across", "size": [400, 200], "content": {"row": 0, "children": {"Wide": {"size": [530, 100]}}}},
           "Rest": {"size": 1800}}}}})");
  InputFeed::PointerMove(Pointer::kMouse, CenterOf("Row"));
  const auto turn = [&] {
    InputFeed::Wheel({0, -1});
    Step();
    return std::pair(Get<ScrollView>("Row").Offset().x, Get<ScrollView>("Page").Offset().y);
  };
  // Wide leaves the row 530 - 400 = 130 units to go, and one turn uses them all while the page
  // stands still.
  EXPECT_EQ(turn(), std::pair(130.f, 0.f));
  const float end = turn().first;
  // The row stays at its end and the same wheel now moves the page.
  EXPECT_EQ(turn(), std::pair(end, 130.f));
}

TEST_F(UiControlsTest, TabsKeepOnePageShowing) {
  Show(
      R"({"Tabs": {"style": "tabs", "Tabs": {"pages": ["One", "Two"]}, "children": {"A": {"style": "tab"}, "B": {"style": "tab"}}},
           "One": {"size": 1}, "Two": {"size": 1}, "Box": {"style": "checkbox", "at": [0, 200]}})");
  std::vector<int> picks;
  std::vector<int> presses;
  Get<Tabs>("Tabs").onSelected.Subscribe([&](int index) { picks.push_back(index); });
  Get<Tabs>("Tabs").onPressed.Subscribe([&](int index) { presses.push_back(index); });
  EXPECT_TRUE(Named("One").IsActive() && !Named("Two").IsActive());
  Tap("B");
  Tap("B");
  EXPECT_TRUE(!Named("One").IsActive() && Named("Two").IsActive());
  EXPECT_FALSE(Get<Toggle>("A").IsOn());
  // A second tap on the open tab is a press but not a new selection.
  EXPECT_EQ(picks, std::vector{1});
  EXPECT_EQ(presses, (std::vector{1, 1}));

  for (const bool on : {true, false}) {
    Tap("Box");
    EXPECT_EQ(Named("Check").IsActive(), on);
  }
}

TEST_F(UiControlsTest, ASliderFollowsTheFingerInWholeSteps) {
  Show(R"({"Count": {"style": "slider", "Slider": {"minValue": 1, "maxValue": 5, "wholeNumbers": true}}})");
  Slider& slider = Get<Slider>("Count");
  std::vector<float> values;
  slider.onValueChanged.Subscribe([&](float value) { values.push_back(value); });
  // The press at the center means 3, halfway from 1 to 5, and the drag to the right goes on over 4
  // to 5.
  Drag(CenterOf("Count"), {500, 0});
  slider.SetValueWithoutNotify(4);
  // The silent 4 lies outside the new range and is brought down to 2. That change is reported,
  // which gives the last entry.
  slider.SetRange(0, 2);
  EXPECT_EQ(values, (std::vector<float>{3, 4, 5, 2}));
  slider.SetValue(1);
  EXPECT_EQ(CenterOf("Handle"), CenterOf("Count"));
  EXPECT_EQ(Get<Image>("Fill").fillAmount, 0.5f);
}

TEST_F(UiControlsTest, ATextInputEditsByCharacterAndGivesTheKeyboardBack) {
  Show(R"({"Name": {"style": "input", "text": "Your name", "TextInput": {"characterLimit": 5}},
           "Amount": {"style": "input", "at": [0, 200], "TextInput": {"content": "Integer"}}})");
  // All edits arrive before the one step, so they must be applied in the order they were fed.
  const auto type = [&](std::initializer_list<TextEdit> edits) {
    for (const TextEdit& edit : edits) InputFeed::Edit(edit);
    Step();
  };
  std::string submitted;
  Get<TextInput>("Name").onSubmit.Subscribe([&](const std::string& text) { submitted = text; });
  EXPECT_EQ(UiInspect::TextOf(Named("Name")), "Your name");

  Tap("Name");
  EXPECT_TRUE(Input::IsTextEntry());
  // Left puts the caret before the y, and Backspace removes the whole ë though it takes two bytes.
  // Of the pasted text the line break is dropped, < and b fill the limit of five, and > finds no
  // room.
  type({{.text = "Zoëy"},
        {TextEdit::Kind::Left},
        {TextEdit::Kind::Backspace},
        {.text = "<\nb>"},
        {TextEdit::Kind::Submit}});
  EXPECT_EQ(submitted, "Zo<by");
  EXPECT_EQ(UiInspect::TextOf(Named("Name")), "Zo<by");
  EXPECT_FALSE(Input::IsTextEntry());

  Tap("Amount");
  // A minus counts at the front alone: the letter, the point and the second minus are left out.
  type({{.text = "-1a2.-3"}});
  EXPECT_EQ(Get<TextInput>("Amount").Text(), "-123");
  // Hiding the window must end the text entry too, or the keys would stay with a field that cannot
  // be seen.
  Named("Window").SetActive(false);
  EXPECT_FALSE(Input::IsTextEntry());
}

TEST_F(UiControlsTest, ADropdownOpensOverItsMaskAndUpwardAtTheBottom) {
  Show(R"({"Mask": {"anchor": "bottom", "size": [600, 100], "RectMask": {},
           "children": {"Pick": {"style": "dropdown", "Dropdown": {"options": ["Fire", "Cold", "Poison"]}}}}})");
  Dropdown& dropdown = Get<Dropdown>("Pick");
  Tap("Pick");
  // A tap outside the list closes it and picks nothing.
  Tap(Vec2(5, 1000));
  EXPECT_FALSE(dropdown.IsOpen());
  Tap("Pick");
  // The mask is 100 units high at the bottom of the screen. Reaching the last option shows that
  // the list is not cut off by it.
  Tap("Poison");
  EXPECT_EQ(dropdown.Value(), 2);
  EXPECT_EQ(UiInspect::TextOf(Named("Pick")), "Poison");
}
