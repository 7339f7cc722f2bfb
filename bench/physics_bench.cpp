/*
 * Times a physics step in a crowded room. The setup builds the floor, walls and platforms, then
 * the enemies and the shots, and runs a hundred steps before the timing starts. Enemies steer
 * themselves in each step and shots turn round at the walls, so the load lasts however long the
 * loop runs.
 */
#include <benchmark/benchmark.h>

#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/engine.h"
#include "platform/scene/transform.h"

namespace {

Ref<SceneObject> Place(int layer, Vec2 position, bool active = true) {
  const Ref<SceneObject> object = SceneObject::Create("Thing", {}, active);
  object->SetLayer(layer);
  object->GetTransform().SetPosition({position, 0});
  return object;
}

/// Paces between two limits, and jumps now and then.
struct Pacer : Component {
  void OnPhysicsStep() override {
    // The product with the speed tests only the limit that the actor is heading for. With a range
    // of 60 and x at 61, a speed of 5 gives 305 > 300 and turns it, while -5 gives -305 and lets
    // it walk back.
    if (actor->Position().x * speed > range * std::abs(speed) || actor->WallCollision()) {
      // The side of the room decides the direction. Merely flipping the sign would make an actor
      // that touches a wall for several steps jitter.
      speed = actor->Position().x > 0 ? -std::abs(speed) : std::abs(speed);
    }
    actor->SetYaw({speed, 0, 0});
    // Gravity is applied by hand here, and a step of 0.02 takes off 1.2. On stable ground there is
    // no vertical speed.
    float rise = actor->IsStable() ? 0 : actor->Velocity().y - 60 * actor->FixedDeltaTime();
    // The wait grows with the speed, from 1.33 at speed 4 to 4 at speed 12, so the jumps do not
    // fall together.
    if (actor->GroundedTime > std::abs(speed) / 3) {
      actor->ForceNotGrounded();
      rise = 28;
    }
    actor->SetVelocity({speed, rise, 0});
  }

  Ref<CharacterActor> actor;
  float speed = 0;
  float range = 0;
};

/// One step of 400 enemies, each with a hit box, and 200 shots that fly through them. The argument is how far from
/// the middle of the room the enemies roam.
void BattleStep(benchmark::State& state) {
  Engine engine;
  const auto range = static_cast<float>(state.range(0));
  Place(Layers::Wall, {0, -1})->AddComponent<BoxCollider2D>()->size = {120, 2};
  for (const float side : {-1, 1}) {
    Place(Layers::Wall, {56 * side, 20})->AddComponent<BoxCollider2D>()->size = {2, 40};
    Place(Layers::One_Way_Platform, {20 * side, 6})->AddComponent<BoxCollider2D>()->size = {14, 0.5f};
  }
  for (int i = 0; i < 400; ++i) {
    // Starts are spread evenly over the range, but within 50 so as to lie between the walls at 56:
    // enemy 0 starts at -50, enemy 200 at 0.
    const Ref<SceneObject> enemy = Place(Layers::GroundEnemy, {std::min(range, 50.0f) * (i / 200.0f - 1), 0}, false);
    enemy->AddComponent<CharacterBody>()->bodySize = {1.8f, 3.5f};
    const Ref<Pacer> pacer = enemy->AddComponent<Pacer>();
    pacer->actor = enemy->AddComponent<CharacterActor>();
    pacer->actor->oneWayPlatformsLayerMask = Layers::One_Way_PlatformMask;
    // Speeds run from 4 to 12, and neighbours set off in opposite directions.
    pacer->speed = (4 + i % 9) * (i % 2 ? 1 : -1);
    pacer->range = range;
    const Ref<BoxCollider2D> hitBox =
        SceneObject::Create("Hit box", enemy->GetTransform())->AddComponent<BoxCollider2D>();
    hitBox->Owner().SetLayer(Layers::Damage);
    hitBox->isTrigger = true;
    hitBox->touchesLayers = Layers::PlayerMask;
    // Activated only now, when its components and hit box are complete.
    enemy->SetActive(true);
  }
  for (int i = 0; i < 200; ++i) {
    const Ref<SceneObject> shot = Place(Layers::Damage, {i / 2.0f - 50, 1 + i % 10});
    const Ref<Rigidbody2D> body = shot->AddComponent<Rigidbody2D>();
    body->gravityScale = 0;
    body->velocity = {i % 2 ? 30 : -30, 0};
    const Ref<CircleCollider2D> tip = shot->AddComponent<CircleCollider2D>();
    tip->isTrigger = true;
    tip->OnTriggerEnter.Subscribe([body](Collider2D& other) {
      // Without this the shots, which have no gravity, would fly out of the room for good.
      if (other.Layer() == Layers::Wall) body->velocity = -body->velocity;
    });
  }
  for (int step = 0; step < 100; ++step) engine.Frame(0.02);
  for (auto _ : state) engine.Frame(0.02);
}
BENCHMARK(BattleStep)->Arg(60)->Arg(5)->Unit(benchmark::kMillisecond);

}  // namespace
