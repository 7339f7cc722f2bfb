/*
 * Checks the layer under the character: casts and their filters, forces, contacts, and the
 * wrappers that hide whether an object is 2D or 3D. The tests ask the components of a spawned
 * actor directly, mostly without walking, and compare the answers with distances that follow from
 * the box positions.
 */
#include "movement/body/character_test.h"
#include "movement/physics/collider_component.h"
#include "movement/physics/physics_component.h"
#include "movement/physics/physics_utilities.h"

namespace {

using PhysicsComponentsTest = CharacterTest;

TEST_F(PhysicsComponentsTest, ACastPassesOverWhatItStartsInAndWhatTheFilterRefuses) {
  // High above the boxes, so the character's own body isn't in the way of the casts along y = 0.
  Spawn({0, 50, 0});
  PhysicsComponent& senses = actor->GetPhysicsComponent();
  Box({0, 0}, {2, 2});
  const auto platform = Box({5, 0}, {2, 2}, "One_Way_Platform");
  AddBody(platform, {0, 0}, BodyType::Kinematic);
  const auto wall = Box({10, 0}, {2, 2});

  HitInfoFilter filter{.collisionLayerMask = Layers::TerrainMask,
                       .ignorePhysicsLayerMask = Layers::One_Way_PlatformMask};
  const HitInfo hit = senses.SphereCast({0, 0, 0}, 0.5f, {20, 0, 0}, filter);
  // The cast starts inside the first box and passes over it. The platform is reported, and as its
  // layer is in the ignore mask, the cast also makes the character's collider ignore it.
  EXPECT_EQ(hit.collider2D, platform);
  EXPECT_TRUE(hit.IsKinematicRigidbody());
  EXPECT_TRUE(actor->GetColliderComponent().GetCollider().IsIgnoring(*platform));

  filter.ignoreRigidbodies = true;
  // The platform has a body and is now left out, so the ray goes on to the wall. Its face is at x
  // = 9, beyond the limit of 8 set next.
  EXPECT_EQ(senses.Raycast({0, 0, 0}, {20, 0, 0}, filter).collider2D, wall);
  filter.maximumDistance = 8;
  EXPECT_FALSE(senses.Raycast({0, 0, 0}, {20, 0, 0}, filter).hit);
  // The sphere surrounds the character itself, which must not find its own collider.
  EXPECT_FALSE(senses.OverlapSphere({0, 51, 0}, 3, {LayerMask::Everything()}));
  // Sweeps the body down from a foot height of 20 onto the wall's top at 1.
  EXPECT_NEAR(actor->GetRigidbodyComponent().Sweep({10, 20, 0}, {0, -1, 0}, 30).distance, 19, 1e-4);

  Physics2D::Hits hits;
  // Refuses the box in which the cast starts, as that is met at distance 0.
  const auto notFirst = [](const RaycastHit2D& met) { return met.distance > 0; };
  // The platform's face at 4, less the radius of 0.5 and the 1 given in the filter, leaves 2.5.
  EXPECT_EQ(PhysicsUtilities<Space2D>::CircleCast({0, 0, 0}, 0.5f, {20, 0, 0}, {{}, 1, notFirst}, hits).distance, 2.5f);
  RaycastHit2D furthest;
  PhysicsExtensions::GetFurthestHit(hits, furthest);
  EXPECT_EQ(furthest.collider, wall);
}

TEST_F(PhysicsComponentsTest, ForcesScaleAsKnockBacksExpect) {
  Spawn({0, 0, 0});
  RigidbodyComponent& body = actor->GetRigidbodyComponent();
  for (const auto& [ignoreMass, useImpulse, speed] :
       {std::tuple(true, false, 10.0f), {true, true, 0.2f}, {false, false, 10 / 50.0f}}) {
    // Starts from 1 and not from rest, to show that a force adds to the velocity. It also clears
    // the result of the case before.
    body.SetVelocity({1, 0, 0});
    body.AddForce({10, 0, 0}, ignoreMass, useImpulse);
    EXPECT_FLOAT_EQ(body.Velocity().x, 1 + speed);
  }
}

TEST_F(PhysicsComponentsTest, TheContactsOfTheStepInWhichTheBodyTypeChangesAreDropped) {
  Floor();
  // The wall's face is exactly one contact gap from the body's side at 0.5, so the two touch
  // without any movement.
  Box({1.5f + kGap, 5}, {2, 10});
  Spawn({0, 0, 0});
  actor->SetKinematic(true);
  int changes = 0;
  actor->GetRigidbodyComponent().OnBodyTypeChange.Subscribe([&] { ++changes; });
  // Already kinematic, so this is no change; the one that counts is the switch back below.
  actor->SetKinematic(true);
  Step();
  actor->SetKinematic(false);
  Step();
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(actor->Contacts().empty());
  Step();
  EXPECT_EQ(actor->Contacts().size(), 1u);
}

TEST_F(PhysicsComponentsTest, WrappersFitWhatTheObjectHas) {
  const auto object = ObjectAt({0, 0});
  EXPECT_FALSE(RigidbodyComponent::CreateInstance(*object));
  EXPECT_FALSE(ColliderComponent::CreateInstance(*object));
  object->AddComponent<Rigidbody3D>();
  Make<SphereCollider3D>(object->GetTransform())->radius = 2;
  EXPECT_FALSE(RigidbodyComponent::CreateInstance(*object)->Is2D());
  // The collider is on a child object, which is looked at just when asked for. A radius of 2 gives
  // a size of 4 along each axis.
  EXPECT_FALSE(ColliderComponent::CreateInstance(*object, false));
  EXPECT_EQ(ColliderComponent::CreateInstance(*object, true)->Size(), Vec3(4));
}

}  // namespace
