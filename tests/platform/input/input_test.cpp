/*
 * Checks how raw input is divided into frames. InputFeed accepts any number of changes between two
 * frames, and Step publishes them, holding back what would hide an earlier change of the same
 * control or pointer until a later frame. Input then shows the state of the current frame.
 */
#include "platform/input/input.h"

#include "support/engine_test.h"

namespace {

using InputTest = EngineTest;

TEST_F(InputTest, PressesShorterThanAFrameAreEachSeen) {
  // Four changes of one key take four frames, one each, and the fifth frame is quiet.
  for (int i = 0; i < 2; ++i) {
    InputFeed::Press(Control::Space);
    InputFeed::Release(Control::Space);
  }
  std::string seen;
  for (int i = 0; i < 5; ++i) {
    Step();
    seen += Input::WasPressed(Control::Space) ? 'P' : Input::WasReleased(Control::Space) ? 'R' : '.';
  }
  EXPECT_EQ(seen, "PRPR.");
}

TEST_F(InputTest, AQuickTapBeginsWhereItLandedWhileAnotherFingerGoesOn) {
  std::vector<Vec2> downs;
  Input::FingerDown().Subscribe([&](Vec2 position) { downs.push_back(position); });
  InputFeed::PointerDown(1, {10, 10});
  Step();
  InputFeed::PointerDown(Pointer::kMouse, {50, 60});
  // The release waits for the next frame, so the tap is first seen as Began and then as Ended at
  // its new place.
  InputFeed::PointerUp(Pointer::kMouse, {55, 60});
  InputFeed::PointerMove(1, {12, 10});
  InputFeed::PointerMove(1, {15, 10});
  Step();
  ASSERT_EQ(Input::Pointers().size(), 2);
  // Both moves fall into one frame and add up, from 10 to 15.
  EXPECT_EQ(Input::Pointers()[0].delta, Vec2(5, 0));
  EXPECT_EQ(Input::Pointers()[1].phase, PointerPhase::Began);
  Step();
  EXPECT_EQ(Input::Pointers()[1].phase, PointerPhase::Ended);
  EXPECT_EQ(Input::Pointers()[1].position, Vec2(55, 60));
  // A mouse with no button down moves MousePosition but is not listed as a pointer.
  InputFeed::PointerMove(Pointer::kMouse, {70, 70});
  Step();
  EXPECT_EQ(Input::Pointers().size(), 1);
  EXPECT_EQ(Input::MousePosition(), Vec2(70, 70));
  EXPECT_EQ(downs, (std::vector<Vec2>{{10, 10}, {50, 60}}));
}

TEST_F(InputTest, LosingTheFocusLetsGoOfEverything) {
  InputFeed::Press(Control::D);
  InputFeed::PointerDown(0, {5, 5});
  Step();
  InputFeed::ReleaseAll();
  Step();
  EXPECT_FALSE(Input::IsHeld(Control::D));
  EXPECT_EQ(Input::Pointers()[0].phase, PointerPhase::Cancelled);
}

TEST_F(InputTest, AnOnScreenButtonActsInTheFrameOfItsTouchAndLeavesTheRealOneAlone) {
  // FingerDown is raised within Step, and a button set by its listener must still count as pressed
  // in that same frame.
  Input::FingerDown().Subscribe([] { InputFeed::SetVirtualButton(Control::ButtonSouth, true); });
  InputFeed::PointerDown(0, {5, 5});
  Step();
  EXPECT_TRUE(Input::WasPressed(Control::ButtonSouth));
  InputFeed::Press(Control::ButtonSouth);
  // The real button went down in this frame too, so letting go of the virtual one must not release
  // the control.
  InputFeed::SetVirtualButton(Control::ButtonSouth, false);
  Step();
  EXPECT_TRUE(Input::IsHeld(Control::ButtonSouth));
}

TEST_F(InputTest, TypingDoesNotSteerTheGame) {
  Input::SetTextEntry(true);
  InputFeed::Press(Control::W);
  // Text entry swallows letters but must let Escape through, so that a player can still get out.
  InputFeed::Press(Control::Escape);
  Step();
  EXPECT_FALSE(Input::IsHeld(Control::W));
  EXPECT_TRUE(Input::IsHeld(Control::Escape));
}

}  // namespace
