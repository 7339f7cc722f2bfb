/*
 * Plays the hat game of boss 3019 from start to finish and checks his other tricks one by one.
 * PlayUntilTheHunt brings the game to the moment when the hats can be hit and remembers which one
 * bore the mark; Smash then breaks a hat, and the tests watch where the boss returns and how soon
 * his turn ends. The remaining tests call the dash, the teleport, the balls, the cards and the
 * beam directly, without the script.
 */
#include "ai/abilities/bound_helper.h"
#include "ai/bosses/boss_3019/boss_3019_hats.h"
#include "ai/bosses/boss_3019/boss_3019_shots.h"
#include "ai/enemies/boss_moves.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "movement/physics/collider_component.h"
#include "platform/animation/figure_renderer.h"

namespace {

/// Abracadaver.
class ConjurerMoves : public BossMoves {
 protected:
  struct Game {
    Ref<BaseEnemy> boss;
    std::vector<Ref<BaseEnemy>> hats;
    // The hat that bore the mark, or null if no mark was seen in time.
    Ref<BaseEnemy> chosen;
  };

  static size_t Count(const std::string& name) {
    return std::ranges::count_if(Scenes::Roots(), [&](const Ref<SceneObject>& root) {
      // Compares the beginning of the name, so copies with something added after it count too.
      return root->IsActive() && root->name.starts_with(name);
    });
  }

  static std::vector<Ref<BaseEnemy>> Hats() {
    std::vector<Ref<BaseEnemy>> hats;
    for (const auto& vitals : Scenes::FindComponents<Enemy3019HatVitals>())
      hats.push_back(vitals->GetComponent<BaseEnemy>());
    return hats;
  }

  /// Up to the hats' hunt.
  Game PlayUntilTheHunt() {
    Game game{.boss = SpawnEnemy(15, "3019")};
    game.boss->brain.As<EnemyBrain>()->SetBlackBoardAction(40);
    TimeUntil([] { return Hats().size() == 3; });
    for (const Ref<BaseEnemy>& hat : Hats()) Hit(hero, hat, 1);  // in vain, because they only appear
    TimeUntil([&] { return game.boss->IsOffField(); });
    Kill(hero, game.boss);
    EXPECT_FALSE(game.boss->vitals->IsDead) << "nobody would see it";
    game.hats = Hats();
    EXPECT_EQ(game.hats.size(), 3u);
    EXPECT_EQ(units->enemiesLife.size(), 1u) << "each would count as an enemy";
    // The marked hat is remembered now, because the hats change places before the hunt and the
    // test could not tell later which one it was.
    RunUntil(
        [&] {
          for (const Ref<BaseEnemy>& hat : game.hats)
            if (hat->GetTransform().FindDescendant("VFX_3019_HatMark")) game.chosen = hat;
          return static_cast<bool>(game.chosen);
        },
        1);
    for (const Ref<BaseEnemy>& hat : game.hats) {
      EXPECT_FALSE(hat->characterActor->GetColliderComponent().IsEnabled()) << "a blow would end the game";
    }
    const auto canBeHit = [](const Ref<BaseEnemy>& hat) {
      return hat->GetTransform().Find("HealthBar")->Owner().IsActive();
    };
    // A visible health bar is the sign that a hat can be hit, and the hunt starts when all of them
    // show one.
    TimeUntil([&] { return std::ranges::all_of(game.hats, canBeHit); }, 40);
    return game;
  }

  /// How many blows it took.
  int Smash(const Ref<BaseEnemy>& hat) {
    int blows = 0;
    // The limit of 20 ends the loop if the blows do nothing; the short run between them keeps two
    // blows from falling in the same frame.
    for (; !hat->vitals->IsDead && blows < 20; ++blows) {
      Hit(hero, hat, 1);
      Run(0.05);
    }
    return blows;
  }
};

TEST_F(ConjurerMoves, HisOwnHatStunsHimAndAnyOtherBlowsUp) {
  for (const bool isRight : {true, false}) {
    SCOPED_TRACE(isRight);
    const Game game = PlayUntilTheHunt();
    ASSERT_TRUE(game.chosen);
    const Ref<BaseEnemy> other = game.hats[0] == game.chosen ? game.hats[1] : game.hats[0];
    const Ref<BaseEnemy> smashed = isRight ? game.chosen : other;
    EXPECT_EQ(Smash(smashed), 5);
    size_t blasts = 0;
    // Blasts may be gone again by the time he is back, so the largest number seen in one frame is
    // kept. A wrong hat should set off all three, his own none.
    TimeUntil([&] { return blasts = std::max(blasts, Count("HatBlast_3019")), !game.boss->IsOffField(); }, 5);
    EXPECT_EQ(blasts, isRight ? 0u : 3u);
    if (isRight) EXPECT_NEAR(X(game.boss), X(smashed), 0.5);
    if (!isRight) EXPECT_NEAR(X(game.boss), 0, 0.5);
    // Counted from his return: the stun holds him for 2 seconds, while after a wrong hat the turn
    // ends in 1.4.
    EXPECT_NEAR(TimeUntil([&] { return Turn(game.boss) != 40; }), isRight ? 2 : 1.4, 0.1);
    PoolManager::Despawn(Ref(&game.boss->Owner()));
    // The hats have to be gone before the second pass, which waits for exactly three.
    Run(2);
    EXPECT_TRUE(Hats().empty());
  }
}

TEST_F(ConjurerMoves, WithoutAllHatsHeComesBackAtOnce) {
  const Game game = PlayUntilTheHunt();
  ExpectError("Choose hat failed!");
  // The game cannot go on with two hats, so he has to return to the middle within half a second,
  // take the others away and give up the turn.
  PoolManager::Despawn(Ref(&game.hats[1]->Owner()));
  TimeUntil([&] { return !game.boss->IsOffField(); }, 0.5);
  EXPECT_NEAR(X(game.boss), 0, 0.5);
  EXPECT_TRUE(Hats().empty());
  TimeUntil([&] { return Turn(game.boss) != 40; }, 1);
}

TEST_F(ConjurerMoves, NoSwapComesTwiceInARow) {
  const auto swaps = Enemy3019SummonAction::GenerateSwapScenario(200);
  ASSERT_EQ(swaps.size(), 200u);
  // The same swap twice running would put both hats back where they were.
  EXPECT_EQ(std::ranges::adjacent_find(swaps), swaps.end());
  EXPECT_TRUE(std::ranges::all_of(swaps, [](const ScenarioSwap& swap) { return swap.firstPick != swap.secondPick; }));
  EXPECT_TRUE(Enemy3019SummonAction::GenerateSwapScenario(0).empty());
}

TEST_F(ConjurerMoves, HeNeverStopsInsideAWall) {
  const Ref<BaseEnemy> boss = SpawnEnemy(15, "3019");
  const Bounds room = boss->GetComponentInChildren<BoundHelper>()->GetBounds();
  // His centre can come no closer to the wall than half his width.
  const float furthest = room.Max().x - boss->characterActor->DefaultBodySize().x / 2;
  const auto dash = boss->GetComponentInChildren<Enemy3019DashAction>();
  // Both distances lie far outside the room, so the end point must be held at the wall on either
  // side.
  for (const float back : {-500.0f, 500.0f})
    EXPECT_NEAR(std::abs(dash->CalculateEndPoint({back, 0}).x), furthest, 0.01);
  const auto teleport = boss->GetComponentInChildren<Enemy3019TeleportAction>();
  for (int i = 0; i < 10; ++i) {
    teleport->PerformTeleportAction({room.Max().x - 5, room.Max().y - 5, 0}, {4.9f, 4.9f});
    EXPECT_LE(X(boss), furthest + 0.01);
    // His position is at his feet, so his whole height has to fit under the ceiling, while
    // sideways only half his width counts.
    EXPECT_LE(boss->characterActor->Position().y, room.Max().y - boss->characterActor->DefaultBodySize().y + 0.01);
  }
}

TEST_F(ConjurerMoves, BallsFromAnyHeightHopBetweenTheWalls) {
  // Scaled to 3.6 the ball has a radius of 1.8, so its centre turns at 40 - 1.8 = 38.2 and touches
  // the floor at 1.8. It spawns at 25, yet from the first frame measured it may not be higher than
  // the top of its hop, 10.8.
  const auto ball = Await(PoolManager::Spawn("Ball_3019", {.position = {30, 25, 0}, .scale = Vec3(3.6f)}));
  ball->GetComponent<Enemy3019Ball>()->Initialized({{0, 20, 0}, {80, 40, 0}}, 1);
  float furthest = 0, lowest = 40, highest = 0;
  for (int frame = 0; frame < 300; ++frame) {
    Run(0.02);
    const Vec3 place = ball->GetTransform().Position();
    furthest = std::max(furthest, place.x), lowest = std::min(lowest, place.y), highest = std::max(highest, place.y);
  }
  EXPECT_NEAR(furthest, 38.2, 0.3);
  EXPECT_NEAR(lowest, 1.8, 0.4);
  EXPECT_NEAR(highest, 10.8, 0.2);
  EXPECT_LT(ball->GetTransform().Position().x, 30) << "on its way back";
}

TEST_F(ConjurerMoves, ACardSwoopsThroughItsTargetOrFliesStraightDown) {
  for (const float targetX : {10.0f, 0.0f}) {
    const auto card = Await(PoolManager::Spawn("Card_3019", {.position = {0, 12, 0}}));
    card->GetComponent<Enemy3019Card>()->Initialize({targetX, 2, 0}, {});
    float nearest = 100;
    RunUntil(
        [&] {
          const Vec3 place = card->GetTransform().Position();
          // The card flies on through the target, so its closest approach is kept from frame to
          // frame.
          nearest = std::min(nearest, glm::distance(place, Vec3(targetX, 2, 0)));
          // The first limit ends the swoop, almost as far beyond the target at 10 as the card
          // began before it; the second ends the straight fall, which goes through the floor.
          return place.x > 19 || place.y < 0.0f;
        },
        1);
    EXPECT_LT(nearest, 0.8f) << targetX;
    EXPECT_EQ(card->GetTransform().Position().y > 2, targetX > 0) << "up again, unless it was thrown straight down";
  }
}

TEST_F(ConjurerMoves, APulsingBeamSwitchesItsHitBox) {
  AddTemplate("Pulse", R"({"base": "Beam_3019", "Enemy3019Beam": {}})");
  const auto object = Await(PoolManager::Spawn("Pulse"));
  const auto box = object->GetComponent<BoxCollider2D>();
  const auto beam = object->GetComponent<Enemy3019Beam>();
  beam->StartProcess(0.5, 0.5);
  for (const bool isOn : {true, false, true}) {
    // Looks at 0.25, 0.75 and 1.25 seconds, the middle of each half-second phase, so that a frame
    // more or less at a switch does not matter.
    Run(0.25);
    EXPECT_EQ(box->IsEnabled(), isOn);
    Run(0.25);
  }
}

}  // namespace
