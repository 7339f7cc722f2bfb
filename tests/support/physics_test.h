#pragma once

#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"
#include "support/engine_test.h"

/// A test in which every frame is one physics step, with short ways to put things into the world.
class PhysicsTest : public EngineTest {
 protected:
  PhysicsTest() { frameSeconds = 0.02; }

  static Ref<SceneObject> ObjectAt(Vec2 position, std::string_view layer = "Default") {
    const Ref<SceneObject> object = SceneObject::Create(std::string(layer));
    object->SetLayer(PhysicsSettings::Get().NameToLayer(layer));
    object->GetTransform().SetPosition(Vec3(position, 0));
    return object;
  }

  static Ref<BoxCollider2D> Box(Vec2 center, Vec2 size, std::string_view layer = "Wall") {
    const Ref<BoxCollider2D> box = ObjectAt(center, layer)->AddComponent<BoxCollider2D>();
    box->size = size;
    return box;
  }

  /// Its top is at y = 0.
  static Ref<BoxCollider2D> Floor() { return Box({0, -1}, {200, 2}); }

  static Ref<Rigidbody2D> AddBody(const Ref<Collider2D>& collider, Vec2 velocity, BodyType type = BodyType::Dynamic) {
    const Ref<Rigidbody2D> body = collider->Owner().AddComponent<Rigidbody2D>();
    body->bodyType = type;
    body->gravityScale = 0;
    body->velocity = velocity;
    return body;
  }
};
