/*
 * Plays the feints, the spin and the flights of enemy 3020 and checks how often he feints and how
 * far he travels. Positions are sampled inside the conditions given to TimeUntil, which keep
 * running extremes while they wait for the action to change, so a brief excess in mid-move is
 * caught as well.
 */
#include "ai/abilities/fall.h"
#include "ai/brains/phased_brain.h"
#include "ai/enemies/boss_moves.h"
#include "platform/animation/figure_renderer.h"

namespace {

/// Jolly Toll.
class TollMoves : public BossMoves {
 protected:
  Ref<BaseEnemy> BeginTurn(int turn, const std::string& action) {
    const Ref<BaseEnemy> toll = SpawnEnemy(15, "3020");
    toll->brain.As<EnemyBrain>()->SetBlackBoardAction(turn);
    TimeUntil([&] { return Doing(toll) == action; });
    return toll;
  }
};

TEST_F(TollMoves, HeNeverFeintsMoreThanTwiceInARow) {
  const auto toll = SpawnEnemy(15, "3020");
  const auto script = toll->brain.As<EnemyBrainVer2>();
  // Each entry counts the feints before one real drop, and the last is still open: feint, feint,
  // drop, feint gives {2, 1}.
  std::vector<int> feints{0};
  toll->brain->OnCurrentActionChanged.Subscribe([&](Ref<ActionBase> before, Ref<ActionBase>) {
    // Looks at the action that has just ended; changes from nothing or from another action say
    // nothing about a drop.
    if (!before || TypeNameOf(*before) != "AI3020Dash") return;
    // A real drop has given back his weight.
    const bool isReal = toll->brain->GetComponent<Fall>()->EnableGravity;
    if (isReal) feints.push_back(0);
    if (!isReal) ++feints.back();
  });
  for (int drops = 0; drops < 12; ++drops) {
    // Sends the script back so that the group with the dash comes next again, instead of playing
    // the whole fight round.
    script->phaseConfigs[0].SetCurrentGroup(1);
    script->GoNextActionGroup();
    // The old size is copied into the condition; only a real drop makes the list longer, so feints
    // prolong the wait.
    TimeUntil([&, before = feints.size()] { return feints.size() > before; });
    EXPECT_NEAR(toll->characterActor->Position().y, 0, 0.1);
  }
  // Equality also demands that two feints in a row do occur within the twelve drops.
  EXPECT_EQ(*std::ranges::max_element(feints), 2) << testing::PrintToString(feints);
}

TEST_F(TollMoves, HisSpinFollowsTheHeroAndThenRisesUnderTheCeiling) {
  const auto toll = BeginTurn(6, "AI3020Strike");
  float passed = 0, top = 0;
  const auto watch = [&] {
    const Vec3 here = toll->characterActor->Position();
    // Only places on the floor count, so drifting while he rises cannot pass for having followed
    // the hero.
    if (here.y < 0.1f) passed = std::min(passed, here.x);
    top = std::max(top, here.y);
    return Doing(toll) != "AI3020Strike";
  };
  TimeUntil(watch);
  EXPECT_LT(passed, -1) << "past the hero";
  EXPECT_NEAR(top, 28 - 13, 0.7);
  TimeUntil([&] { return toll->characterActor->IsGrounded(); });
  TimeUntil([&] { return toll->skeletonAnimation->figure.AnimationName() == "attack_3_3"; }, 0.1);
}

TEST_F(TollMoves, HisFlightsEndAtTheWallsAndNotInThem) {
  for (int flights = 0; flights < 8; ++flights) {
    const auto toll = BeginTurn(3, "AI3020Dash");
    float furthest = 0, top = 0;
    TimeUntil([&] {
      const Vec3 here = toll->characterActor->Position();
      furthest = std::max(furthest, std::abs(here.x));
      top = std::max(top, here.y);
      return Doing(toll) != "AI3020Dash";
    });
    // The walls are at 40 and his position is the middle of his body, so half his width is taken
    // off: a body 6 wide may reach 37.
    EXPECT_LE(furthest, 40.01f - toll->characterActor->DefaultBodySize().x / 2);
    EXPECT_LE(top, 28.01f - toll->characterActor->DefaultBodySize().y);
  }
}

}  // namespace
