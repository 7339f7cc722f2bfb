/*
 * Fires a pooled projectile at a target and checks the height of its arc and what its callback
 * receives: the target on arrival, or null when a wall stops it.
 */
#include "combat/projectiles/projectile_2d.h"

#include "support/battle_test.h"

namespace {

class Projectile2DTest : public BattleTest {
 protected:
  Projectile2DTest() {
    AddTemplate("Missile", R"({"layer": "Damage", "Projectile2D": {}, "Rigidbody2D": {"bodyType": "Kinematic"},
                               "CircleCollider2D": {"radius": 0.3, "isTrigger": true}})");
  }

  /// Flies from (0, 5) and gives what the callback got.
  Ref<Transform> FlyTo(Vec3 point) {
    target->SetPosition(point);
    const auto missile = Await(PoolManager::Spawn("Missile", {.position = {0, 5, 0}}))->GetComponent<Projectile2D>();
    // Tells a callback that has not come yet from one that came with null, which is what a wall
    // gives.
    std::optional<Ref<Transform>> reached;
    missile->InitializeAnimationCurves({{0, 0}, {0.5f, 1}, {1, 0}}, Curve::Linear(), Curve::Constant(1));
    missile->InitializeProjectile(target, 20, 0.25f, [&](Ref<Transform> what) { reached = what; });
    RunUntil(
        [&] {
          // The peak is kept over all flights of a test, so it must be read before a higher one.
          if (!reached) highest = std::max(highest, missile->GetTransform().Position().y);
          return reached.has_value();
        },
        5);
    EXPECT_FALSE(missile->Owner().IsActive());
    return reached.value();
  }

  const Ref<Transform> target = SceneObject::Create("Target")->GetTransform();
  float highest = 0;
};

TEST_F(Projectile2DTest, ArcsToItsTargetUnlessAWallIsInTheWay) {
  EXPECT_EQ(FlyTo({-20, 5, 0}), target);
  // The arc adds a quarter of the distance at its middle: 20 * 0.25 = 5 above the starting height
  // of 5.
  EXPECT_NEAR(highest, 10, 0.1f);
  EXPECT_EQ(FlyTo({3, 30, 0}), target);
  // The target is at the starting point, and a distance of zero must still end in a callback.
  EXPECT_EQ(FlyTo({0, 5, 0}), target);
  AddWall({10, 10}, {2, 40});
  EXPECT_FALSE(FlyTo({20, 5, 0}));
}

}  // namespace
