/*
 * Drives enemy 3021 through chosen turns and checks her decree with its two soldiers, the change
 * to her second phase, her spears and her rising pieces. A test writes a turn to the blackboard
 * and then watches who is on the field, which turn follows and which skin she wears; turn 9 and
 * the cracked skin mark the second phase. She comes from a pool, so the tests also look at whether
 * one life leaves traces in the next.
 */
#include "ai/bosses/boss_3021/boss_3021_summon.h"
#include "ai/enemies/boss_moves.h"
#include "ai/enemies/enemy_2106_kit.h"
#include "movement/physics/collider_component.h"
#include "platform/animation/figure_renderer.h"

namespace {

/// The Blank Queen.
class QueenMoves : public BossMoves {
 protected:
  /// She, as she begins the move of that turn.
  Ref<BaseEnemy> BeginTurn(int turn, const std::string& action) {
    // Setting the turn does not start the move by itself; the brain has to take it up, hence the
    // wait for the action.
    const Ref<BaseEnemy> queen = SpawnEnemy(15, "3021");
    queen->brain.As<EnemyBrain>()->SetBlackBoardAction(turn);
    TimeUntil([&] { return Doing(queen) == action; });
    return queen;
  }

  // Returns a filtered copy, so a caller can kill soldiers while looping over it although the list
  // of the living changes.
  std::vector<Ref<BaseEnemy>> Soldiers() const {
    std::vector<Ref<BaseEnemy>> soldiers = units->enemiesLife;
    std::erase_if(soldiers, [](const Ref<BaseEnemy>& enemy) { return enemy->enemyType == EnemyType::Boss; });
    return soldiers;
  }
  static const std::string& SkinOf(const Ref<BaseEnemy>& enemy) {
    return enemy->GetComponentInChildren<FigureRenderer>()->figure.GetSkin().name;
  }
};

TEST_F(QueenMoves, HerDecreeRunsFourTurnsAndNobodyStrikesTwiceInARow) {
  const auto queen = BeginTurn(8, "AI3021SummonAction");
  std::vector<std::string> turns;
  Ref<BaseEnemy> onField;
  // Runs at each check and notes a name only when exactly one of the three is on the field and is
  // not the one noted last. Somebody who struck twice in a row would add one entry instead of two,
  // and the count would miss 4.
  const auto watch = [&] {
    std::vector<Ref<BaseEnemy>> present = units->enemiesLife;
    std::erase_if(present, [](const Ref<BaseEnemy>& enemy) { return enemy->IsOffField(); });
    if (Soldiers().size() == 2 && present.size() == 1 && !(present[0] == onField)) {
      onField = present[0];
      // The name begins with the four digits of the id, so "3021" stands for the queen herself.
      turns.push_back(onField->Owner().name.substr(0, 4));
    }
    return Turn(queen) != 8;
  };
  TimeUntil(watch, 60);
  ASSERT_EQ(turns.size(), 4u) << testing::PrintToString(turns);
  EXPECT_NE(turns[0], "3021");
  Run(0.1);
  EXPECT_TRUE(queen->characterActor->GetColliderComponent().GetCollider().IsActiveAndEnabled());
  TimeUntil([&] { return !queen->IsOffField(); });
  EXPECT_LT(std::abs(X(queen)), 40);
}

TEST_F(QueenMoves, WithoutHerSoldiersSheBeginsHerSecondPhaseAndTheNextLifeHerFirst) {
  const auto queen = BeginTurn(8, "AI3021SummonAction");
  EXPECT_EQ(SkinOf(queen), "blank_queen");
  TimeUntil([&] { return Soldiers().size() == 2 && queen->IsOffField(); });
  // She is off the field at this moment, so the deadly blow must not end her; the decree goes on
  // until the last soldier falls.
  Kill(hero, queen);
  EXPECT_FALSE(queen->vitals->IsDead) << "nobody would see it";
  for (const Ref<BaseEnemy>& soldier : Soldiers()) {
    EXPECT_EQ(Turn(queen), 8);
    Kill(hero, soldier);
  }
  TimeUntil([&] { return Turn(queen) == 9; }, 0.2);
  TimeUntil([&] { return SkinOf(queen) == "blank_queen_cracked"; }, 3);
  EXPECT_FALSE(queen->IsOffField());

  // Now she stands on the field, and the same blow does end her and sends her back to the pool.
  Kill(hero, queen);
  TimeUntil([&] { return !queen->Owner().IsActive(); });
  const auto next = BeginTurn(8, "AI3021SummonAction");
  // Being the same object, she would still wear the cracked skin if her new life did not reset it.
  EXPECT_EQ(next, queen) << "from the pool";
  EXPECT_EQ(SkinOf(next), "blank_queen");
  TimeUntil([&] { return Soldiers().size() == 2; });
}

TEST_F(QueenMoves, HerSecondPhaseFollowsTheNextDecreeIfSheIsHurtBetweenTwo) {
  const auto queen = BeginTurn(8, "AI3021SummonAction");
  TimeUntil([&] { return Turn(queen) != 8; }, 60);
  TimeUntil([&] { return !queen->IsOffField() && Doing(queen) == "AICooldownAction"; });
  // One point above half, so the small blow that follows takes her across the line: with 1000 at
  // most, from 501 to 499 if it lands in full.
  queen->vitals->SetHealth(queen->vitals->GetHealthMax() / 2 + 1);
  Hit(hero, queen, 2);
  ASSERT_LE(queen->vitals->GetHealthPercent(), 0.5f);
  // Being at half health changes nothing by itself here; the phase is expected after one more
  // decree.
  queen->brain.As<EnemyBrain>()->SetBlackBoardAction(8);
  TimeUntil([&] { return Turn(queen) != 8; }, 60);
  EXPECT_EQ(Turn(queen), 9);
}

TEST_F(QueenMoves, AChillInMidChargeOnlyDelaysHerSpears) {
  const auto queen = BeginTurn(7, "AI3021SummonAction");
  Run(0.1);
  // At 0.7 of its speed, a stretch of animation that takes 1 second lasts about 1.43.
  queen->skeletonAnimation->figure.timeScale = 0.7f;
  TimeUntil([&] { return Turn(queen) != 7; }, 10);
}

TEST_F(QueenMoves, HerPiecesRiseAcrossTheRoomOneAfterAnother) {
  const auto queen = SpawnEnemy(38, "3021");
  hero->characterActor->Teleport(Vec3(-2, 0, 0));
  queen->brain.As<EnemyBrain>()->SetBlackBoardAction(4);
  std::set<int> places;
  const auto watch = [&] {
    for (const Ref<SceneObject>& root : Scenes::Roots()) {
      const bool isPiece = root->name.find("_3021") != std::string::npos && root->GetTransform().Find("Piece");
      // Places are collected over time, since the pieces come one by one, and rounded so that a
      // slight offset does not make a second place.
      if (root->IsActive() && isPiece) places.insert(std::lround(root->GetTransform().Position().x));
    }
    return places.size() == 7;
  };
  TimeUntil(watch);
  // Steps of eight, the first one eight from her own place at 38; the fifth, -2, is where the hero
  // stands.
  EXPECT_EQ(places, (std::set{30, 22, 14, 6, -2, -10, -18}));
}

TEST_F(QueenMoves, ASpearWithoutAWallCountsAsArrived) {
  const auto queen = SpawnEnemy(0, "3021");
  queen->brain->SetEnabled(false);
  const auto kit = queen->GetComponent<Enemy3021Summon>();
  // Beyond the walls, and from there away from them.
  hero->characterActor->Teleport(Vec3(-300, 0, 0));
  // Both spears start outside the walls, and the hero is further out on the same side. At a speed
  // of 50 they cover about 100 in the two seconds below, while he is at least 230 away, so
  // reaching him cannot be what counts as arrival.
  Await(kit->StartSummonSpear({.totalProjectile = 2, .spearPositions = {{{-60, 5}, {-70, 5}}}, .projectileSpeed = 50},
                              0, {}));
  EXPECT_FALSE(kit->IsShotAllSpear());
  Await(kit->StartFireSchedule(hero, 0, {}));
  EXPECT_TRUE(RunUntil([&] { return kit->IsShotAllSpear(); }, 2));
}

}  // namespace
