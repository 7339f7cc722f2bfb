/*
 * Plays single moves of enemies 3012 and 3016 against a hero and checks where each move ends, how
 * often it hurts and what outlasts it. A test names a turn and the action that belongs to it, then
 * steps the battle until that action changes, a position is reached or the daggers have come or
 * gone. The damage events, the blackboard turn, the gravity flag and the count of live daggers are
 * the evidence.
 */
#include "ai/abilities/fall.h"
#include "ai/bosses/boss_3012/boss_3012_skills.h"
#include "ai/enemies/boss_moves.h"

namespace {

/// Vainglass and his double.
class MirrorMoves : public BossMoves {
 protected:
  static size_t Daggers() { return Scenes::FindComponents<Enemy3012DraggerProjectile>().size(); }
  static bool HasWeight(const Ref<BaseEnemy>& boss) { return boss->brain->GetComponent<Fall>()->EnableGravity; }
};

TEST_F(MirrorMoves, ADashEndsTenPastTheHeroAndItsCutHurtsOnceHoweverOftenItOpens) {
  const auto& hits = Listen<Damage>();
  // The first pair comes again at the end, so the dash from the right is also played after two
  // bosses have gone back to the pool.
  for (const auto& [from, end] : {std::pair(12, -10), {-15, 10}, {12, -10}}) {
    hero->characterActor->Teleport(Vec3(0));
    const auto boss = Begin("3012", 7, "AIDashingAction", from);
    // The list of hits grows over all rounds, so each round compares it with its own starting
    // size.
    const size_t before = hits.size();
    TimeUntil([&] { return Doing(boss) != "AIDashingAction"; });
    EXPECT_NEAR(X(boss), end, 0.5);
    EXPECT_EQ(hits.size(), before + 1);
    PoolManager::Despawn(Ref(&boss->Owner()));
  }
}

TEST_F(MirrorMoves, ALeapLeavesHimInTheAirUntilAVolleyBringsHimDown) {
  const auto boss = Begin("3012", 2, "AIJumpingAction", 25);
  TimeUntil([&] { return Turn(boss) == 3 && Doing(boss) == "AIThrowingDraggerAction"; });
  // He started at 25 and now hangs at 10, thirty up, with gravity off; nothing but the volley may
  // bring him down.
  EXPECT_NEAR(X(boss), 10, 0.5);
  EXPECT_NEAR(boss->characterActor->Position().y, 30, 0.5);
  EXPECT_FALSE(HasWeight(boss));
  TimeUntil([&] { return Daggers() == 3; });
  TimeUntil([&] { return boss->characterActor->IsGrounded(); });
  EXPECT_TRUE(HasWeight(boss));

  // With the hero only five away the second leap has no distance to cover, so x must stay within
  // 0.1.
  hero->characterActor->Teleport(boss->characterActor->Position() + Vec3(5, 0, 0));
  const float before = X(boss);
  boss->brain->ForceDoNothing();
  boss->blackBoard->SetBool(GameWorldIds::CooldownActive, false);
  boss->brain.As<EnemyBrain>()->SetBlackBoardAction(2);
  TimeUntil([&] { return boss->characterActor->Position().y > 29; });
  EXPECT_NEAR(X(boss), before, 0.1) << "straight up from beside the hero";
}

TEST_F(MirrorMoves, WithoutAHeroALeapWaitsForOne) {
  const auto boss = Begin("3012", 2, "AIJumpingAction", 25);
  hero->Owner().DestroyNow();
  Run(3);
  EXPECT_EQ(Turn(boss), 2);
  EXPECT_NEAR(boss->characterActor->Position().y, 0, 0.1);
}

TEST_F(MirrorMoves, WithoutAHeroATeleportWaitsForOneAndNothingHurtsHim) {
  const auto boss = Begin("3012", 0, "AITeleportDistanceTargetAction", 25);
  hero->Owner().DestroyNow();
  // Three seconds pass without a target; the turn must stay 0, and he stays immune for as long as
  // he waits.
  Run(3);
  EXPECT_EQ(Turn(boss), 0);
  EXPECT_TRUE(boss->vitals->takeNoDamage);
}

TEST_F(MirrorMoves, ASlamEndsWithHimTurnedToTheHero) {
  const auto boss = Begin("3012", 6, "AISlamingAction", 12);
  Run(0.1);
  // The hero moves after the slam has begun, so the final facing has to come from where he stands
  // at its end.
  hero->characterActor->Teleport(Vec3(20, 0, 0));
  TimeUntil([&] { return Doing(boss) != "AISlamingAction"; });
  EXPECT_TRUE(boss->characterActor->IsFacingRight());
}

TEST_F(MirrorMoves, ADaggerFliesOnAfterItsThrowersDeath) {
  const auto boss = SpawnEnemy(0, "3012");
  // With the brain off, the one dagger counted below is the one thrown by hand.
  boss->brain->SetEnabled(false);
  Run(1);
  Await(boss->GetComponentInChildren<Enemy3012ThrowDragger>()->ThrowDragger(30, {}));
  Kill(hero, boss);
  EXPECT_TRUE(boss->vitals->IsDead);
  EXPECT_EQ(Daggers(), 1u);
  TimeUntil([] { return Daggers() == 0; });
}

TEST_F(MirrorMoves, TheDoublesFanFliesBackFromTheEndOfHisDash) {
  const auto boss = Begin("3016", 7, "AI3016DashingAction", 12);
  TimeUntil([&] { return Daggers() == 5; });
  Run(0.1);
  for (const auto& blade : Scenes::FindComponents<Enemy3012DraggerProjectile>()) {
    // The dash began at 12 and went past the hero towards lower x, so he is now on the side of
    // greater x.
    EXPECT_GT(blade->GetTransform().Position().x, X(boss)) << "towards the hero, whom he has passed";
    EXPECT_GE(blade->GetTransform().Position().y, boss->MidPosition().y - 0.01f);
  }
}

}  // namespace
