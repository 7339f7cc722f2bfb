/*
 * Plays short text scripts against a running game and checks what they tap, type, read and report.
 * The driver tests launch a form whose buttons record their clicks in a shared list, so a test can
 * tell a tap that arrived from one that was refused. Others feed pointers straight to the
 * on-screen controls, stepping a frame after each change before they read the input. The rest
 * close the engine first, then start a game again or run the whole playtest program, to check
 * dates and exit codes.
 */
#include "support/playtest_test.h"

#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>

#include "platform/assets/asset_store.h"
#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/device/device.h"
#include "platform/input/input.h"
#include "platform/input/on_screen_controls.h"
#include "platform/net/network.h"
#include "platform/playtest/playtest_program.h"
#include "platform/scene/scenes.h"
#include "platform/storage/files.h"
#include "platform/storage/save_files.h"
#include "platform/time/date_time.h"
#include "platform/ui/button.h"
#include "platform/ui/inspect.h"
#include "platform/ui/press_guard.h"

namespace {

// The order of the children matters: Lid comes after Under and so covers it, which one of the
// failures needs. The two cards are told apart as Card#1 and Card#2, and the colour tags in the
// first must not show up in the text that a script reads.
constexpr const char* kForm = R"({"Canvas": {}, "children": {
  "Outside": {"style": "veil.button"},
  "Under": {"style": "button", "text": "Under"},
  "Lid": {"style": "panel"},
  "Hidden": {"style": "button", "active": false},
  "Row": {"at": [0, 300], "row": 10, "children": {
    "Card": {"style": "button", "text": "<color=red>One</color>"}, "Card#2": {"style": "button", "text": "Two"}}},
  "Your name": {"style": "input", "at": [0, -300]},
  "Fire": {"anchor": "top-right", "OnScreenButton": {"control": "buttonWest"}},
  "Stick": {"anchor": "bottom-left", "at": 120, "size": 450, "OnScreenStick": {"base": "Base", "knob": "Knob"},
            "children": {"Base": {"size": 150, "children": {"Knob": {"size": 50}}}}}}})";

class PlaytestDriverTest : public PlaytestTest {
 protected:
  // The form is built inside the launch function, not here, because it has to belong to the game
  // that the playtest starts. Each handler keeps its own button, so the list holds the taps in the
  // order they landed.
  void SetUp() override {
    Start([this](const LaunchOptions&) {
      Global<AssetStore>().Add("templates/Form.json", kForm);
      for (const Ref<Button>& button : Instantiate("Form")->GetComponentsInChildren<Button>()) {
        button->onClick.Subscribe([this, button] { taps.push_back(button); });
      }
    });
  }

  // A script that succeeds gives "none", which matches no expected cause, so a missing failure
  // still fails the test. Exceptions of other types pass through.
  std::string FailureOf(std::string_view script) {
    try {
      Play(script);
      return "none";
    } catch (const PlaytestFailure& failure) {
      return failure.what();
    }
  }

  std::vector<Ref<Button>> taps;
};

TEST_F(PlaytestDriverTest, TapsTypesAndReads) {
  // A path may skip levels: Form/Card#2 leaves out Row. A command with one argument takes the rest
  // of its line, spaces included, while expect needs quotes around a name with a space, as its
  // text follows. Reading Row gathers the texts of its children.
  Play(R"(
    # a comment
    tap Form/Card#2
    tap Outside
    expect Row One Two
    tap Your name
    type Ser Gloam
    expect "Your name" "Ser Gloam")");
  ASSERT_EQ(taps.size(), 2);
  // Sibling indices count from 0, so Card#2 has index 1.
  EXPECT_EQ(taps[0]->GetTransform().SiblingIndex(), 1);
  EXPECT_EQ(taps[1]->Owner().name, "Outside");
}

TEST_F(PlaytestDriverTest, AFailureNamesItsLineAndItsCause) {
  const std::vector<std::pair<std::string, std::string>> cases = {{"tap Under", "\"Under\" is covered by Form/Lid"},
                                                                  {"tap Hidden", "\"Hidden\" is not showing"},
                                                                  {"tap Card#3", "is not showing"},
                                                                  {"expect Card#1 Two", "says \"One\""},
                                                                  {"wait-for Nothing 0.1", "did not show within 0.1 s"},
                                                                  {"wait-gone Lid 0.1", "still showing"},
                                                                  {"type hello", "no text field has the keyboard"},
                                                                  {"wait -1", "backwards"},
                                                                  {"wait soon", "not a number"},
                                                                  {"back twice", "too many words"},
                                                                  {"hold d", "incomplete"},
                                                                  {"hold d+zz 1", "no key \"zz\""},
                                                                  {"dance", "no such command"}};
  for (const auto& [line, cause] : cases) {
    const std::string failure = FailureOf("wait 0\n" + line);
    EXPECT_THAT(failure, testing::StartsWith("script:2: " + line));
    EXPECT_THAT(failure, testing::HasSubstr(cause));
  }
  EXPECT_TRUE(taps.empty());
}

TEST_F(PlaytestDriverTest, ATapFailsOnWhatRefusesPressesForTooLong) {
  SceneObject& card = *Scenes::FindObject("Card");
  // Both objects are looked up before Under is switched off, since a search by name passes over
  // inactive objects.
  SceneObject& closed = *Scenes::FindObject("Under");
  closed.SetActive(false);
  // As if someone pressed there all the time, and each press counted anew.
  FrameLoop::On(Phase::Input).Subscribe([&] { Global<PressGuard>().NotePress(closed, UiInspect::ScreenCenter(card)); });
  EXPECT_THAT(FailureOf("tap Card#1"), testing::HasSubstr("Card refuses a press for over 1 s"));
  EXPECT_TRUE(taps.empty());
}

TEST_F(PlaytestDriverTest, TheWorldGoesOnAcrossARestart) {
  std::string pauses;
  FrameLoop::OnAppPause().Subscribe([&](bool paused) { pauses += paused ? "away " : "back"; });
  // Skipping time sends the game away and back, as a player's absence would. The hour goes to the
  // calendar, not to the game's own running time, which stays below a second.
  Play("offline on \n skip-time 3600");
  EXPECT_EQ(pauses, "away back");
  EXPECT_LT(Clock::Time(), 1);

  Device::Quit();
  EXPECT_THAT(FailureOf("wait 1"), testing::HasSubstr("the game has quit"));
  Play("restart 60");
  // The skipped 3600 s and the 60 s of the restart add up to 3660. Being offline also outlasts the
  // restart.
  EXPECT_NEAR(double(Clock::UtcTicks() - kStartTicks) / Clock::kTicksPerSecond, 3660, 1);
  EXPECT_FALSE(Network::IsReachable());
}

TEST_F(PlaytestTest, APlayersOwnSaveGoesOnFromItsDate) {
  using namespace std::chrono;
  engine.reset();  // A game that has run here would leave its date.
  const std::filesystem::path save = dataFolder / SaveSettings().path;
  Files::WriteAtomically(save, "{}");
  // The file clock may count from another epoch than the system clock, so the date is converted
  // before it is set.
  std::filesystem::last_write_time(save, file_clock::from_sys(sys_seconds(sys_days(year(2027) / March / 5))));
  Start([](const LaunchOptions&) {});
  EXPECT_EQ(DateTime::UtcNow().Date(), DateTime::Utc(2027, 3, 5));
}

TEST_F(PlaytestTest, OneThatWasKilledGoesOnFromItsOwnDate) {
  engine.reset();
  Start([](const LaunchOptions&) {});
  const DateTime begun = DateTime::UtcNow();
  // This save gets the real time of the machine as its write time. The restarted game must prefer
  // the date it had reached itself, or it would jump to today.
  Files::WriteAtomically(dataFolder / SaveSettings().path, "{}");
  engine.reset();
  playtest->Restart();
  EXPECT_EQ(DateTime::UtcNow().Date(), begun.Date());
}

TEST_F(PlaytestDriverTest, TwoThumbsWorkTheOnScreenControls) {
  const Ref<OnScreenStick> stick = Scenes::FindComponent<OnScreenStick>();
  const Vec2 home = stick->base->ScreenRect().Center();
  const Vec2 offBase = home + Vec2(100, 0);
  // Each mode has the value on landing 100 right of the base's centre, then the one after sliding
  // 60 left, to 40 right of it. MoveToTouch brings the base under the thumb, so the slide reads as
  // left. Fixed reads right both times. PanInside waits until the thumb is over the base, and
  // StartInside ignores a touch that began outside it.
  const std::map<StickStartMode, std::pair<Vec2, Vec2>> landingThenSlidingLeft = {
      {StickStartMode::MoveToTouch, {{0, 0}, {-1, 0}}},
      {StickStartMode::Fixed, {{1, 0}, {1, 0}}},
      {StickStartMode::PanInside, {{0, 0}, {1, 0}}},
      {StickStartMode::StartInside, {{0, 0}, {0, 0}}}};
  // The second finger rests on Fire and is never lifted, so the button must stay held while the
  // other finger comes and goes.
  InputFeed::PointerDown(1, {1270, 710});
  for (const auto& [mode, expected] : landingThenSlidingLeft) {
    stick->startMode = mode;
    InputFeed::PointerDown(0, offBase);
    Step();
    EXPECT_LT(glm::distance(Input::Value(Stick::Left), expected.first), 0.01f) << EnumName(mode);
    InputFeed::PointerMove(0, offBase - Vec2(60, 0));
    Step();
    EXPECT_LT(glm::distance(Input::Value(Stick::Left), expected.second), 0.01f) << EnumName(mode);
    InputFeed::PointerUp(0, offBase);
    Step();
    EXPECT_EQ(Input::Value(Stick::Left), Vec2(0));
    // The base has to be back home, because the next mode measures its touch from there.
    EXPECT_LT(glm::distance(stick->base->ScreenRect().Center(), home), 0.01f);
  }
  EXPECT_TRUE(Input::IsHeld(Control::ButtonWest));
  // Switching the control off must release it, even with the finger still down.
  Scenes::FindObject("Fire")->SetActive(false);
  Step();
  EXPECT_FALSE(Input::IsHeld(Control::ButtonWest));
}

TEST_F(PlaytestDriverTest, AFloatingStickFollowsTheThumbAndLeavesItRoomAtTheEdge) {
  const Ref<OnScreenStick> stick = Scenes::FindComponent<OnScreenStick>();
  // This puts the left edge of the stick's area at the left edge of the screen, so x in the slides
  // below counts from there.
  stick->GetTransform().Translate(Vec3(-stick->GetRectTransform().ScreenRect().x, 0, 0));
  const auto slide = [this](std::vector<float> places) {
    InputFeed::PointerDown(0, {places.front(), 150});
    for (const float x : places) {
      InputFeed::PointerMove(0, {x, 150});
      Step();
    }
    const float tilt = Input::Value(Stick::Left).x;
    InputFeed::PointerUp(0, {places.back(), 150});
    Step();
    return tilt;
  };
  EXPECT_FLOAT_EQ(slide({50, 200}), 1);
  // At 110 the thumb is still right of where it landed, at 50, yet it reads as left: the base has
  // followed it to 200, so turning back takes effect at once.
  EXPECT_FLOAT_EQ(slide({50, 200, 110}), -1);
  EXPECT_FLOAT_EQ(slide({20}), 0);
  // Landing at 20 leaves just 20 of travel to the screen's edge, and that must be enough for a
  // full tilt.
  EXPECT_FLOAT_EQ(slide({20, 0}), -1);

  InputFeed::PointerDown(0, {200, 150});
  Step();
  InputFeed::PointerMove(0, {300, 220});
  Step();
  EXPECT_EQ(Input::Value(Stick::Left), Vec2(1, 0));  // a thumb that slants
  InputFeed::PointerUp(0, {300, 220});
  Step();
}

using PlaytestProgramTest = EngineTest;

TEST_F(PlaytestProgramTest, ALoggedErrorFailsTheRunUnlessItIsAllowed) {
  engine.reset();
  // The program takes its arguments as writable char pointers, so both are kept in strings that
  // outlive the call. Its launch function logs an error, whatever the script says.
  const auto exitCodeOf = [&](std::string_view script) {
    std::string program = "playtest";
    std::string path = dataFolder / "script";
    Files::WriteAtomically(path, script);
    std::array arguments = {program.data(), path.data()};
    return RunPlaytestProgram(2, arguments.data(), [](const LaunchOptions&) { Log::Error("a bad start"); });
  };
  EXPECT_EQ(exitCodeOf("wait 1"), EXIT_FAILURE);
  // An empty script fails too, so the error counts even when no command runs.
  EXPECT_EQ(exitCodeOf(""), EXIT_FAILURE);
  // Part of the message is enough to allow it.
  EXPECT_EQ(exitCodeOf("allow-error bad start \n wait 1"), EXIT_SUCCESS);
}

}  // namespace
