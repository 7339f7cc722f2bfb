/*
 * Runs the animation handlers on a small test figure and steps time by hand to see which clip
 * plays and what is reported when. The combo test collects the handler's signals in one string, so
 * their order is checked as well as their number. The other tests read the figure's current
 * animation after short steps of time.
 */
#include "../../platform/animation/figure_fixture.h"
#include "movement/animation/combo_animation_handlers.h"
#include "movement/animation/skeleton_animation_handler.h"

namespace {

// Builds the values from bare numbers, as stored data would, so a reordered or inserted name would
// break this. 36 is the last one with a name.
TEST(AnimationType, KeepsItsStoredNumbers) {
  EXPECT_EQ(AnimationNameExtension::GetString(AnimationType{24}), "active_skill");
  EXPECT_EQ(AnimationNameExtension::GetString(AnimationType{36}), "attack_0_4");
  EXPECT_THROW(AnimationNameExtension::GetString(AnimationType{37}), std::out_of_range);
}

using AnimationHandlerTest = FigureTest;

TEST_F(AnimationHandlerTest, AComboReportsItsStepsWhileEnabledAndSwitchesToItsVariant) {
  Spawn(R"({"VariantGroundAnimationHandler": {
    "cancelAnimationEventName": "cancel", "lockAnimationEventName": "Swing",
    "attackAnimationData": {"statesAndAnimations": [{"animation": "wave"}, {"animation": "hit"}]},
    "attackAnimationDataVariant": {"statesAndAnimations": [{"animation": "walk"}]}}})");
  GroundAnimationHandler& handler = *unit->GetComponent<GroundAnimationHandler>();
  std::string told;
  handler.OnPlayNextAnimation.Subscribe([&](int step) { told += fmt::format("next{} ", step); });
  handler.OnLockAction.Subscribe([&] { told += "lock "; });
  handler.OnMoveCombo.Subscribe([&] { told += "move "; });
  handler.OnCompleteAction.Subscribe([&] { told += "complete "; });
  handler.OnChangePresetAnimation.Subscribe([&] { told += "preset "; });

  handler.PlayAnimation(1);
  Run(0.5);
  // std::exchange returns the log and empties it, so each check sees only what was told since the
  // one before.
  EXPECT_EQ(std::exchange(told, {}), "next1 move complete ");
  handler.PlayAnimation(1);
  // Switches before any time has passed. The log has no next1, so a step is not reported within
  // PlayAnimation() itself, and the switch comes first.
  handler.Switch();
  Run(0.5);
  EXPECT_EQ(std::exchange(told, {}), "preset next-1 move complete ");
  // The variant has a single state, index 0, so step 1 does not exist there and must be reported
  // as an error.
  ExpectError("combo step");
  handler.PlayAnimation(1);

  handler.Switch();
  // Switching back is still announced, but once disabled the handler reports nothing more for the
  // step played.
  handler.SetEnabled(false);
  handler.PlayAnimation(1);
  Run(0.5);
  EXPECT_EQ(told, "preset ");
}

TEST_F(AnimationHandlerTest, StatesPlayThroughTheirTransitionsAndAOneShotReturns) {
  Figure& figure = Spawn(R"({"SkeletonAnimationHandler": {
    "transitionAnimationData": {"transitions": [["walk", "idle", "wave"]]}}})");
  SkeletonAnimationHandler& handler = *unit->GetComponent<SkeletonAnimationHandler>();
  handler.PlayAnimation("walk");
  // An unknown state must leave walk as the current one. Otherwise the next call would not find
  // the transition from walk to idle, which plays wave in between.
  handler.PlayAnimation("no_such_state");
  handler.PlayAnimationForState("idle", 0);
  EXPECT_EQ(figure.AnimationName(), "wave");
  Run(0.6);
  EXPECT_EQ(figure.AnimationName(), "idle");
  handler.PlayOneShot(*figure.FindClip("hit"), 0);
  Run(0.6);
  EXPECT_EQ(figure.AnimationName(), "idle");
  // The figure is back in idle, but LastAnimation keeps the one-shot's name.
  EXPECT_EQ(handler.LastAnimation, "hit");
}

TEST_F(AnimationHandlerTest, ASequenceWaitsAnewEachTimeItIsEnabled) {
  Figure& figure =
      Spawn(R"({"SpineAnimationSequencer": {"delayStart": 1, "Tracker": [[9, "wave"], [0.2, "walk", true]]}})");
  Run(0.5);
  // Half a second of the delay has passed. If it were kept, 0.5 + 0.9 would exceed 1 and wave
  // would already play at the next check.
  unit->SetActive(false);
  unit->SetActive(true);
  Run(0.9);
  EXPECT_EQ(figure.AnimationName(), "");
  Run(0.2);
  EXPECT_EQ(figure.AnimationName(), "wave");
  // The walk entry's 0.2 counts from the start of wave, which begins at 1.0, so walk is due at 1.2
  // and playing at 1.35. The 9 of the first entry does not hold wave back.
  Run(0.25);
  EXPECT_EQ(figure.AnimationName(), "walk");
}

}  // namespace
