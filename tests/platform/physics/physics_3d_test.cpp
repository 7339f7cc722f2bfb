/*
 * Builds small collider scenes and checks what the physics reports about them. The first test puts
 * queries to a still scene; the second lets a body fall and gathers its touch events in one
 * string, so their order is tested too. The expected numbers rest on default shapes: a cube of
 * side 1, a sphere of radius 0.5, a capsule 2 high.
 */
#include "platform/physics/physics_3d.h"

#include <gmock/gmock.h>

#include "platform/physics/rigidbody_3d.h"
#include "support/engine_test.h"

namespace {

class Physics3DTest : public EngineTest {
 protected:
  template <class T>
  Ref<T> At(Vec3 position) {
    const Ref<T> collider = Make<T>();
    collider->GetTransform().SetPosition(position);
    return collider;
  }
};

TEST_F(Physics3DTest, QueriesFindTurnedBoxesAndSpheres) {
  const auto ball = At<SphereCollider3D>({0, 0, 10});
  const auto crate = At<BoxCollider3D>({0, 0, 5});
  crate->GetTransform().SetEulerAngles({0, 45, 0});

  // The turned crate's nearest edge is at 5 - sqrt(0.5), and 0.1 aside its face lies 0.1 deeper.
  // The direction has length 2, yet distances are in world units.
  EXPECT_NEAR(Physics3D::Raycast({0.1f, 0, 0}, {0, 0, 2}, 100).distance, 5.1f - std::sqrt(0.5f), 1e-3);
  EXPECT_FALSE(Physics3D::Raycast({0, 0.6f, 0}, {0, 0, 1}, 100));
  const auto hits = Physics3D::SphereCastAll({0, 0, 5}, 1, {0, 0, 1}, 100);
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].distance, 0);
  // The centres are 5 apart, less the radii 1 and 0.5.
  EXPECT_NEAR(hits[1].distance, 3.5f, 1e-3);
  EXPECT_THAT(Physics3D::OverlapSphere({0, 2, 10}, 1.6f), testing::ElementsAre(ball));
  EXPECT_THAT(Physics3D::Overlap(RoundedBox::Box({0, 0, 0}, {20, 20, 9})), testing::ElementsAre(crate));
}

TEST_F(Physics3DTest, ABodyFallsThroughATriggerAndLands) {
  At<BoxCollider3D>({0, -0.5f, 0})->size = {10, 1, 10};
  const auto zone = At<SphereCollider3D>({0, 4, 0});
  zone->isTrigger = true;
  const auto faller = At<CapsuleCollider3D>({0, 7, 0});
  const auto body = faller->Owner().AddComponent<Rigidbody3D>();
  std::string heard;
  zone->OnTriggerEnter.Subscribe([&] { heard += "in "; });
  // Entering is heard on the trigger's collider, leaving on the faller's object, so both sides
  // must be told.
  Physics3D::TouchesOf(faller->Owner()).OnTriggerExit.Subscribe([&] { heard += "out "; });
  faller->OnCollisionEnter.Subscribe(
      [&](const Collision3D& hit) { heard += hit.contacts.at(0).normal.y > 0.99f ? "floor" : "?"; });
  Run(2);
  EXPECT_EQ(heard, "in out floor");
  EXPECT_NEAR(body->Position().y, 1, 0.01);
}

}  // namespace
