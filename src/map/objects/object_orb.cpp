/*
 * Tosses a reward as a physics body, stills it once it rests, and later flies it along a curve to
 * a moving target. `Drop` starts the toss, and `OnFrame` watches for the landing. `DoCollect`
 * takes the body out of the physics forces and sets up the flight, which `OnFrame` then advances
 * until it reports the arrival. Disabling the orb ends both.
 */
#include "map/objects/object_orb.h"

#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/math/random.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(ObjectOrb)

namespace {
constexpr float kLeastTimeInAir = 1;
// Compared with a squared speed, so it stands for about 0.00001 units per second.
constexpr float kRestingSpeedSquared = 9.9999994e-11f;
constexpr float kFirstPace = 0.1f;
constexpr float kTopPace = 1.8f;
constexpr float kMostArc = 7;
}  // namespace

void ObjectOrb::Drop(int indexSprite) {
  if (sprite && indexSprite >= 0 && indexSprite < std::ssize(sprites)) sprite->sprite = sprites[indexSprite];
  Toss();
}

void ObjectOrb::Drop(const Sprite& picture) {
  if (sprite) sprite->sprite = picture;
  Toss();
}

void ObjectOrb::Toss() {
  box->SetEnabled(true);
  rb->simulated = true;
  rb->bodyType = BodyType::Dynamic;
  const float strength = Random::Range(force.x, force.y + 0.01f);
  // The upward part is fixed and the sideways part is never larger, so the toss leans at most 45
  // degrees from the vertical.
  rb->AddForce(Vec2(Random::Range(-0.5f, 0.5f), 0.5f) * strength, ForceMode::Impulse);
  StopLandingCheck();
  // The orb may be almost still just after the toss or at its highest point. Without this wait it
  // could be taken as landed in mid-air.
  CallAfter(kLeastTimeInAir, _cancellationCheckDrop.Token(), [this] { _canCheckDrop = true; });
}

void ObjectOrb::DropComplete() {
  box->SetEnabled(false);
  rb->simulated = false;
  _canCheckDrop = false;
}

void ObjectOrb::DoCollect(Vec3 from, Ref<Transform> flyTo, Arrival onArrived) {
  _cancellationCheckDrop.Renew();
  rb->velocity = Vec2(0);
  rb->bodyType = BodyType::Kinematic;
  arrival = std::move(onArrived);
  GetTransform().SetPosition(from);
  startPoint = from;
  target = std::move(flyTo);

  const float distance = glm::distance(ToVec2(from), ToVec2(target->Position()));
  const float radius = Random::Range(0.05f * distance, 0.1f * distance);
  // A flight of 10 units bends by up to 0.5 to 1 unit in any direction, before the vertical arc is
  // added.
  rd = ToVec3(Random::InsideUnitCircle() * radius);
  rd.y += Random::Range(-kMostArc, kMostArc);
  isStart = true;
  t = 0;
  a = kFirstPace;
}

void ObjectOrb::OnEnable() { GetTransform().SetLocalScale(fromScale); }

void ObjectOrb::OnFrame() {
  if (_canCheckDrop && glm::dot(rb->velocity, rb->velocity) < kRestingSpeedSquared) DropComplete();
  if (!isStart || !target) return;
  if (t >= 1) {
    if (arrival) arrival(*this);
    return;
  }
  const Vec3 end = target->Position();
  // The middle is worked out anew in each frame because the target may move. From (0, 0) to (10,
  // 0) with a bend of (0, 4), it is (5, 4), and the orb passes (5, 2) at t = 0.5.
  const Vec3 middlePoint = (startPoint + end) / 2.0f + rd;
  GetTransform().SetLocalPosition(glm::mix(glm::mix(startPoint, middlePoint, t), glm::mix(middlePoint, end, t), t));
  // At the default speed of 10, t grows by 0.1 per second at first and by 32.4 at the top pace. A
  // whole flight takes a little under 0.6 seconds.
  t += speedCollect * a * a * Clock::DeltaTime();
  a = std::min(a + Clock::DeltaTime(), kTopPace);
}

void ObjectOrb::OnDisable() {
  isStart = false;
  StopLandingCheck();
}

void ObjectOrb::StopLandingCheck() {
  _canCheckDrop = false;
  _cancellationCheckDrop.Renew();
}
