/*
 * Runs animator graphs, given as a clip name, a list of transitions or an object, on the stick
 * figure and checks what plays when. Start puts the graph into the unit's template, After advances
 * by frames and names the playing clip, and Heard returns starts, events and ends in order. Frames
 * last 0.05 s, so frame counts can be worked out from the clip lengths in the fixture.
 */
#include "platform/animation/animator.h"

#include "figure_fixture.h"
#include "platform/animation/animation_methods.h"

namespace {

struct TestCurtain : Component {
  void OnTestCurtainOpened() { ++openings; }
  int openings = 0;
};
// The registrations let the template create the component by its name and a graph state call the
// method by its name.
REGISTER_COMPONENT(TestCurtain)
REGISTER_ANIMATION_METHOD(TestCurtain, OnTestCurtainOpened)

/// Renames the animator's object after the states that it has seen.
struct TestStateDiary : StateBehaviour {
  void OnStateEnter(Animator& animator, const AnimatorState& state, int layerIndex) override {
    animator.Owner().name = seen += fmt::format("{}{} ", state.name, layerIndex);
  }
  std::string seen;
};
REGISTER_TYPE(TestStateDiary)

class AnimatorTest : public FigureTest {
 protected:
  void Start(std::string_view graph) {
    // The graph goes in as raw JSON, so a plain clip or asset name has to bring its own quotes.
    figure = &Spawn(fmt::format(R"({{"Animator": {{"controller": {}}}, "TestCurtain": {{}}}})", graph));
    animator = unit->GetComponent<Animator>();
  }
  std::string After(int frames) {
    Step(frames);
    return figure->AnimationName();
  }

  Figure* figure = nullptr;
  Ref<Animator> animator;
};

TEST_F(AnimatorTest, AOneClipGraphPlaysAgainEachTimeItIsGiven) {
  Start(R"("hit")");
  Step(20);
  EXPECT_EQ(Heard(), "+hit swing cancel complete -hit");
  animator->SetController(animator->Controller());
  Step(2);
  EXPECT_TRUE(animator->Play("hit"));
  // The rig has an idle clip, but this graph holds no state of that name.
  EXPECT_FALSE(animator->Play("idle"));
  EXPECT_EQ(Heard(), "+hit swing +hit");
}

TEST_F(AnimatorTest, FollowsFlagsNumbersAndClipEnds) {
  Start(R"(["idle -> walk: Speed > 0.5, !Rooted", "idle, walk -> wave -> hit -> idle: Attack"])");
  animator->SetFloat("Speed", 1);
  EXPECT_EQ(After(1), "walk");
  EXPECT_EQ(Heard(), "+walk") << "states that are only passed through do not play";

  figure->timeScale = 0.5f;
  animator->SetBool(Animator::StringToHash("Attack"), true);
  // At half speed the wave of 0.5 s takes 20 frames, so it still plays after 19 and hit has begun
  // after 22.
  EXPECT_EQ(After(19), "wave");
  EXPECT_EQ(After(3), "hit");
  animator->SetBool("Attack", false);
  // Speed is still 1, so it is Rooted that keeps the graph in idle instead of going on to walk.
  animator->SetBool("Rooted", true);
  EXPECT_EQ(After(18), "idle");
  EXPECT_TRUE(animator->HasParameter("Rooted"));
  EXPECT_FALSE(animator->HasParameter("Jump"));
}

TEST_F(AnimatorTest, ATriggerRestartsFromAnyStateOnceAndAFlagDoesNot) {
  Start(R"(["idle", "* -> wave: Wave", "* -> walk: Walk", "walk -> idle: !Walk"])");
  animator->SetTrigger("Wave");
  Step(3);
  animator->SetTrigger("Wave");
  Step(3);
  animator->SetBool("Walk", true);
  Step(3);
  EXPECT_EQ(Heard(), "+wave +wave +walk");

  unit->SetActive(false);
  unit->SetActive(true);
  EXPECT_EQ(After(1), "idle") << "a pooled unit forgets its parameters";
}

TEST_F(AnimatorTest, LayersPlayOnTheirOwnTracksAndBehavioursAreNotShared) {
  Global<AssetStore>().Add("animators/test.json", R"({"entry": "walk", "layers": [{
      "transitions": "calm -> wave -> calm: Wave", "states": {"wave": {"behaviours": [{"type": "TestStateDiary"}]}}}]})");
  for (int owner = 0; owner < 2; ++owner) {
    Start(R"("animators/test")");
    animator->SetTrigger("Wave");
    EXPECT_EQ(After(2), "walk");
    EXPECT_EQ(figure->GetCurrent(1)->clip.name, "wave");
    // A behaviour shared with the first owner would have written wave1 twice in the second round.
    EXPECT_EQ(unit->name, "wave1 ");
    Step(15);
    // The rig has no clip called calm, so the track is empty once wave has ended.
    EXPECT_EQ(figure->GetCurrent(1), nullptr);
  }
}

TEST_F(AnimatorTest, AStateOfItsOwnMovesObjectsAndCallsMethodsAtTheAnimatorsSpeed) {
  Start(R"({"transitions": "open -> idle", "states": {"open": {
      "moves": {"scale": [[0, 0], [1, 2, "Linear"]]}, "calls": {"OnTestCurtainOpened": 1}}}})");
  animator->speed = 2;
  // At speed 2 five frames cover 0.5 s of the state, halfway from scale 0 to 2; twelve cover 1.2
  // s, past its end at 1.
  Step(5);
  EXPECT_NEAR(unit->GetTransform().LocalScale().x, 1, 1e-4);
  EXPECT_EQ(After(7), "idle");
  EXPECT_EQ(unit->GetTransform().LocalScale().x, 2);
  EXPECT_EQ(unit->GetComponent<TestCurtain>()->openings, 1);
}

TEST_F(AnimatorTest, TheHerosGraphsTakeAJumpThroughToItsLanding) {
  Start(R"("animators/hero_jump")");
  figure->SetRig(Assets::Load<Rig>("rigs/hero_sword"));
  animator->updateMode = AnimatorUpdateMode::Physics;
  animator->SetTrigger("IsGroundedJumping");
  Step(12);
  animator->SetController(AnimatorController::Parse("animators/hero_move"));
  Step(8);
  animator->SetFloat("PlanarSpeed", 20);
  Step();
  animator->SetBool("Grounded", false);
  Step();
  // Only the order of the starts is compared; events and ends are removed.
  std::erase_if(heard, [](const std::string& line) { return !line.starts_with('+'); });
  EXPECT_EQ(Heard(), "+jump_start +jump_middle +jump_end +idle +move +jump_middle");
}

}  // namespace
