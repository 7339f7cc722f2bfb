/*
 * Follows key presses from the input feed through the device handler and the brain to the actions
 * that physics steps read. Frames and physics steps don't coincide, so the tests look at presses
 * shorter than a step, at how long a press lasts, and at input that is switched off or lacks an
 * action. The handler must be assigned to the brain before the first step, which Spawn takes care
 * of.
 */
#include "movement/input/character_brain.h"

#include "movement/input/device_input_handler.h"
#include "platform/assets/asset_store.h"
#include "platform/core/global.h"
#include "platform/input/input.h"
#include "support/engine_test.h"

namespace {

/// Counts the physics steps that see a press of jump.
class PressCounter : public Component {
 public:
  void OnPhysicsStep() override { presses += GetComponent<CharacterBrain>()->characterActions.jump.Started; }
  int presses = 0;
};

class CharacterBrainTest : public EngineTest {
 protected:
  void Spawn() {
    handler = Make<DeviceInputHandler>();
    brain = handler->Owner().AddComponent<CharacterBrain>();
    brain->inputHandler = handler;
    Step();
  }

  Ref<DeviceInputHandler> handler;
  Ref<CharacterBrain> brain;
};

TEST_F(CharacterBrainTest, EachTapShorterThanAPhysicsStepIsSeenOnce) {
  // A tap is down for 2 frames, or 4 milliseconds, while a physics step takes 20, so most taps
  // begin and end between two steps. The 31 frames after it leave time for at least three steps,
  // in which the press must not be counted again.
  frameSeconds = 1.0 / 500;
  Spawn();
  const Ref<PressCounter> counter = brain->Owner().AddComponent<PressCounter>();
  for (int tap = 0; tap < 10; ++tap) {
    InputFeed::Press(Control::Space);
    Step(2);
    InputFeed::Release(Control::Space);
    Step(31);
  }
  EXPECT_EQ(counter->presses, 10);
}

TEST_F(CharacterBrainTest, TimesAPressAndSeesItEndWhenTheInputIsSwitchedOff) {
  Spawn();
  const CharacterActions& actions = brain->characterActions;
  // Before any press the elapsed time is infinite, so a check for a recent press can't succeed by
  // accident.
  EXPECT_TRUE(std::isinf(actions.jump.StartedElapsedTime));
  // This one key drives both jump and movement.
  InputFeed::Press(Control::W);
  Run(0.5);
  EXPECT_TRUE(actions.movement.Up() && !actions.movement.Detected());
  EXPECT_NEAR(actions.jump.StartedElapsedTime, 0.5, 0.04);

  // Switching the input off counts as a release although the key is still held, and the length of
  // the press is kept.
  handler->SetActiveInputActions(false);
  Step(3);
  EXPECT_FALSE(actions.jump.value || actions.movement.Up());
  EXPECT_NEAR(actions.jump.LastActiveTime, 0.5, 0.02);
}

TEST_F(CharacterBrainTest, AButtonThatIsDownAsTheInputComesOnAgainIsNoPress) {
  Spawn();
  const Ref<PressCounter> counter = brain->Owner().AddComponent<PressCounter>();
  handler->SetActiveInputActions(false);
  // Goes down while the input is off and is still held when it comes on again, which must not look
  // like a fresh press.
  InputFeed::Press(Control::Space);
  Step(3);
  handler->SetActiveInputActions(true);
  Step(3);
  EXPECT_EQ(counter->presses, 0);
  // Released and pressed again with no frame in between; this still has to count as a new press.
  InputFeed::Release(Control::Space);
  InputFeed::Press(Control::Space);
  Step(3);
  EXPECT_GT(counter->presses, 0);
}

TEST_F(CharacterBrainTest, AMissingActionIsReleasedAndWarnedOf) {
  // The shipped collection is read before the asset below takes its place.
  const InputActionCollection shipped;
  EXPECT_TRUE(shipped.characterController.crouch && shipped.UI.Navigate && shipped.UI.TrackedDeviceOrientation);
  Restart();
  // Has to be in the store before Spawn creates the handler. With crouch missing, the held key
  // must read as released and leave a warning.
  Global<AssetStore>().Add("input/CharacterActions.json", R"({"character_controller": {}})");
  InputFeed::Press(Control::Ctrl);
  Spawn();
  EXPECT_FALSE(brain->characterActions.crouch.value);
  EXPECT_GT(CountLogged(LogLevel::Warning, "crouch action not found!"), 0);
}

}  // namespace
