/*
 * Checks that the actions loaded from an asset turn keys, sticks and buttons into one vector and
 * into press and release events. InputFeed takes the raw input, Step publishes it, and the actions
 * are read afterwards.
 */
#include "platform/input/input_action.h"

#include "platform/input/input.h"
#include "support/engine_test.h"

namespace {

class InputActionTest : public EngineTest {
 protected:
  void SetUp() override { actions.Enable(); }

  InputActionSet actions = InputActionSet::Load("input/CharacterActions");
  // Refers into the set above, so the set has to be declared first.
  InputAction& move = *actions.FindAction("move");
  InputAction& jump = *actions.FindAction("character_controller/jump");
};

TEST_F(InputActionTest, KeysAndSticksMakeOneVector) {
  InputFeed::Press(Control::A);
  InputFeed::Press(Control::LeftArrow);
  InputFeed::Press(Control::D);
  InputFeed::SetVirtualStick(Stick::Left, {0.4f, 0});
  Step();
  // A and the left arrow count as one, and D cancels them, which leaves the stick.
  EXPECT_EQ(move.ReadVector(), Vec2(0.4f, 0));

  InputFeed::Release(Control::D);
  InputFeed::Press(Control::W);
  Step();
  // The stick is not added to the keys, which would give -1 + 0.4 = -0.6; the stronger of the two
  // wins.
  EXPECT_EQ(move.ReadVector(), Vec2(-1, 1));
  EXPECT_TRUE(jump.IsPressed());

  actions.Disable();
  EXPECT_EQ(move.ReadVector(), Vec2(0));
  EXPECT_FALSE(jump.IsPressed());
}

TEST_F(InputActionTest, RaisesOnePressAndNoneForAKeyThatWasAlreadyDown) {
  std::string events;
  jump.pressed.Subscribe([&] { events += 'P'; });
  jump.released.Subscribe([&] { events += 'R'; });
  InputFeed::Press(Control::Space);
  Step(2);
  // A second control for an action that is already pressed raises nothing.
  InputFeed::Press(Control::ButtonSouth);
  Step();
  // Disabling raises the release. Space is still down when the action is enabled again, but that
  // is not a new press.
  jump.Disable();
  jump.Enable();
  Step();
  EXPECT_EQ(events, "PR");
}

TEST_F(InputActionTest, UnknownNames) {
  EXPECT_EQ(actions.FindAction("fly"), nullptr);
  EXPECT_THROW(jump.Bind("<Gamepad>/space"), std::invalid_argument);
}

}  // namespace
