#pragma once

#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/math/geometry.h"
#include "support/physics_test.h"

/// Stands in for a character's states: it holds a walking speed and applies gravity.
class TestPilot : public Component {
 public:
  Vec3 walk{0};
  float gravity = 60;
  /// Runs last in each step.
  std::function<void()> script;

  void Jump(float speed) { jumpSpeed = speed; }

  void OnPhysicsStep() override {
    CharacterActor& actor = *GetComponent<CharacterActor>();
    if (actor.IsStable() || walk != Vec3(0)) actor.SetPlanarVelocity(walk);
    if (!actor.IsStable()) actor.SetVelocity(actor.Velocity() - actor.Up() * gravity * actor.FixedDeltaTime());
    if (jumpSpeed != 0) {
      actor.ForceNotGrounded();
      actor.SetVerticalVelocity(actor.Up() * std::exchange(jumpSpeed, 0));
    }
    if (script) script();
  }

 private:
  float jumpSpeed = 0;
};

/// A physics test with one piloted character.
class CharacterTest : public PhysicsTest {
 protected:
  static constexpr float kGap = Physics2D::kContactOffset;

  /// `setUp` runs before any of the character's hooks.
  void Spawn(Vec3 foot, Vec2 size = {1, 2}, const std::function<void()>& setUp = {}) {
    const Ref<SceneObject> object = SceneObject::Create("Character", {}, false);
    object->SetLayer(Layers::Player);
    object->GetTransform().SetPosition(foot);
    actor = object->AddComponent<CharacterActor>();
    actor->oneWayPlatformsLayerMask = Layers::One_Way_PlatformMask;
    object->AddComponent<CharacterBody>()->bodySize = size;
    pilot = object->AddComponent<TestPilot>();
    if (setUp) setUp();
    object->SetActive(true);
  }

  /// Rises to the right from (x, 0).
  static void Ramp(float x, float degrees, float length = 30) {
    const Vec2 top = Math::DirectionAt(degrees) * length;
    ObjectAt({x, 0}, "Wall")->AddComponent<PolygonCollider2D>()->points = {{0, 0}, {top.x, 0}, top};
  }

  float X() const { return actor->Position().x; }
  float Y() const { return actor->Position().y; }

  Ref<CharacterActor> actor;
  Ref<TestPilot> pilot;
};
