/*
 * Checks how much room a hero and the enemies around him keep. The first test steers him by held
 * keys, and the second lets crowded enemies sort themselves out over time.
 */
#include "ai/enemy_test.h"
#include "combat/actors/hero.h"
#include "movement/body/character_actor.h"
#include "platform/input/input.h"

namespace {

class ElbowRoomTest : public EnemyTest {
 protected:
  Ref<BaseEnemy> SpawnIdle(float x) { return SpawnWith(x, R"("Do_Fall", "Do_Idle")"); }
  void Hold(Control key, double seconds) {
    InputFeed::Press(key);
    Run(seconds);
    InputFeed::Release(key);
    // Lets the release take effect before his position is read.
    Run(0.1);
  }
  float HeroX() const { return hero->characterActor->Position().x; }

  const Ref<Hero> hero = SpawnHero();
};

TEST_F(ElbowRoomTest, AHeroStopsAtAnEnemyAndGetsPastItByDashOrJump) {
  const auto enemy = SpawnIdle(6);
  Run(0.5);
  Hold(Control::D, 1);
  // He is held 2 short of the enemy at 6, and from the other side at 8.
  EXPECT_NEAR(HeroX(), 4, 0.1);
  Hold(Control::K, 0.5);
  EXPECT_GT(HeroX(), 8);

  Hold(Control::A, 1);
  EXPECT_NEAR(HeroX(), 8, 0.1);
  InputFeed::Press(Control::A);
  Hold(Control::Space, 0.8);
  InputFeed::Release(Control::A);
  EXPECT_LT(HeroX(), 4.1f);

  // Between two he is not held either, and the dead are no obstacle.
  hero->characterActor->Teleport({3.8f, 0, 0});
  SpawnIdle(1.5f);
  Run(0.5);
  Hold(Control::K, 0.5);
  EXPECT_LT(HeroX(), 0);
  Kill(hero, enemy);
  hero->characterActor->Teleport({9, 0, 0});
  Hold(Control::A, 0.3);
  EXPECT_LT(HeroX(), 5);
}

TEST_F(ElbowRoomTest, EnemiesThatEndInsideHimOrEachOtherStepAside) {
  AddWalls(-3, 40);
  // Only 1 unit lies between him and the wall, less than the gap that an enemy keeps, so both have
  // to end on his right and apart from each other.
  hero->characterActor->Teleport({-2, 0, 0});
  const auto crowded = SpawnWith(-1.8f, R"("Do_Fall", "Do_Chase", "Do_Idle")");
  const auto pressed = SpawnWith(-2.1f, R"("Do_Fall", "Do_Chase", "Do_Idle")");
  Run(2.5);
  // Between him and the wall there is no room for either.
  for (const auto& enemy : {crowded, pressed}) EXPECT_GT(X(enemy) - HeroX(), 1.8f);
  EXPECT_GT(std::abs(X(crowded) - X(pressed)), 1.2f);
}

}  // namespace
